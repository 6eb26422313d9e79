namespace Fernhallow;

/// <summary>Registers the questions about privacy and age, and the one that asks for a rating.</summary>
public static class StartSetup
{
    public static void Register()
    {
        Loop.Starting -= DisableAnalyticsOnStartup.OnRuntimeMethodLoad;
        Loop.Starting += DisableAnalyticsOnStartup.OnRuntimeMethodLoad;
        PrivacyQuestions.Add();
        MainGame.Windows.Add(PrivacyWindow.Compose);
        MainGame.Managers.Add(static () => new NewSessionOnReturn());
        MainGame.Managers.Add(static () =>
            new RateMeManager { SecondsBeforePrompt = 300, CanPrompt = static () => !PassingHint.IsSpeaking });
    }
}
