/*
 * Turns clicks into window navigation through MenuController, and relays a window's animation
 * events. UIButton hooks itself to the Button on its own object at start, and a click then reaches
 * the subclass through HandleButtonClick. MenuButton finds its window and shows it, while
 * BackButton reads Refusal first and goes back only when that gives null. WindowEventHandler
 * stands apart from the buttons: it subscribes to one window and raises its own events in step.
 */
namespace Fernhallow.Framework;

/// <summary>Does something when the button on its object is clicked.</summary>
public abstract class UIButton : Component
{
    public void OnButtonClick() => HandleButtonClick();

    public abstract void HandleButtonClick();

    protected override void OnStarted()
    {
        if (Owner.Get<Button>() is { } button) button.Clicked += OnButtonClick;
    }
}

/// <summary>Opens a window.</summary>
public sealed class MenuButton : UIButton
{
    public MenuReferenceType referenceType { get; set; }
    public string windowID { get; set; } = "";
    public MenuWindow? windowReference { get; set; }
    public bool hideOtherWindows { get; set; } = true;

    public override void HandleButtonClick()
    {
        // With Id, the lookup runs at each click and overwrites windowReference; otherwise the
        // reference set beforehand is used. If it is null, the click does nothing.
        if (referenceType == MenuReferenceType.Id) windowReference = MenuController.Instance.GetWindowByID(windowID);
        if (windowReference != null) MenuController.Instance.ShowWindow(windowReference, hideOtherWindows);
    }
}

/// <summary>Closes the current window, unless a tutorial still needs it.</summary>
public sealed class BackButton : UIButton
{
    /// <summary>Why a tutorial lets nobody go back now, or null.</summary>
    internal static string? Refusal
    {
        // Taught blocks going back until ClaimTreeAcorns is finished. From then on the result is
        // null while Taught holds, even if Shown holds too, because the last line needs finished
        // to be true. Without Taught, Shown alone refuses.
        get
        {
            var finished = !Play.Is(PlayMode.Taught);
            if (!finished && !TutorialManager.Finished(TutorialKeys.ClaimTreeAcorns)) return $"MainTutorialHasFinished: {finished} ClaimTreeAcorns: {false}";
            return finished && Play.Is(PlayMode.Shown) ? $"MainTutorialHasFinished: {finished} IsAnyTutorialActive: {true}" : null;
        }
    }

    public override void HandleButtonClick()
    {
        if (Refusal is { } why) Log.Warning("BackButton cant continue. " + why);
        else CloseWindow();
    }

    public void CloseWindow() => MenuController.Instance.GoBack();
}

/// <summary>Passes on the moments of a window to whoever is bound to it, while it is enabled.</summary>
public sealed class WindowEventHandler : Component
{
    public MenuReferenceType referenceType { get; set; }
    public string windowID { get; set; } = "";
    public MenuWindow? windowReference { get; set; }

    public event Action? OnStartShowAnimation;
    public event Action? OnFinishShowAnimation;
    public event Action? OnStartHideAnimation;
    public event Action? OnFinishHideAnimation;

    protected override void OnStarted()
    {
        if (referenceType == MenuReferenceType.Id) windowReference = MenuController.Instance.GetWindowByID(windowID);
        if (windowReference == null) return;
        windowReference.OnStartShowAnimation += StartShow;
        windowReference.OnFinishShowAnimation += FinishShow;
        windowReference.OnStartHideAnimation += StartHide;
        windowReference.OnFinishHideAnimation += FinishHide;
    }

    private void StartShow() => Pass(OnStartShowAnimation);

    private void FinishShow() => Pass(OnFinishShowAnimation);

    private void StartHide() => Pass(OnStartHideAnimation);

    private void FinishHide() => Pass(OnFinishHideAnimation);

    private void Pass(Action? moment)
    {
        // Enabled is read when the event comes, so a moment that passes while this component is
        // off is dropped, not raised later.
        if (Enabled) moment.Raise();
    }
}
