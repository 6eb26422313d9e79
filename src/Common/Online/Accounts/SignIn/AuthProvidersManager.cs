namespace Fernhallow;

public enum ProvidersID
{
    Email = 0,
    Google = 1,
    Apple = 2,
}

/// <summary>The services with which players can sign in. This class also checks which of them the current account uses.</summary>
public sealed class AuthProvidersManager
{
    public Dictionary<ProvidersID, string> providers { get; } = new()
    {
        [ProvidersID.Email] = "password", [ProvidersID.Google] = PlayGames.Google, [ProvidersID.Apple] = "apple.com",
    };

    public bool CheckIfProviderIsLogged(ProvidersID kind)
    {
        if (FirebaseManager.firebaseAuth?.CurrentUser?.ProviderData.Any(p => p.ProviderId == providers[kind]) != true) return false;
        Log.Info("ProviderId: " + providers[kind]);
        return true;
    }

    public int GetAllProviders() => FirebaseManager.firebaseAuth?.CurrentUser?.ProviderData.Count ?? 0;

    public void UnlinkAccountWithProviderId(ProvidersID kind, Action? onSuccessfulUnlink)
    {
        if (FirebaseManager.firebaseAuth is not { } auth) return;
        FirebaseManager.Instance.Finish(auth.Unlink(providers[kind]), task =>
        {
            if (task.IsCanceled || task.IsFaulted)
            {
                Log.Warning($"UnlinkAsync {(task.IsCanceled ? "was canceled" : "encountered an error")}: "
                    + task.Exception?.GetBaseException().Message);
                return;
            }
            Log.Info("Credentials successfully unlinked from user: " + task.Result.UserId);
            onSuccessfulUnlink?.Invoke();
        });
    }
}
