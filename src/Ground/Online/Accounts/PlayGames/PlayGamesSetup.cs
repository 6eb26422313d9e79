namespace Fernhallow;

/// <summary>Brings back who was signed in at the games' service when the game ended.</summary>
public sealed class PlayGamesSetup : Component
{
    internal const string WasSignedIn = "IsAlreadyLoggedWithGoogle";

    protected override void OnCreated()
    {
        PlayGamesManager.InitPlayGames();
        Listen(() => CCPA.Answered += BringBack, () => CCPA.Answered -= BringBack);
        BringBack();
    }

    private void BringBack()
    {
        if (Preferences.Has(WasSignedIn) && Preferences.Has(CCPA.AgeKey) && !CCPA.isMinor())
            PlayGamesManager.AuthenticatePlayGamesOnStart();
    }
}
