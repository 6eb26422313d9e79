namespace Fernhallow;

/// <summary>Switches the story scenes on.</summary>
public class NGameManager : Component
{
    public static NGameManager? Instance => Scenes.The<NGameManager>();

    /// <summary>Where the actors stand.</summary>
    public static NStageController? StageController => Instance?.stageController.OrNull();

    public NStageController? stageController { get; init; }

    public virtual void LoadSceneByID(int id) => NSceneManager.ChangeToScene(id, null);

    /// <summary>Draws the scene anew when a new hour has begun.</summary>
    public static bool CheckForSceneReload()
    {
        if (!NSceneController.RuntimeData.Initialized || NSceneController.RuntimeData.LeftTimeForGeneration > TimeSpan.Zero) return false;
        NSceneManager.ReloadCurrentScene();
        return true;
    }

    protected override void OnCreated() => NSceneManager.Initialize();
}
