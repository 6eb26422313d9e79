/*
 * Subscribes to the finish event of each tutorial block and passes the finished block to
 * TutorialManager, whose Instance getter creates this component on first load.
 */
namespace Fernhallow;

/// <summary>Records which tutorial step was finished last. The only instance stays alive when the scene changes.</summary>
public sealed class TutorialManagerController : Component
{
    private static readonly ResetAtRestart _reset = new(static () => Instance = null);

    public static TutorialManagerController? Instance { get; set; }

    public static void CreateInstance()
    {
        if (Instance.Alive()) return;
        Instance = Scenes.Find<TutorialManagerController>() ?? new TutorialManagerController();
        if (!Instance.HasOwner) Scenes.Add(new SceneObject(nameof(TutorialManagerController)) { Components = { Instance } });
        Instance.Owner.KeepAcrossScenes();
    }

    protected override void OnCreated()
    {
        // TutorialManager stores its instance before it calls CreateInstance, so this read returns
        // that instance and doesn't start a second load.
        foreach (var block in TutorialManager.Instance.blocks) block.onFinish += () => TutorialManager.UpdateLastFinishedBlock(block);
    }
}
