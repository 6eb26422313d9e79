using System.Globalization;

namespace Fernhallow;

/// <summary>Client of the account service, which stores a user record and a village for every player who has signed in.</summary>
public sealed class GraphqlServices : Component
{
    private const string CloudDeviceId = "CloudDeviceId";

    /// <summary>Name in a record without data about the player. It isn't empty, because services may require a name.</summary>
    private const string ClearedName = "guest";

    private static readonly ResetAtRestart _reset = new(static () => (AuthToken, _client) = ("", null));

    private static GraphClient? _client;

    public static GraphqlServices? Instance => Scenes.The<GraphqlServices>();

    /// <summary>Token of the signed-in player. Empty until it has been requested.</summary>
    public static string AuthToken { get; set; } = "";

    public AccountQueries? config { get; set; }

    /// <summary>The client that all instances share. It is created when it is first used.</summary>
    public GraphClient GraphClient => _client ??= new GraphClient(config ?? Resources.Load<AccountQueries>(AccountQueries.Path));

    /// <summary>Returns the ID of this device. The ID is created when it is first used, and deleted together with the account.</summary>
    public static string GetCloudDeviceId()
    {
        if (Preferences.GetText(CloudDeviceId) is { Length: > 0 } known) return known;
        var createdId = Convert.ToBase64String(Guid.NewGuid().ToByteArray()).Replace("=", "", StringComparison.Ordinal)
            .Replace("+", "", StringComparison.Ordinal);
        Preferences.Set(CloudDeviceId, createdId);
        return createdId;
    }

    /// <summary>
    /// Requests the record of the signed-in player. If there is no token yet, only a token is requested, and no callback is called. When
    /// the token arrives, the search for the player's village calls this method again.
    /// </summary>
    public void CurrentUserQuery(Action<User> onUserFound, Action? onNoUser, Action? onFailure = null)
    {
        if (AuthToken.Length == 0)
        {
            FirebaseManager.Instance.GetToken();
            return;
        }
        Log.Info("graphql: User.CurrentUser.Query");
        Query<CurrentUserResponse>("CurrentUser", null, answer =>
        {
            if (answer?.me is { } me) onUserFound(me);
            else onNoUser?.Invoke();
        }, onFailure);
    }

    public void ChangeUser(
        string userName, string userEmail, string avatarData, string rawDta, Action? onDone, Action? onNoUser, Action? onFailure = null) =>
        CurrentUserQuery(user =>
        {
            Log.Info("loaded user with uid: " + user.uid);
            UpdateUser(NameFor(userName), userEmail, GetCloudDeviceId(), avatarData, rawDta, onDone, onFailure);
        }, onNoUser, onFailure);

    /// <summary>
    /// Deletes the player's village, and all data about the player from the record. The record itself stays. Otherwise the next sign-in
    /// would create a new one with the player's name and address.
    /// </summary>
    public void ClearUser(Action? onDone, Action? onFailure) => Query<CurrentUserResponse>("CurrentUser", null, answer =>
    {
        if (answer == null) onFailure?.Invoke(); // without data in the answer, there may still be a record
        else if (answer.me == null) onDone?.Invoke();
        else UpdateUser(ClearedName, "", "", "", "", onDone, onFailure);
    }, onFailure);

    public void CreateUserMutation(string userName, string userEmail, Action? onSuccess, Action? onFailure)
    {
        Log.Info("graphql: User.CreateUser.Mutation");
        var payload = new { name = NameFor(userName), email = userEmail, deviceId = GetCloudDeviceId() };
        Query<CreateUserResponse>("CreateUser", new { payload }, answer =>
        {
            if (answer?.createUser == true) onSuccess?.Invoke();
            else onFailure?.Invoke();
        }, onFailure);
    }

    public void ScheduleUserDelete(Action<bool>? onDone) =>
        Query<ScheduleUserDeleteResponse>("ScheduleUserDelete", new { days = 0 },
            answer => onDone?.Invoke(answer?.scheduleUserDelete == true), () =>
            {
                Log.Warning("there were an issue with deleting user");
                onDone?.Invoke(false);
            });

    private void UpdateUser(
        string name, string email, string deviceId, string avatar, string raw, Action? onDone, Action? onFailure)
    {
        Log.Info("graphql: User.UpdateUser.Mutation");
        Query<UpdateUserResponse>("UpdateUser", new { payload = new { name, email, deviceId, avatar, raw } }, answer =>
        {
            if (answer is { IsRefused: false }) onDone?.Invoke();
            else onFailure?.Invoke();
        }, onFailure);
    }

    private static string NameFor(string name) =>
        name.Length > 0 ? name : "guest" + Time.Device.GetUtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);

    private void Query<T>(string operation, object? variables, Action<T?> done, Action? failed = null) where T : class =>
        Run(QueryRoutine(operation, variables, done, failed));

    private IEnumerator<Wait> QueryRoutine<T>(string operation, object? variables, Action<T?> done, Action? failed) where T : class
    {
        var owner = FirebaseManager.firebaseUser?.UserId;
        Task<GraphClient.Answer<T>> work;
        var refused = "";
        while (true)
        {
            if (FirebaseManager.firebaseAuth is { CurrentUser: not null } auth)
            {
                var token = auth.GetToken(refused); // renews the token if it has expired
                yield return Engine.Wait.For(token);
                if (!token.IsCompletedSuccessfully || owner != FirebaseManager.firebaseUser?.UserId)
                {
                    failed?.Invoke();
                    yield break;
                }
                AuthToken = token.Result;
            }
            work = GraphClient.Query<T>(operation, variables, AuthToken, CancellationToken);
            yield return Engine.Wait.For(work);
            if (refused.Length > 0 || work is not { IsCompletedSuccessfully: true, Result.IsTokenRefused: true }) break;
            refused = AuthToken; // the token looked valid by this device's clock, but the service didn't accept it
        }
        if (!work.IsCompletedSuccessfully || work.Result.Fault is { Length: > 0 } || owner != FirebaseManager.firebaseUser?.UserId)
        {
            var why = work.IsCompletedSuccessfully ? work.Result.Fault : work.Exception?.GetBaseException().Message;
            Log.Warning($"graphql: {operation} failed: {why}");
            failed?.Invoke();
            yield break;
        }
        done(work.Result.Data);
    }
}
