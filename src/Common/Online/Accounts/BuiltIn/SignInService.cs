using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// The sign-in service inside the program: it answers in the same form as one in the network. Its accounts lie in a folder, and so do the
/// letters for those who have forgotten their password.
/// </summary>
internal sealed class SignInService(string folder)
{
    private const int MinPasswordLength = 6;
    private const int MaxSessions = 20;
    private const int SecretLength = 32;

    private static readonly TimeSpan _tokenLifetime = TimeSpan.FromHours(1);
    private static readonly TimeSpan _mailLifetime = TimeSpan.FromDays(1);

    private readonly Lock _gate = new();
    private StoredAccounts? _stored;

    internal static string MailFolder(string folder) => Path.Combine(folder, "letters");

    /// <summary>A letter has a password in it. After a day it opens nothing more, and nobody needs it.</summary>
    internal static void DeleteExpiredMail(string folder)
    {
        var letter = MailFile(folder);
        if (File.Exists(letter)
            && File.GetLastWriteTimeUtc(letter) + _mailLifetime < Time.Device.GetUtcNow().UtcDateTime) DeleteMail(letter);
    }

    /// <summary>A disk that keeps it keeps nobody from signing in.</summary>
    private static void DeleteMail(string letter)
    {
        try
        {
            PrivateFile.Delete(letter);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"An old letter can't be thrown away: {fault.GetType().Name}");
        }
    }

    private static string MailFile(string folder) => Path.Combine(MailFolder(folder), "new-password.txt");

    private string AccountsFile => Path.Combine(folder, "accounts.json");

    private List<AccountRecord> All => (_stored ??= Read()).Accounts;

    internal HttpResponseMessage Answer(HttpRequestMessage request)
    {
        var body = request.Content?.ReadAsStringAsync().GetAwaiter().GetResult() ?? "";
        var operation = request.RequestUri!.AbsolutePath.Split('/', ':')[^1];
        try
        {
            lock (_gate)
            {
                if (operation == "token") return RefreshSession(WebUtility.UrlDecode(body.Split("refresh_token=")[^1]));
                using var question = JsonDocument.Parse(body);
                return Answer(operation, question.RootElement);
            }
        }
        catch (SignInRefusedException refusal)
        {
            return Refuse(refusal.Message);
        }
        catch (JsonException)
        {
            return Refuse("INVALID_REQUEST");
        }
    }

    /// <summary>Whose token it is; null for one that is wrong or too old.</summary>
    internal AccountRecord? FindByToken(string? token)
    {
        lock (_gate)
        {
            if (token?.Split('.') is not [var id, var until, var seal] || !long.TryParse(until, out var end)) return null;
            var (given, right) = (Encoding.UTF8.GetBytes(seal), Encoding.UTF8.GetBytes(SignToken(id, until)));
            if (!CryptographicOperations.FixedTimeEquals(given, right)) return null;
            return end > Time.Device.GetUtcNow().ToUnixTimeSeconds() ? All.Find(a => a.Id == id) : null;
        }
    }

    private static string Text(JsonElement question, string name) =>
        question.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";

    private static HttpResponseMessage Refuse(string reason)
    {
        var answer = ServiceClient.Json(JsonSerializer.Serialize(new { error = new { code = 400, message = reason } }));
        answer.StatusCode = HttpStatusCode.BadRequest;
        return answer;
    }

    private static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    private HttpResponseMessage Answer(string operation, JsonElement question) => operation switch
    {
        "signUp" => SignUp(Text(question, "email"), Text(question, "password")),
        "signInWithPassword" => CreateSession(SignInWithPassword(Text(question, "email"), Text(question, "password"))),
        "signInWithIdp" => CreateSession(SignInWithProvider(question)),
        "lookup" => ServiceClient.Json(JsonSerializer.Serialize(new { users = new[] { ToUserInfo(RequireAccount(question)) } })),
        "update" => Update(question),
        "sendOobCode" => SendPasswordMail(Text(question, "email")),
        "delete" => Delete(RequireAccount(question)),
        _ => throw new SignInRefusedException("OPERATION_NOT_ALLOWED"),
    };

    private AccountRecord RequireAccount(JsonElement question) =>
    FindByToken(Text(question, "idToken")) ?? throw new SignInRefusedException("INVALID_ID_TOKEN");

    private AccountRecord? FindByEmail(string email) => email.Length == 0 ? null
        : All.Find(a => a.Password != null && a.Email.Equals(email, StringComparison.OrdinalIgnoreCase));

    private HttpResponseMessage SignUp(string email, string password)
    {
        var account = new AccountRecord { Id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14)) };
        if (email.Length + password.Length > 0) SetPassword(account, email, password); // without both it is a guest
        All.Add(account);
        return CreateSession(account);
    }

    private void SetPassword(AccountRecord account, string email, string password)
    {
        if (email.Length == 0) throw new SignInRefusedException("MISSING_EMAIL");
        if (!CloudUtils.IsValidEmail(email)) throw new SignInRefusedException("INVALID_EMAIL");
        if (password.Length == 0) throw new SignInRefusedException("MISSING_PASSWORD");
        if (password.Length < MinPasswordLength) throw new SignInRefusedException(
            "WEAK_PASSWORD : Password should be at least 6 characters");
        if (FindByEmail(email) is { } other && other != account) throw new SignInRefusedException("EMAIL_EXISTS");
        (account.Email, account.Password) = (email, PasswordHash.Create(password));
    }

    private AccountRecord SignInWithPassword(string email, string password)
    {
        var account = FindByEmail(email) ?? throw new SignInRefusedException("EMAIL_NOT_FOUND");
        if (account.Password!.Matches(password)) return account;
        if (account.Letter?.Matches(password) != true
            || account.LetterUntil < Time.Device.GetUtcNow()) throw new SignInRefusedException("INVALID_PASSWORD");
        DeleteMail(MailFile(folder));
        (account.Password, account.Letter) = (account.Letter, null);
        account.Sessions.Clear(); // whoever else knew the old password is out
        return account;
    }

    /// <summary>Both ways through the games' service lead to the same account: the player there is the same.</summary>
    private AccountRecord SignInWithProvider(JsonElement question)
    {
        var form = Text(question, "postBody").Split('&').Select(static p => p.Split('=', 2)).Where(static p => p.Length == 2)
            .ToDictionary(static p => p[0], static p => WebUtility.UrlDecode(p[1]), StringComparer.Ordinal);
        var provider = form.GetValueOrDefault("providerId", "");
        if (provider is not (PlayGames.Google or PlayGames.Provider)) throw new SignInRefusedException("INVALID_PROVIDER_ID");
        if (!PlayGames.TryReadToken(form.GetValueOrDefault("id_token", form.GetValueOrDefault("code", "")), out var player))
            throw new SignInRefusedException("INVALID_IDP_RESPONSE");
        var known = All.Find(a => a.Providers.ContainsValue(player.Id));
        var account = Text(question, "idToken").Length > 0 ? RequireAccount(question) : known;
        if (known != null && account != known) throw new SignInRefusedException("FEDERATED_USER_ID_ALREADY_LINKED");
        if (account == null) All.Add(account = new AccountRecord { Id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14)) });
        account.Providers[provider] = player.Id;
        if (account.Name.Length == 0) account.Name = player.Name;
        return account;
    }

    private HttpResponseMessage Update(JsonElement question)
    {
        var account = RequireAccount(question);
        if (Text(question, "password").Length + Text(question, "email").Length > 0)
            SetPassword(account, Text(question, "email"), Text(question, "password"));
        if (Text(question, "displayName") is { Length: > 0 } name) account.Name = name;
        if (question.TryGetProperty("deleteProvider", out var providers))
        {
            foreach (var provider in providers.EnumerateArray()) account.Providers.Remove(provider.GetString()!);
            if (providers.EnumerateArray().Any(static p => p.GetString() == "password")) account.Password = null;
        }
        Save();
        return ServiceClient.Json(JsonSerializer.Serialize(ToUserInfo(account)));
    }

    /// <summary>The old password goes on working until the new one is used: nobody can lock somebody else out.</summary>
    private HttpResponseMessage SendPasswordMail(string email)
    {
        var account = FindByEmail(email) ?? throw new SignInRefusedException("EMAIL_NOT_FOUND");
        var password = CloudUtils.GenerateRandomString(12);
        (account.Letter, account.LetterUntil) = (PasswordHash.Create(password), Time.Device.GetUtcNow() + _mailLifetime);
        Save();
        var text = Localization.Get("Account_Letter").Replace("{0}", email, StringComparison.Ordinal)
            .Replace("{1}", password, StringComparison.Ordinal).Replace("\\n", "\n", StringComparison.Ordinal) + "\n";
        AtomicFile.Write(MailFile(folder), Encoding.UTF8.GetBytes(text), isPrivate: true);
        File.SetLastWriteTimeUtc(MailFile(folder), Time.Device.GetUtcNow().UtcDateTime);
        return ServiceClient.Json(JsonSerializer.Serialize(new { email }));
    }

    private HttpResponseMessage Delete(AccountRecord account)
    {
        All.Remove(account);
        Save(isLess: true);
        return ServiceClient.Json("{}");
    }

    private HttpResponseMessage CreateSession(AccountRecord account)
    {
        var secret = CloudUtils.GenerateRandomString(40);
        account.Sessions.Add(Hash(secret));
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
        var until = NumberText.Of((double)(Time.Device.GetUtcNow() + _tokenLifetime).ToUnixTimeSeconds());
        return $"{account.Id}.{until}.{SignToken(account.Id, until)}";
    }

    private string SignToken(string id, string until)
    {
        _ = All;
        var secret = Convert.FromBase64String(_stored!.Secret);
        return Convert.ToHexStringLower(HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes($"{id}.{until}")));
    }

    private StoredAccounts Read() => PrivateFile.TryRead(AccountsFile, out StoredAccounts? kept) ? kept ?? new StoredAccounts()
        : throw new IOException("The accounts are there, and can't be read now."); // an empty book would take their place

    /// <summary>What isn't kept has never happened: whoever tries again finds everything as it was.</summary>
    /// <param name="isLess">What is gone must not stay in other copies either.</param>
    private void Save(bool isLess = false)
    {
        try
        {
            PrivateFile.Write(AccountsFile, _stored!, isAnother: isLess);
        }
        catch
        {
            _stored = null;
            throw;
        }
    }

    private sealed class StoredAccounts
    {
        /// <summary>A damaged one makes room for a new one: then devices ask for new tokens, and all accounts are still there.</summary>
        public string Secret
        {
            get;
            set
            {
                if (Convert.TryFromBase64String(value, new byte[SecretLength], out var length) && length == SecretLength) field = value;
            }
        } = Convert.ToBase64String(RandomNumberGenerator.GetBytes(SecretLength));

        public List<AccountRecord> Accounts { get; set; } = [];
    }

    private sealed class SignInRefusedException(string reason) : Exception(reason);
}
