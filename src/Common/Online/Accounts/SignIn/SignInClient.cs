using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Client of the sign-in service. Players stay signed in after a restart. Nothing is sent before a player signs in for the first time.
/// Requests run on background threads, and <see cref="StateChanged"/> is raised on the main thread.
/// </summary>
public sealed class SignInClient
{
    internal const string Service = "identity";

    /// <summary>
    /// Preference that marks the session file as out of date. It is set when the player has signed out, but the file couldn't be replaced
    /// or deleted.
    /// </summary>
    private const string SignedOutKey = "LastPlayerHasLeft";

    private static readonly TimeSpan _expiryMargin = TimeSpan.FromMinutes(1);

    private readonly Lock _gate = new();
    private readonly string _file = Path.Combine(App.PersistentFolder, "accounts", "session.json");

    // The addresses are stored here, because a restart of the game clears the list of addresses, and requests on other threads may still be
    // running then.
    private readonly string _accounts = ServiceAddresses.Of(Service);
    private readonly string _tokens = ServiceAddresses.Of(ServiceAddresses.IsSet("tokens") ? "tokens" : Service);

    private Session? _session;
    private int _requests; // number of requests to sign in or out so far
    private int _lastCompleted; // number of the latest request that succeeded
    private bool _isFileUnread; // the session file exists, but another program has locked it
    private bool _isUnsaved; // the session file doesn't contain the current session yet

    public SignInClient() => LoadSession();

    public event Action? StateChanged;

    public AccountUser? CurrentUser => _session?.User;

    public Task<AccountUser> Create(string email, string password) =>
    StartSession("signUp", new { email, password, returnSecureToken = true });

    public Task<AccountUser> SignInAnonymously() => StartSession("signUp", new { returnSecureToken = true });

    public Task<AccountUser> SignIn(Credential credential) => credential.Provider == "password"
        ? StartSession("signInWithPassword", new { email = credential.Name, password = credential.Secret, returnSecureToken = true })
        : StartSession("signInWithIdp", CreateProviderForm(credential, null));

    /// <summary>Adds another way to sign in to the current account.</summary>
    public Task<AccountUser> Link(Credential credential) => Change(credential.Provider == "password" ? "update" : "signInWithIdp",
        token => credential.Provider == "password"
            ? new { idToken = token, email = credential.Name, password = credential.Secret } : CreateProviderForm(credential, token));

    public Task<AccountUser> Unlink(string provider) =>
        Change("update", token => new { idToken = token, deleteProvider = new[] { provider } });

    public Task<AccountUser> SetDisplayName(string displayName) => Change("update", token => new { idToken = token, displayName });

    /// <summary>Checks the password or token of the signed-in player again, for example before the account is deleted.</summary>
    public async Task<AccountUser> Reauthenticate(Credential credential)
    {
        var before = _session ?? throw NotSignedIn();
        var question = credential.Provider == "password"
            ? new { email = credential.Name, password = credential.Secret, returnSecureToken = true }
            : CreateProviderForm(credential, null);
        var operation = credential.Provider == "password" ? "signInWithPassword" : "signInWithIdp";
        var session = await RequestSession(operation, question).ConfigureAwait(false);
        if (session.User.UserId != before.User.UserId) throw new AuthException(AuthError.UserMismatch, "Credentials of another player.");
        Set(session, instead: before);
        return session.User;
    }

    public Task SendPasswordMail(string email) => Request("sendOobCode", new { requestType = "PASSWORD_RESET", email });

    public async Task Delete()
    {
        Session? session = null;
        await RequestWithToken("delete", idToken =>
        {
            session = _session ?? throw NotSignedIn(); // read here, because requesting the token may have renewed the session
            return new { idToken };
        }).ConfigureAwait(false);
        Set(null, instead: session);
    }

    public void SignOut()
    {
        lock (_gate)
        {
            _lastCompleted = Interlocked.Increment(ref _requests);
            Set(null);
        }
    }

    /// <summary>Closes the client before the game restarts. Answers that arrive later are ignored.</summary>
    internal void Close()
    {
        lock (_gate) (_lastCompleted, _session) = (int.MaxValue, null);
    }

    /// <summary>Reads or writes the session file again, if the disk refused it before.</summary>
    internal void RetryStorage()
    {
        if (!_isUnsaved && !_isFileUnread) return; // usually there is nothing to do, so the main thread doesn't wait for the disk here
        lock (_gate)
        {
            if (_isUnsaved) SaveSession(isOtherPlayer: false);
            if (!_isFileUnread) return;
            if (_lastCompleted == 0) LoadSession();
            else _isFileUnread = false; // the file is out of date, because the player has signed in or out since
            if (_session == null) return;
        }
        StateChanged.Raise();
    }

    /// <summary>
    /// Returns a valid token, which is renewed if necessary. If the service no longer accepts the session, the player is signed out.
    /// </summary>
    /// <param name="refused">A token that a service has refused, although it looks valid by this device's clock.</param>
    public async Task<string> GetToken(string refused = "")
    {
        var session = _session ?? throw NotSignedIn();
        var isGood = session.IdToken.Length > 0 && session.IdToken != refused;
        if (isGood && session.Until - _expiryMargin > Time.Device.GetUtcNow()) return session.IdToken;
        try
        {
            var form = new Dictionary<string, string> { ["grant_type"] = "refresh_token", ["refresh_token"] = session.RefreshToken };
            var address = Address(_tokens, "token");
            var answer = await Task.Run(() => Send(address, () => new FormUrlEncodedContent(form))).ConfigureAwait(false);
            var renewed = session with { IdToken = Token(answer, "id_token"), Until = ExpiryAfter(Text(answer, "expires_in")) };
            // If the answer contains no new refresh token, the old one stays valid.
            if (Text(answer, "refresh_token") is { Length: > 0 } next) renewed = renewed with { RefreshToken = next };
            Set(renewed, instead: session, isQuiet: true);
            return renewed.IdToken;
        }
        catch (AuthException exception) when (
            exception.ErrorCode is AuthError.UserTokenExpired or AuthError.UserNotFound or AuthError.UserDisabled)
        {
            Set(null, instead: session);
            throw;
        }
    }

    private static AuthException NotSignedIn() => new(AuthError.NoSignedInUser, "Nobody is signed in.");

    private static object CreateProviderForm(Credential credential, string? idToken) => new
    {
        postBody = $"{credential.Name}={Uri.EscapeDataString(credential.Secret)}&providerId={credential.Provider}",
        requestUri = "http://localhost",
        returnSecureToken = true,
        idToken,
    };

    private Task<JsonElement> Request(string operation, object question)
    {
        var (address, body) = (Address(_accounts, "accounts:" + operation), JsonSerializer.Serialize(question));
        return Task.Run(() => Send(address, () => new StringContent(body, System.Text.Encoding.UTF8, "application/json")));
    }

    /// <returns>The token that the service has accepted.</returns>
    private async Task<string> RequestWithToken(string operation, Func<string, object> question)
    {
        var token = await GetToken().ConfigureAwait(false);
        try
        {
            await Request(operation, question(token)).ConfigureAwait(false);
        }
        catch (AuthException exception) when (exception.ErrorCode is AuthError.InvalidUserToken or AuthError.UserTokenExpired)
        {
            token = await GetToken(refused: token).ConfigureAwait(false);
            await Request(operation, question(token)).ConfigureAwait(false);
        }
        return token;
    }

    /// <summary>
    /// Returns the address of an operation. A service's address may end with the key of a project, as in https://…/v1?key=…, and the
    /// operation has to stand before it.
    /// </summary>
    private static string Address(string service, string operation)
    {
        var parts = service.Split('?', 2);
        return $"{parts[0].TrimEnd('/')}/{operation}{(parts.Length > 1 ? "?" + parts[1] : "")}";
    }

    private static async Task<JsonElement> Send(string address, Func<HttpContent> body)
    {
        var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = body() };
        var answer = await HttpRequestCore.Send(request, CancellationToken.None).ConfigureAwait(false);
        if (answer.Status is 0 or >= 500) throw new AuthException(AuthError.NetworkRequestFailed, "The sign-in service can't be reached.");
        try
        {
            using var document = JsonDocument.Parse(answer.Text);
            if (answer.IsDone) return document.RootElement.Clone();
            throw AuthException.FromCode(Text(document.RootElement.GetProperty("error"), "message"));
        }
        catch (Exception exception) when (exception is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            throw new AuthException(AuthError.Failure, $"The answer of the sign-in service can't be read ({answer.Status}).");
        }
    }

    private static string Text(JsonElement from, string name) =>
        from.ValueKind == JsonValueKind.Object && from.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String
            ? value.GetString()! : "";

    /// <summary>Returns the token from an answer. An answer without a token counts as failed, whatever else it contains.</summary>
    private static string Token(JsonElement answer, string name) => Text(answer, name) is { Length: > 0 } token ? token
        : throw new AuthException(AuthError.Failure, "The answer of the sign-in service contains no token.");

    private static DateTimeOffset ExpiryAfter(string seconds) => Time.Device.GetUtcNow()
        + TimeSpan.FromSeconds(double.TryParse(seconds, CultureInfo.InvariantCulture, out var life) ? Math.Clamp(life, 0, 86400) : 0);

    /// <summary>Signs a player in. The task is cancelled if a later request to sign in or out has succeeded in the meantime.</summary>
    private async Task<AccountUser> StartSession(string operation, object question)
    {
        var requestNumber = Interlocked.Increment(ref _requests);
        var session = await RequestSession(operation, question).ConfigureAwait(false);
        lock (_gate)
        {
            if (requestNumber < _lastCompleted) throw new OperationCanceledException("A later request has signed the player in or out.");
            _lastCompleted = requestNumber;
            Set(session);
        }
        return session.User;
    }

    private async Task<AccountUser> Change(string operation, Func<string, object> question)
    {
        var session = _session ?? throw NotSignedIn();
        var token = await RequestWithToken(operation, question).ConfigureAwait(false);
        var user = await FetchUser(token).ConfigureAwait(false);
        lock (_gate)
        {
            if (_session?.User.UserId == session.User.UserId) Set(_session with { User = user });
        }
        return user;
    }

    private async Task<Session> RequestSession(string operation, object question)
    {
        var answer = await Request(operation, question).ConfigureAwait(false);
        var token = Token(answer, "idToken");
        return new Session(await FetchUser(token).ConfigureAwait(false), Text(answer, "refreshToken"))
        { IdToken = token, Until = ExpiryAfter(Text(answer, "expiresIn")) };
    }

    private async Task<AccountUser> FetchUser(string idToken)
    {
        var answer = await Request("lookup", new { idToken }).ConfigureAwait(false);
        try
        {
            var user = answer.GetProperty("users")[0];
            var providers = user.TryGetProperty("providerUserInfo", out var all)
                ? all.EnumerateArray().Select(static p => new ProviderEntry(Text(p, "providerId"), Text(p, "displayName"))).ToArray() : [];
            if (Text(user, "localId") is { Length: > 0 } id)
                return new AccountUser(id, Text(user, "email"), Text(user, "displayName"), providers);
        }
        catch (Exception exception) when (exception is KeyNotFoundException or InvalidOperationException or IndexOutOfRangeException)
        {
            // The exception below reports this error, too.
        }
        throw new AuthException(AuthError.Failure, "The answer of the sign-in service contains no player.");
    }

    /// <summary>Changes the session, and saves it.</summary>
    /// <param name="instead">The session to replace. If it is no longer the current session, nothing changes. So a late answer can't sign
    /// in a player who has left.</param>
    private void Set(Session? session, Session? instead = null, bool isQuiet = false)
    {
        lock (_gate)
        {
            if (instead != null && _session?.RefreshToken != instead.RefreshToken) return;
            var isOtherPlayer = _session?.User.UserId != session?.User.UserId;
            _session = session;
            SaveSession(isOtherPlayer);
        }
        if (!isQuiet) MainThread.Post(() => StateChanged.Raise());
    }

    private void LoadSession()
    {
        _isFileUnread = !PrivateFile.TryRead<Session>(_file, out var savedSession, static s => s.IsWhole);
        if (!Preferences.Has(SignedOutKey)) _session = savedSession;
        else if (!_isFileUnread) SaveSession(isOtherPlayer: true); // deletes the file, because this player has signed out
    }

    private void SaveSession(bool isOtherPlayer)
    {
        isOtherPlayer |= Preferences.Has(SignedOutKey); // a failed attempt may have left copies of the previous player's session
        try
        {
            if (_session == null) PrivateFile.Delete(_file);
            else PrivateFile.Write(_file, _session, isOtherPlayer);
            _isUnsaved = false;
            Preferences.Delete(SignedOutKey);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (!_isUnsaved) Log.Warning($"The session can't be saved: {exception.GetType().Name}");
            _isUnsaved = true;
            // otherwise the next start would sign in the previous player again
            if (isOtherPlayer || _session == null) Preferences.Set(SignedOutKey, 1);
        }
    }

    private sealed record Session(AccountUser User, string RefreshToken)
    {
        [System.Text.Json.Serialization.JsonIgnore]
        public string IdToken { get; init; } = "";

        [System.Text.Json.Serialization.JsonIgnore]
        public DateTimeOffset Until { get; init; }

        [System.Text.Json.Serialization.JsonIgnore]
        internal bool IsWhole => RefreshToken is { Length: > 0 }
            && User is { UserId.Length: > 0, Email: not null, DisplayName: not null, ProviderData: not null }
            && User.ProviderData.All(static p => p is { ProviderId: not null, DisplayName: not null });
    }
}
