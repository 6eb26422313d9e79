namespace Fernhallow;

/// <summary>
/// Hides the close button of a window while a tutorial or a guided purchase leads through it. Windows without this component keep their
/// button, so that the player can always leave them.
/// </summary>
public sealed class CloseButtonLock(params TutorialKeys[] steps) : Component
{
    private MenuWindow _window = null!; // this field and the next one are set in OnStarted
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
