namespace Fernhallow;

/// <summary>Startup check that deletes the save if the first tutorial was not finished. The tutorial then starts again.</summary>
public sealed class CheckFinishedTutorial : StartupSaveCheck<CheckFinishedTutorial>
{
    public bool MainTutorialHasFinished => FirstPlay.IsFinished;

    public override void Initialize() => GameVersionHandler.Instance.Checked.Subscribe(this, OnFinishGameVersionHandle);

    public void OnFinishGameVersionHandle()
    {
        if (Initialized) return;
        if (!GameVersionHandler.Instance.DataHasBeenReset && !Loop.IsRestart) CheckIfFinishedTutorial();
        EndInitialization();
    }

    public void CheckIfFinishedTutorial()
    {
        if (MainTutorialHasFinished) return;
        if (SaveManager.LoadedEmpty)
        {
            Run(SendEventWhenAgeIsKnown()); // without a save, nothing has to be deleted, and only the event is sent
            return;
        }
        if (FirstPlay.MustBeFinished)
        {
            Log.Error("The save no longer contains that the main tutorial is finished. This is saved again.");
            FirstPlay.IsFinished = true;
            return;
        }
        Log.Info(("Resetting game because tutorial is not finished current version: " + App.Version).SetColor(new Color(1, 0, 0)));
        FirstPlay.HasBegunAnew = FirstPlay.IsStoryTold;
        var version = GameVersionHandler.CurrentVersion;
        Run(SendEventWhenAgeIsKnown());
        SaveWipe.Run();
        GameVersionHandler.CurrentVersion = version;
    }

    public void SendDeleteSaveAnalytic() => ZVAnalyticsAdapter.SendEvent("DeleteSaveByTutorial", "deleted_version", App.Version);

    /// <summary>Reports the deleted save as soon as the player's age is known, because nothing may be reported about children.</summary>
    private IEnumerator<Wait> SendEventWhenAgeIsKnown()
    {
        while (!CCPA.IsAgeKnown) yield return Wait.RealSeconds(1);
        SendDeleteSaveAnalytic();
    }
}
