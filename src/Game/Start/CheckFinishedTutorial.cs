namespace Fernhallow.Core;

/// <summary>A first play that was broken off begins again from its beginning.</summary>
public sealed class CheckFinishedTutorial : StartGuard<CheckFinishedTutorial>
{
    public bool MainTutorialHasFinished => SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", false);

    public override void Initialize() => GameVersionHandler.Instance.Checked.WhenDone(this, OnFinishGameVersionHandle);

    public void OnFinishGameVersionHandle()
    {
        if (Initialized) return;
        if (!GameVersionHandler.Instance.DataHasBeenReset && !Loop.IsRestart) CheckIfFinishedTutorial();
        EndInitialization();
    }

    public void CheckIfFinishedTutorial()
    {
        if (MainTutorialHasFinished || SaveManager.LoadedEmpty) return; // a new game has nothing to lose
        if (FirstPlay.IsOver)
        {
            Log.Error("The save has lost the note that the first tutorial was finished. It is written again.");
            SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", true);
            return;
        }
        Log.Info(("Resetting game because tutorial is not finished current version: " + App.Version).SetColor("red"));
        var version = GameVersionHandler.CurrentVersion;
        SaveWipe.Run("DeleteSaveByTutorial");
        GameVersionHandler.CurrentVersion = version;
    }
}
