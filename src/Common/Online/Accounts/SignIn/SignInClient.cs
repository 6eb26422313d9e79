using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// The client of the sign-in service. Who was signed in is still so after a restart, and nothing is asked of anybody before somebody signs
/// in. All work is done on other threads; <see cref="StateChanged"/> comes in the game's own.
/// </summary>
public sealed class SignInClient
{
    internal const string Service = "identity";

    /// <summary>The preference for a file that couldn't be replaced or deleted, and names somebody who has left.</summary>
    private const string SignedOutKey = "LastPlayerHasLeft";

    private static readonly TimeSpan _expiryMargin = TimeSpan.FromMinutes(1);

    private readonly Lock _gate = new();
    private readonly string _file = Path.Combine(App.PersistentFolder, "accounts", "session.json");

    // Known from the start: what is asked on other threads may outlive this game, and the next one reads its addresses anew.
    private readonly string _accounts = ServiceAddresses.Of(Service);
    private readonly string _tokens = ServiceAddresses.Of(ServiceAddresses.IsSet("tokens") ? "tokens" : Service);

    private Session? _session;
    private int _requests; // to sign in or out, so far
    private int _lastCompleted; // the latest one that came true
    private bool _isFileUnread; // the file is there, and another program holds it
    private bool _isUnsaved; // the disk doesn't know yet who is signed in

    public SignInClient() => LoadSession();

    public event Action? StateChanged;

    public AccountUser? CurrentUser => _session?.User;

    public Task<AccountUser> Create(string email, string password) =>
    StartSession("signUp", new { email, password, returnSecureToken = true });

    public Task<AccountUser> SignInAnonymously() => StartSession("signUp", new { returnSecureToken = true });

    public Task<AccountUser> SignIn(Credential credential) => credential.Provider == "password"
        ? StartSession("signInWithPassword", new { email = credential.Name, password = credential.Secret, returnSecureToken = true })
        : StartSession("signInWithIdp", CreateProviderForm(credential, null));

    /// <summary>Another way to come in, for whoever is signed in now.</summary>
    public Task<AccountUser> Link(Credential credential) => Change(credential.Provider == "password" ? "update" : "signInWithIdp",
        token => credential.Provider == "password"
            ? new { idToken = token, email = credential.Name, password = credential.Secret } : CreateProviderForm(credential, token));

    public Task<AccountUser> Unlink(string provider) =>
        Change("update", token => new { idToken = token, deleteProvider = new[] { provider } });

    public Task<AccountUser> SetDisplayName(string displayName) => Change("update", token => new { idToken = token, displayName });

    /// <summary>Whoever is signed in proves it once more.</summary>
    public async Task<AccountUser> Reauthenticate(Credential credential)
    {
        var before = _session ?? throw NotSignedIn();
        var question = credential.Provider == "password"
            ? new { email = credential.Name, password = credential.Secret, returnSecureToken = true }
            : CreateProviderForm(credential, null);
        var operation = credential.Provider == "password" ? "signInWithPassword" : "signInWithIdp";
        var session = await RequestSession(operation, question).ConfigureAwait(false);
        if (session.User.UserId != before.User.UserId) throw new AuthException(AuthError.UserMismatch, "It is somebody else.");
        Set(session, instead: before);
        return session.User;
    }

    public Task SendPasswordMail(string email) => Request("sendOobCode", new { requestType = "PASSWORD_RESET", email });

    public async Task Delete()
    {
        Session? session = null;
        await RequestWithToken("delete", idToken =>
        {
            session = _session ?? throw NotSignedIn(); // looked at now: with the token it may have been renewed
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

    /// <summary>The game begins anew: what is answered later must not write over what happens there.</summary>
    internal void Close()
    {
        lock (_gate) (_lastCompleted, _session) = (int.MaxValue, null);
    }

    /// <summary>Who was signed in, or is so now, gets another chance with a disk that has refused.</summary>
    internal void RetryStorage()
    {
        if (!_isUnsaved && !_isFileUnread) return; // the game's own thread waits for no disk without need
        lock (_gate)
        {
            if (_isUnsaved) SaveSession(isSomebodyElse: false);
            if (!_isFileUnread) return;
            if (_lastCompleted == 0) LoadSession();
            else _isFileUnread = false; // the player didn't wait
            if (_session == null) return;
        }
        StateChanged.Raise();
    }

    /// <summary>A token that is valid now. When the service no longer knows this device, nobody is signed in any more.</summary>
    /// <param name="refused">One that a service doesn't take, though by this device's clock it is still good.</param>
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
            // Without a new one the old one goes on.
            if (Text(answer, "refresh_token") is { Length: > 0 } next) renewed = renewed with { RefreshToken = next };
            Set(renewed, instead: session, isQuiet: true);
            return renewed.IdToken;
        }
        catch (AuthException fault) when (fault.ErrorCode is AuthError.UserTokenExpired or AuthError.UserNotFound or AuthError.UserDisabled)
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

    /// <returns>The token that was taken.</returns>
    private async Task<string> RequestWithToken(string operation, Func<string, object> question)
    {
        var token = await GetToken().ConfigureAwait(false);
        try
        {
            await Request(operation, question(token)).ConfigureAwait(false);
        }
        catch (AuthException fault) when (fault.ErrorCode is AuthError.InvalidUserToken or AuthError.UserTokenExpired)
        {
            token = await GetToken(refused: token).ConfigureAwait(false);
            await Request(operation, question(token)).ConfigureAwait(false);
        }
        return token;
    }

    /// <summary>The key of a project stands behind its address: https://…/v1?key=…</summary>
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
        catch (Exception fault) when (fault is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            throw new AuthException(AuthError.Failure, $"The sign-in service gives no answer that can be read ({answer.Status}).");
        }
    }

    private static string Text(JsonElement from, string name) =>
        from.ValueKind == JsonValueKind.Object && from.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String
            ? value.GetString()! : "";

    /// <summary>Without one nobody is signed in, whatever else the answer says.</summary>
    private static string Token(JsonElement answer, string name) => Text(answer, name) is { Length: > 0 } token ? token
        : throw new AuthException(AuthError.Failure, "The sign-in service has forgotten the token.");

    private static DateTimeOffset ExpiryAfter(string seconds) => Time.Device.GetUtcNow()
        + TimeSpan.FromSeconds(double.TryParse(seconds, CultureInfo.InvariantCulture, out var life) ? Math.Clamp(life, 0, 86400) : 0);

    /// <summary>Is canceled when the player has wished for something else since, and has got it.</summary>
    private async Task<AccountUser> StartSession(string operation, object question)
    {
        var wish = Interlocked.Increment(ref _requests);
        var session = await RequestSession(operation, question).ConfigureAwait(false);
        lock (_gate)
        {
            if (wish < _lastCompleted) throw new OperationCanceledException("The player has left, or is somebody else by now.");
            _lastCompleted = wish;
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
        catch (Exception fault) when (fault is KeyNotFoundException or InvalidOperationException or IndexOutOfRangeException)
        {
            // told below
        }
        throw new AuthException(AuthError.Failure, "The sign-in service doesn't say who is signed in.");
    }

    /// <param name="instead">Only when this one still holds: an answer that comes late must not bring somebody back.</param>
    private void Set(Session? session, Session? instead = null, bool isQuiet = false)
    {
        lock (_gate)
        {
            if (instead != null && _session?.RefreshToken != instead.RefreshToken) return;
            var isSomebodyElse = _session?.User.UserId != session?.User.UserId;
            _session = session;
            SaveSession(isSomebodyElse);
        }
        if (!isQuiet) MainThread.Post(() => StateChanged.Raise());
    }

    private void LoadSession()
    {
        _isFileUnread = !PrivateFile.TryRead<Session>(_file, out var kept, static s => s.IsWhole);
        if (!Preferences.Has(SignedOutKey)) _session = kept;
        else if (!_isFileUnread) SaveSession(isSomebodyElse: true); // nobody
    }

    private void SaveSession(bool isSomebodyElse)
    {
        isSomebodyElse |= Preferences.Has(SignedOutKey); // an earlier try may have left copies of the last player
        try
        {
            if (_session == null) PrivateFile.Delete(_file);
            else PrivateFile.Write(_file, _session, isSomebodyElse);
            _isUnsaved = false;
            Preferences.Delete(SignedOutKey);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            if (!_isUnsaved) Log.Warning($"Who is signed in can't be kept: {fault.GetType().Name}");
            _isUnsaved = true;
            if (isSomebodyElse || _session == null) Preferences.Set(SignedOutKey, 1); // or the next start would bring the last player back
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
