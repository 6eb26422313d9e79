namespace Fernhallow;

/// <summary>Something in a window wants to be pressed. Whoever closes the window finds the hand over its building.</summary>
public abstract class WindowStep : AtBuildingStep
{
    /// <summary>The window opens first, and for a moment it is seen as it is.</summary>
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

    /// <summary>It was pressed.</summary>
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
        if (_DailyTaskMaskController.Mask() == null) FinishedTutorialStep(); // there is nothing to press, and nothing to explain
        else _DailyTaskMaskController.InitUnmask();
    }

    private void PointAgain()
    {
        _DailyTaskMaskController.Disable();
        PointWhenFree();
    }
}
