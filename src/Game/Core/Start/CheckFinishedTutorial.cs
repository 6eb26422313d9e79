/*
 * Wipes the save at the start of the game when the tutorial was never finished. It waits for
 * GameVersionHandler, since that may already have reset the data. Instance finds or creates the
 * one object, and OnStarted removes a second one; both can call Initialize, and the Initialized
 * flag keeps the check to a single run.
 */
namespace Fernhallow.Core;

/// <summary>A first play that was broken off begins again from its beginning.</summary>
public sealed class CheckFinishedTutorial : Component
{
    private static readonly ResetAtRestart _reset = new(() => _instance = null);

    private static CheckFinishedTutorial? _instance;

    public event Action? OnInitialized;

    public static CheckFinishedTutorial Instance
    {
        get
        {
            if (_instance.Alive()) return _instance;
            _instance = Scenes.Find<CheckFinishedTutorial>();
            if (_instance != null) return _instance;
            Scenes.Add(new SceneObject(nameof(CheckFinishedTutorial)) { Components = { (_instance = new CheckFinishedTutorial()) } });
            _instance.Initialize();
            return _instance;
        }
    }

    public bool MainTutorialHasFinished => SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", false);

    public bool Initialized { get; private set; }

    public void Initialize()
    {
        if (GameVersionHandler.Instance.Initialized) OnFinishGameVersionHandle();
        else GameVersionHandler.Instance.OnInitialized += OnFinishGameVersionHandle;
    }

    public void OnFinishGameVersionHandle()
    {
        // Does nothing when Initialize called straight through without subscribing.
        GameVersionHandler.Instance.OnInitialized -= OnFinishGameVersionHandle;
        // Instance and OnStarted may both have subscribed while the version handler was not ready;
        // the second call stops here.
        if (Initialized) return;
        // Skipped after a reset, when there is nothing left to wipe, and on a restart within the
        // running game.
        if (!GameVersionHandler.Instance.DataHasBeenReset && !Loop.IsRestart) CheckIfFinishedTutorial();
        Initialized = true;
        OnInitialized.Raise();
    }

    public void CheckIfFinishedTutorial()
    {
        if (MainTutorialHasFinished) return;
        Log.Info(("Resetting game because tutorial is not finished current version: " + App.Version).SetColor("red"));
        // The wipe deletes all preferences and reloads the save, so the version is read before and
        // written back after.
        var version = GameVersionHandler.CurrentVersion;
        SaveWipe.Run("DeleteSaveByTutorial");
        GameVersionHandler.CurrentVersion = version;
    }

    protected override void OnStarted()
    {
        if (_instance.Alive() && _instance != this)
        {
            Owner.Destroy();
            return;
        }
        _instance = this;
        if (!Initialized) Initialize();
        Owner.KeepAcrossScenes();
    }
}
