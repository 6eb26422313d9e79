/*
 * Handles sign-in requests in the process itself, taking an HttpRequestMessage and returning the
 * response that an online service would give. The public Answer picks the operation from the end
 * of the address, and its private overload calls the method that finds or changes an account.
 * Refusals travel as SignInRefusedException and become a response with status 400. The accounts
 * are loaded at first use, kept in _stored and saved as a whole, and _gate guards them. A session
 * has two parts: a short-lived signed ID token, and a long random secret that fetches new ID
 * tokens.
 */
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// The built-in sign-in service. It answers in the same format as an online service. Its accounts are stored in a folder, and so are its
/// mails for players who have forgotten their password.
/// </summary>
internal sealed class SignInService(string folder)
{
    private const int MinPasswordLength = 6;
    private const int MaxSessions = 20;
    private const int SecretLength = 32;

    /// <summary>
    /// RefreshSession and CreateSession report this hour to the client as the fixed text "3600", so
    /// both must change together with it.
    /// </summary>
    private static readonly TimeSpan _tokenLifetime = TimeSpan.FromHours(1);
    /// <summary>
    /// Applies to the mailed password in the account (LetterUntil) as well as to the mail file, so
    /// both expire together.
    /// </summary>
    private static readonly TimeSpan _mailLifetime = TimeSpan.FromDays(1);

    /// <summary>
    /// Held during a whole operation, including the save, so that no request sees half-changed
    /// accounts. A Lock may be entered again by the thread that holds it, which RequireAccount
    /// needs when it calls FindByToken.
    /// </summary>
    private readonly Lock _gate = new();
    /// <summary>
    /// Null before the first use and after a failed save. Read it through All, which loads the file
    /// when needed.
    /// </summary>
    private StoredAccounts? _stored;

    internal static string MailFolder(string folder) => Path.Combine(folder, "letters");

    /// <summary>Deletes a mail that is older than a day, because the password in it is no longer valid.</summary>
    internal static void DeleteExpiredMail(string folder)
    {
        var letter = MailFile(folder);
        if (File.Exists(letter)
            && File.GetLastWriteTimeUtc(letter) + _mailLifetime < Time.Device.GetUtcNow().UtcDateTime) DeleteMail(letter);
    }

    /// <summary>Deletes a mail. An error is only logged, so that it can't prevent the player from signing in.</summary>
    private static void DeleteMail(string letter)
    {
        try
        {
            // Removes the backup, damaged and temporary copies too, if there are any.
            PrivateFile.Delete(letter);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"An old mail can't be deleted: {exception.GetType().Name}");
        }
    }

    private static string MailFile(string folder) => Path.Combine(MailFolder(folder), "new-password.txt");

    private string AccountsFile => Path.Combine(folder, "accounts.json");

    private List<AccountRecord> All => (_stored ??= Read()).Accounts;

    internal HttpResponseMessage Answer(HttpRequestMessage request)
    {
        // The body is read before the lock is taken, so that waiting for it doesn't hold up other
        // requests.
        var body = request.Content?.ReadAsStringAsync().GetAwaiter().GetResult() ?? "";
        // Takes the part after the last slash or colon: a path that ends in "accounts:signUp"
        // gives "signUp".
        var operation = request.RequestUri!.AbsolutePath.Split('/', ':')[^1];
        try
        {
            lock (_gate)
            {
                // This operation sends a form instead of JSON, so it must be handled before the
                // body is parsed. Everything after "refresh_token=" is taken as the secret, so
                // that field has to be the last one.
                if (operation == "token") return RefreshSession(WebUtility.UrlDecode(body.Split("refresh_token=")[^1]));
                using var payload = JsonDocument.Parse(body);
                return Answer(operation, payload.RootElement);
            }
        }
        catch (SignInRefusedException refusal)
        {
            return Refuse(refusal.Message);
        }
        catch (JsonException)
        {
            // An empty body ends up here too, because it is no valid JSON.
            return Refuse("INVALID_REQUEST");
        }
    }

    /// <summary>Returns the account to which a token belongs. Null if the token is invalid or has expired.</summary>
    internal AccountRecord? FindByToken(string? token)
    {
        lock (_gate)
        {
            // A token is "id.until.seal". A null token, or one with more or fewer than three
            // parts, doesn't match the pattern.
            if (token?.Split('.') is not [var id, var until, var seal] || !long.TryParse(until, out var end)) return null;
            var (givenSeal, expectedSeal) = (Encoding.UTF8.GetBytes(seal), Encoding.UTF8.GetBytes(SignToken(id, until)));
            // The comparison takes equally long wherever the seals differ, so its duration doesn't
            // tell how much of a guessed seal is right. Seals of different lengths are unequal.
            if (!CryptographicOperations.FixedTimeEquals(givenSeal, expectedSeal)) return null;
            // The end itself no longer counts: a token with the end 4600 is valid at second 4599,
            // but not at 4600. The token of a deleted account gives null, even if it hasn't
            // expired.
            return end > Time.Device.GetUtcNow().ToUnixTimeSeconds() ? All.Find(a => a.Id == id) : null;
        }
    }

    /// <summary>
    /// A missing value and one that isn't a string both become "", so callers only have to check
    /// the length.
    /// </summary>
    private static string Text(JsonElement payload, string name) =>
        payload.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";

    private static HttpResponseMessage Refuse(string reason)
    {
        var answer = ServiceClient.Json(JsonSerializer.Serialize(new { error = new { code = 400, message = reason } }));
        answer.StatusCode = HttpStatusCode.BadRequest;
        return answer;
    }

    /// <summary>
    /// Sessions holds only these hashes, so the secrets can't be read from the accounts file.
    /// Passwords go through PasswordHash instead.
    /// </summary>
    private static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    private HttpResponseMessage Answer(string operation, JsonElement payload) => operation switch
    {
        "signUp" => SignUp(Text(payload, "email"), Text(payload, "password")),
        "signInWithPassword" => CreateSession(SignInWithPassword(Text(payload, "email"), Text(payload, "password"))),
        "signInWithIdp" => CreateSession(SignInWithProvider(payload)),
        "lookup" => ServiceClient.Json(JsonSerializer.Serialize(new { users = new[] { ToUserInfo(RequireAccount(payload)) } })),
        "update" => Update(payload),
        "sendOobCode" => SendPasswordMail(Text(payload, "email")),
        "delete" => Delete(RequireAccount(payload)),
        _ => throw new SignInRefusedException("OPERATION_NOT_ALLOWED"),
    };

    /// <summary>
    /// Without an ID token, Text returns "", which has only one part when split, so the request is
    /// refused.
    /// </summary>
    private AccountRecord RequireAccount(JsonElement payload) =>
    FindByToken(Text(payload, "idToken")) ?? throw new SignInRefusedException("INVALID_ID_TOKEN");

    /// <summary>
    /// Skips accounts without a password. An account whose password was removed by Update keeps its
    /// e-mail address, but is no longer found by it.
    /// </summary>
    private AccountRecord? FindByEmail(string email) => email.Length == 0 ? null
        : All.Find(a => a.Password != null && a.Email.Equals(email, StringComparison.OrdinalIgnoreCase));

    private HttpResponseMessage SignUp(string email, string password)
    {
        // The account joins the list only after SetPassword has accepted the values, so a refused
        // sign-up leaves nothing behind. CreateSession then saves it along with its first session.
        var account = new AccountRecord { Id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14)) };
        // an account without an e-mail address and a password is a guest
        if (email.Length + password.Length > 0) SetPassword(account, email, password);
        All.Add(account);
        return CreateSession(account);
    }

    private void SetPassword(AccountRecord account, string email, string password)
    {
        // All checks come before the assignment, so a refusal leaves the account as it was.
        if (email.Length == 0) throw new SignInRefusedException("MISSING_EMAIL");
        if (!CloudUtils.IsValidEmail(email)) throw new SignInRefusedException("INVALID_EMAIL");
        if (password.Length == 0) throw new SignInRefusedException("MISSING_PASSWORD");
        if (password.Length < MinPasswordLength) throw new SignInRefusedException(
            "WEAK_PASSWORD : Password should be at least 6 characters");
        // The account's own address is allowed, so that a player can change the password and keep
        // the address.
        if (FindByEmail(email) is { } other && other != account) throw new SignInRefusedException("EMAIL_EXISTS");
        (account.Email, account.Password) = (email, PasswordHash.Create(password));
    }

    private AccountRecord SignInWithPassword(string email, string password)
    {
        var account = FindByEmail(email) ?? throw new SignInRefusedException("EMAIL_NOT_FOUND");
        if (account.Password!.Matches(password)) return account;
        // The current password didn't match, so the mailed one is tried. Without a mail, Matches
        // isn't called and the null counts as a refusal.
        if (account.Letter?.Matches(password) != true
            || account.LetterUntil < Time.Device.GetUtcNow()) throw new SignInRefusedException("INVALID_PASSWORD");
        DeleteMail(MailFile(folder));
        (account.Password, account.Letter) = (account.Letter, null);
        account.Sessions.Clear(); // signs out every device that used the old password
        return account;
    }

    /// <summary>
    /// Signs in through the games service, which has two provider names. Both lead to the same account, because the player's ID is the
    /// same.
    /// </summary>
    private AccountRecord SignInWithProvider(JsonElement payload)
    {
        // Splits each pair only at its first "=", so "id_token=ab=" keeps the value "ab=". Parts
        // without "=" are dropped.
        var form = Text(payload, "postBody").Split('&').Select(static p => p.Split('=', 2)).Where(static p => p.Length == 2)
            .ToDictionary(static p => p[0], static p => WebUtility.UrlDecode(p[1]), StringComparer.Ordinal);
        var provider = form.GetValueOrDefault("providerId", "");
        if (provider is not (PlayGames.Google or PlayGames.Provider)) throw new SignInRefusedException("INVALID_PROVIDER_ID");
        if (!PlayGames.TryReadToken(form.GetValueOrDefault("id_token", form.GetValueOrDefault("code", "")), out var player))
            throw new SignInRefusedException("INVALID_IDP_RESPONSE");
        // Searches by the player's ID and not by the provider's name, so that either name finds
        // the account.
        var existingAccount = All.Find(a => a.Providers.ContainsValue(player.Id));
        // With an ID token, the player is linked to the account that is signed in. Without one,
        // the player signs in to the existing account, or gets a new one below.
        var account = Text(payload, "idToken").Length > 0 ? RequireAccount(payload) : existingAccount;
        if (existingAccount != null && account != existingAccount) throw new SignInRefusedException("FEDERATED_USER_ID_ALREADY_LINKED");
        if (account == null) All.Add(account = new AccountRecord { Id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14)) });
        account.Providers[provider] = player.Id;
        if (account.Name.Length == 0) account.Name = player.Name;
        return account;
    }

    private HttpResponseMessage Update(JsonElement payload)
    {
        var account = RequireAccount(payload);
        // SetPassword needs both values, so a request with only one of them is refused.
        if (Text(payload, "password").Length + Text(payload, "email").Length > 0)
            SetPassword(account, Text(payload, "email"), Text(payload, "password"));
        if (Text(payload, "displayName") is { Length: > 0 } name) account.Name = name;
        if (payload.TryGetProperty("deleteProvider", out var providers))
        {
            foreach (var provider in providers.EnumerateArray()) account.Providers.Remove(provider.GetString()!);
            // The password isn't an entry in Providers, although ToUserInfo lists it as a
            // provider, so it has to be removed separately.
            if (providers.EnumerateArray().Any(static p => p.GetString() == "password")) account.Password = null;
        }
        Save();
        return ServiceClient.Json(JsonSerializer.Serialize(ToUserInfo(account)));
    }

    /// <summary>
    /// Writes a mail with a new password. The old password stays valid until the new one is used. Otherwise strangers could lock the player
    /// out.
    /// </summary>
    private HttpResponseMessage SendPasswordMail(string email)
    {
        var account = FindByEmail(email) ?? throw new SignInRefusedException("EMAIL_NOT_FOUND");
        var password = CloudUtils.GenerateRandomString(12);
        (account.Letter, account.LetterUntil) = (PasswordHash.Create(password), Time.Device.GetUtcNow() + _mailLifetime);
        // Saved before the mail is written, so that a mail never holds a password that the
        // accounts file doesn't know.
        Save();
        var text = Localization.Get("Account_Letter").Replace("{0}", email, StringComparison.Ordinal)
            .Replace("{1}", password, StringComparison.Ordinal).Replace("\\n", "\n", StringComparison.Ordinal) + "\n";
        AtomicFile.Write(MailFile(folder), Encoding.UTF8.GetBytes(text), isPrivate: true);
        // DeleteExpiredMail compares this time with Time.Device, so it must come from the same
        // clock and not from the file system.
        File.SetLastWriteTimeUtc(MailFile(folder), Time.Device.GetUtcNow().UtcDateTime);
        return ServiceClient.Json(JsonSerializer.Serialize(new { email }));
    }

    private HttpResponseMessage Delete(AccountRecord account)
    {
        All.Remove(account);
        // Makes PrivateFile delete the backup and the damaged copy before it writes the new list.
        Save(isLess: true);
        return ServiceClient.Json("{}");
    }

    private HttpResponseMessage CreateSession(AccountRecord account)
    {
        // The secret itself goes only to the client, and its hash is stored.
        var secret = CloudUtils.GenerateRandomString(40);
        account.Sessions.Add(Hash(secret));
        // The 21st session pushes out the one that was added first. Refreshing doesn't change the
        // order, so age counts and not the last use.
        if (account.Sessions.Count > MaxSessions) account.Sessions.RemoveAt(0);
        Save();
        return ServiceClient.Json(JsonSerializer.Serialize(new
        {
            localId = account.Id,
            email = account.Email,
            displayName = account.Name,
            idToken = Token(account),
            refreshToken = secret,
            expiresIn = "3600",
        }));
    }

    private HttpResponseMessage RefreshSession(string secret)
    {
        // A secret is unknown if its session was pushed out by newer ones or cleared by a new
        // password. The client keeps its secret otherwise, so nothing has to be saved here.
        var account = All.Find(a => a.Sessions.Contains(Hash(secret))) ?? throw new SignInRefusedException("TOKEN_EXPIRED");
        return ServiceClient.Json(JsonSerializer.Serialize(
            new { user_id = account.Id, id_token = Token(account), refresh_token = secret, expires_in = "3600" }));
    }

    private object ToUserInfo(AccountRecord account)
    {
        var providers = account.Providers.Keys.Select(p => new { providerId = p, displayName = account.Name });
        if (account.Password != null) providers = providers.Append(new { providerId = "password", displayName = account.Name });
        return new { localId = account.Id, email = account.Email, displayName = account.Name, providerUserInfo = providers.ToArray() };
    }

    private string Token(AccountRecord account)
    {
        // At Unix time 1000, the token ends at 4600. The end is part of the signed text, so
        // changing it makes the seal wrong.
        var until = NumberText.Of((double)(Time.Device.GetUtcNow() + _tokenLifetime).ToUnixTimeSeconds());
        return $"{account.Id}.{until}.{SignToken(account.Id, until)}";
    }

    private string SignToken(string id, string until)
    {
        // Loads the accounts if necessary, because the next line reads _stored directly.
        _ = All;
        var secret = Convert.FromBase64String(_stored!.Secret);
        return Convert.ToHexStringLower(HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes($"{id}.{until}")));
    }

    /// <summary>
    /// If neither the file nor its backup holds a usable record, the service starts with an empty
    /// list and a new key.
    /// </summary>
    private StoredAccounts Read() => PrivateFile.TryRead(AccountsFile, out StoredAccounts? saved) ? saved ?? new StoredAccounts()
        // An exception is thrown, because an empty list would replace all accounts at the next save.
        : throw new IOException("The file with the accounts can't be read at the moment.");

    /// <summary>
    /// Saves all accounts. If that fails, all changes since the last save are discarded, so that the player can try again.
    /// </summary>
    /// <param name="isLess">True if an account was deleted. It must not remain in backup copies either.</param>
    private void Save(bool isLess = false)
    {
        try
        {
            PrivateFile.Write(AccountsFile, _stored!, isAnother: isLess);
        }
        catch
        {
            // The next use of All reads the file again. Account objects obtained before this no
            // longer belong to the list.
            _stored = null;
            throw;
        }
    }

    private sealed class StoredAccounts
    {
        /// <summary>
        /// The key that signs all tokens. If the saved key is damaged, a new one is created. Devices then request new tokens, and no
        /// account is lost.
        /// </summary>
        public string Secret
        {
            get;
            set
            {
                // A value that isn't Base64 or doesn't have exactly 32 bytes is ignored, which
                // leaves the random key from the initializer in place.
                if (Convert.TryFromBase64String(value, new byte[SecretLength], out var length) && length == SecretLength) field = value;
            }
        } = Convert.ToBase64String(RandomNumberGenerator.GetBytes(SecretLength));

        public List<AccountRecord> Accounts { get; set; } = [];
    }

    /// <summary>
    /// The message is the error code that Refuse sends to the client.
    /// </summary>
    private sealed class SignInRefusedException(string reason) : Exception(reason);
}
