namespace Fernhallow;

/// <summary>Registers the daily features: day and night, the gift, the tasks, the tips, the jar of coins and the star quiz.</summary>
public static class DailySetup
{
    public static void Register()
    {
        MainGame.Managers.Add(static () => new DayNightController { dayNightData = Resources.Load<DayNightData>(DayNightData.Path)! });
        MainGame.World.Add(DailyGreeting.Compose);
        MainGame.Managers.Add(static () => new SafeBoxManager());
        MainGame.Managers.Add(static () => new SnuvelDailyRewardManager { _TimeToCloseWhenClaimReward = 6 });
        // This manager must come after SafeBoxManager, the manager of the jar. When the game is paused, SafeBoxManager first calculates
        // when the jar will be full. The notification is then scheduled for that time.
        MainGame.Managers.Add(static () => new LocalNotificationsManager());
        Resources.Register(DailyTasksData.Path, DailyTasksData.Read);
        DailyTasksTable.Register();
        VillageCommands.Add("gift", "marks today's gift as claimed, without its reward, and makes the next one available", static _ =>
        {
            SnuvelDailyRewardManager.Instance.ClaimRewardTest();
            return null;
        });
        VillageCommands.Add("tasks", "completes all tasks of the notice board", static _ =>
        {
            SnuvelDailyTaskManager.Instance.CompleteAllTasks();
            return null;
        });
        MainGame.Managers.Add(static () => new GameplayTipsManager());
        Resources.Register(ConstellationQuizData.Path, StarQuizTable.Read);
        Resources.Register(ConstellationCard.PathInResources, static () => new Template("Sign", ConstellationCard.Compose));
        Resources.Register(CharacterIconUI.PathInResources, static () => new Template("Neighbour", CharacterIconUI.Compose));
        MainGame.Managers.Add(static () => new ConstellationQuizManager());
        MainGame.Windows.Add(ConstellationsUI.Compose);
        MainGame.Windows.Add(ConstellationsQuizWindow.Compose);
        MainGame.Windows.Add(GameplayTipUI.Compose);
        MainGame.Windows.Add(SafeBoxUI.Compose);
        MainGame.Windows.Add(DailyTaskUI.Compose);
        MainGame.Hud.Add(DailyTaskIcon.Compose);
        MainGame.Windows.Add(DailyRewardUI.Compose);
        MainGame.Hud.Add(SafeBoxButton.Compose);
        MainGame.Hud.Add(DailyGiftButton.Compose);
        MainMenu.Entries.Add(new MenuEntry(30, "icon-constellations", Ui.Key("Menu_Stars"), WindowIDs.CONSTELLATIONS_WINDOW_ID));
        MainMenu.Entries.Add(new MenuEntry(40, "icon-quiz", Ui.Key("Menu_Quiz"), WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID));
    }
}
