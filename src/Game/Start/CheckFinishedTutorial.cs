namespace Fernhallow;

/// <summary>A first play that was broken off begins again from its beginning.</summary>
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
            Run(ReportFinished()); // a new game has nothing to lose
            return;
        }
        if (FirstPlay.MustBeFinished)
        {
            Log.Error("The save has lost the note that the first tutorial was finished. It is written again.");
            FirstPlay.IsFinished = true;
            return;
        }
        Log.Info(("Resetting game because tutorial is not finished current version: " + App.Version).SetColor(new Color(1, 0, 0)));
        FirstPlay.HasBegunAnew = FirstPlay.IsStoryTold;
        var version = GameVersionHandler.CurrentVersion;
        Run(ReportFinished());
        SaveWipe.Run();
        GameVersionHandler.CurrentVersion = version;
    }

    public void SendDeleteSaveAnalytic() => ZVAnalyticsAdapter.SendEvent("DeleteSaveByTutorial", "deleted_version", App.Version);

    /// <summary>At once, unless the player's age isn't known yet: nothing is told about a child.</summary>
    private IEnumerator<Wait> ReportFinished()
    {
        while (!CCPA.IsAgeKnown) yield return Wait.RealSeconds(1);
        SendDeleteSaveAnalytic();
    }
}
