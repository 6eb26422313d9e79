namespace Fernhallow;

/// <summary>Something in a window wants to be pressed. Whoever closes the window finds the hand over its building.</summary>
public abstract class WindowStep : AtBuildingStep
{
    /// <summary>The window opens first, and for a moment it is seen as it is.</summary>
    private const float LightDelay = 0.35f;

    private Listening? _window;

    public required UnmaskUIController _DailyTaskMaskController { get; init; }

    public override void OnTrigger()
    {
        _window = Listen(Window, Follow, Leave);
        _DailyTaskMaskController.ShowDelay = LightDelay;
        if (MenuController.Instance.IsWindowShowing(WindowID)) After(LightDelay, Light);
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

    private void Follow(MenuWindow window)
    {
        window.OnFinishShowAnimation += Light;
        window.OnStartHideAnimation += PointAgain;
    }

    private void Leave(MenuWindow window)
    {
        window.OnFinishShowAnimation -= Light;
        window.OnStartHideAnimation -= PointAgain;
    }

    private void Light()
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
