namespace Fernhallow;

/// <summary>Starts the system of story scenes.</summary>
public class NGameManager : Component
{
    public static NGameManager? Instance => Scenes.The<NGameManager>();

    /// <summary>The stage with the places for the actors.</summary>
    public static NStageController? StageController => Instance?.stageController.OrNull();

    public NStageController? stageController { get; init; }

    public virtual void LoadSceneByID(int id) => NSceneManager.ChangeToScene(id, null);

    /// <summary>Selects new activities for the scene if a new hour has begun.</summary>
    public static bool CheckForSceneReload()
    {
        if (!NSceneController.RuntimeData.Initialized || NSceneController.RuntimeData.LeftTimeForGeneration > TimeSpan.Zero) return false;
        NSceneManager.ReloadCurrentScene();
        return true;
    }

    protected override void OnCreated() => NSceneManager.Initialize();
}
