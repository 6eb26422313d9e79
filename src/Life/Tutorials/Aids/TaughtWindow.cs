namespace Fernhallow;

/// <summary>
/// Stands on a window through which a tutorial leads: while one of its steps runs, or the guided purchase, the window has no cross. Any
/// other window that the player opens meanwhile keeps its own, or there would be no way out of it.
/// </summary>
public sealed class TaughtWindow(params TutorialKeys[] steps) : Component
{
    private MenuWindow _window = null!; // both set in OnStarted
    private SceneObject _cross = null!;

    private bool IsNeeded => BuildingsTutorialsSnuvel.Instance is { CurrentStep: not null }
        || Array.Exists(steps, TutorialManager.Triggered) && BackButton.Refusal != null;

    protected override void OnStarted()
    {
        _window = Require<MenuWindow>();
        _cross = Owner.Part("Window/Panel/Close");
    }

    protected override void OnFrame()
    {
        if (_window.IsCanvasActive) _cross.Active = !IsNeeded;
    }
}
