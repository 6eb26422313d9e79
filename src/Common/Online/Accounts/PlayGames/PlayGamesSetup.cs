namespace Fernhallow;

/// <summary>Signs the player in again at the games service, if the player was signed in there when the game ended.</summary>
public sealed class PlayGamesSetup : Component
{
    internal const string WasSignedInKey = "IsAlreadyLoggedWithGoogle";

    protected override void OnCreated()
    {
        PlayGamesManager.InitPlayGames();
        Listen(() => CCPA.Answered += RestoreSignIn, () => CCPA.Answered -= RestoreSignIn);
        RestoreSignIn();
    }

    private void RestoreSignIn()
    {
        if (Preferences.Has(WasSignedInKey) && Preferences.Has(CCPA.AgeKey) && !CCPA.isMinor())
            PlayGamesManager.AuthenticatePlayGamesOnStart();
    }
}
