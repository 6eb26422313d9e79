namespace Fernhallow;

/// <summary>
/// Tutorial step in which the player presses a button in a building's window. If the window is closed too early, the hand points at the
/// building again.
/// </summary>
public abstract class WindowStep : AtBuildingStep
{
    /// <summary>Seconds between the opening of the window and the spotlight, so that the player sees the whole window first.</summary>
    private const float HighlightDelay = 0.35f;

    private Subscription? _window;

    public required UnmaskUIController _DailyTaskMaskController { get; init; }

    public override void OnTrigger()
    {
        _window = Listen(Window, Subscribe, Unsubscribe);
        _DailyTaskMaskController.ShowDelay = HighlightDelay;
        if (MenuController.Instance.IsWindowShowing(WindowID)) RunAfter(HighlightDelay, Highlight);
        else PointWhenFree();
        base.OnTrigger();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _window?.Dispose();
        _DailyTaskMaskController.Disable();
    }

    /// <summary>Called when the player has pressed the button.</summary>
    public abstract void FinishedTutorialStep();

    protected override void OnTutorialBuildingClicked() => StopPointing();

    private void Subscribe(MenuWindow window)
    {
        window.OnFinishShowAnimation += Highlight;
        window.OnStartHideAnimation += PointAgain;
    }

    private void Unsubscribe(MenuWindow window)
    {
        window.OnFinishShowAnimation -= Highlight;
        window.OnStartHideAnimation -= PointAgain;
    }

    private void Highlight()
    {
        StopPointing();
        if (!Block.Triggered || !MenuController.Instance.IsWindowShowing(WindowID)) return;
        if (_DailyTaskMaskController.Mask() == null) FinishedTutorialStep(); // there is no button to press, so the step is finished
        else _DailyTaskMaskController.InitUnmask();
    }

    private void PointAgain()
    {
        _DailyTaskMaskController.Disable();
        PointWhenFree();
    }
}
