/*
 * Connects the core services to the registries that other code runs later: handlers go to the
 * loop, factories go to Splash.Services and Splash.Overlays.
 */
namespace Fernhallow;

/// <summary>Registers the core of the framework: saved variables, time, notifications and analytics.</summary>
public static class CoreSetup
{
    public static void Register()
    {
        LocalKeys.Apply(GameContent.Folder);
        VariableTable.Register(Path.Combine(GameContent.Folder, "save-variables"));
        // Each handler is removed before it is added, so a second call of Register doesn't
        // subscribe it twice. Removing a handler that isn't subscribed does nothing.
        Loop.SaveNow -= SaveManager.SerializeIfDirty;
        Loop.SaveNow += SaveManager.SerializeIfDirty;
        Loop.BackgroundTick -= NotificationManager.ShowDue;
        Loop.BackgroundTick += NotificationManager.ShowDue;
        Splash.Overlays.Add(UnsavedNotice.Compose);
        Splash.Services.Add(static () => new NTimeManager());
        Splash.Services.Add(static () => new NotificationManager());
        Splash.Services.Add(static () => new ZVAnalyticsAdapter());
        Splash.Services.Add(static () => new ToolDailyRewardsManager());
        Splash.Services.Add(
            static () => new TimeTravelerController { lastDateGuid = "System:TimeTravelDate", markGuid = "System:TimeTravelText" });
    }
}
