namespace Fernhallow;

/// <summary>Makes known what a player is asked before the first game, and whom one can write to.</summary>
public static class StartSetup
{
    public static void Register()
    {
        DisableAnalyticsOnStartup.OnRuntimeMethodLoad();
        PrivacyQuestions.Add();
        SupportPopups.Add();
        MainGame.Windows.Add(PrivacyWindow.Compose);
        MainGame.Windows.Add(HelpWindow.Compose);
        MainGame.Managers.Add(static () => new RateMeManager { Restraint = 300 });
    }
}
