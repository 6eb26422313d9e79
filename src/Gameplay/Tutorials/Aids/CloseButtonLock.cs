namespace Fernhallow;

/// <summary>
/// Stands on a window through which a tutorial leads: while one of its steps runs, or the guided purchase, the window has no cross. Any
/// other window that the player opens meanwhile keeps its own, or there would be no way out of it.
/// </summary>
public sealed class CloseButtonLock(params TutorialKeys[] steps) : Component
{
    private MenuWindow _window = null!; // both set in OnStarted
    private SceneObject _closeButton = null!;

    private bool IsLocked => BuildingsTutorialsSnuvel.Instance is { CurrentStep: not null }
        || Array.Exists(steps, TutorialManager.Triggered) && BackButton.Refusal != null;

    protected override void OnStarted()
    {
        _window = Require<MenuWindow>();
        _closeButton = Owner.Part("Window/Panel/Close");
    }

    protected override void OnFrame()
    {
        if (_window.IsCanvasActive) _closeButton.Active = !IsLocked;
    }
}
