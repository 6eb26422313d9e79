/*
 * Fetches the signed-in player's record and uploads villages, reporting through callbacks. Both
 * paths try once, create the record if none is found, then try once more. Without a
 * GraphqlServices instance nothing is sent and no callback runs.
 */
namespace Fernhallow;

/// <summary>Downloads and uploads villages through the account service.</summary>
public sealed class GraphQLAuthenticationManager
{
    /// <param name="onFailure">Called if the request fails, and also if the account has no village yet. In both cases the player may upload
    /// one.</param>
    public void GetCurrentUser(bool createIfNotFound, Action<string>? onSuccess, Action? onFailure) =>
        GraphqlServices.Instance?.CurrentUserQuery(user =>
        {
            Log.Info(" -- Cloud Data DOWNLOADED --: " + user.uid);
            // Set before the check below, so the record is available even when it has no village.
            CloudManager.Instance.currentUser = user;
            if (user.raw is not { Length: > 0 }) // some services send null
            {
                Log.Info("GetCurrentUser, RAW IS EMPTY ");
                onFailure?.Invoke();
                return;
            }
            Log.Info($"GetCurrentUser, RAW IS {user.raw.Length} letters long");
            onSuccess?.Invoke(user.raw);
        }, () =>
        {
            Log.Info(createIfNotFound ? "user not found, need to create" : "user not found, but skipping multiple create attempts");
            // The repeat passes false, so a record that is still missing ends in onFailure instead
            // of another creation.
            if (createIfNotFound) CreateGraphqlUser(() => GetCurrentUser(createIfNotFound: false, onSuccess, onFailure), onFailure);
            else onFailure?.Invoke();
        }, onFailure);

    /// <summary>
    /// The second attempt passes onFailure twice, for a missing record and for a failed request.
    /// </summary>
    public void UploadWithGraphQL(string Name, string email, string avatar, string raw, Action? onSuccess, Action? onFailure = null) =>
        GraphqlServices.Instance?.ChangeUser(Name, email, avatar, raw, onSuccess, () => CreateGraphqlUser(
            () => GraphqlServices.Instance?.ChangeUser(Name, email, avatar, raw, onSuccess, onFailure, onFailure), onFailure), onFailure);

    /// <summary>
    /// Without a signed-in user both texts are empty, and CreateUserMutation then sends a generated
    /// guest name.
    /// </summary>
    public void CreateGraphqlUser(Action? onSuccess = null, Action? onFailure = null) =>
        GraphqlServices.Instance?.CreateUserMutation(
            FirebaseManager.firebaseUser?.DisplayName ?? "", FirebaseManager.firebaseUser?.Email ?? "", onSuccess, onFailure);
}
