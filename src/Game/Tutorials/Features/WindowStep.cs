namespace Fernhallow.Tutorials;

/// <summary>Something in a window wants to be pressed. Whoever closes the window finds the hand over its building.</summary>
public abstract class WindowStep : AtBuildingStep
{
    private const float LightDelay = 0.7f;

    private Listening? _window;

    public required UnmaskUIController _DailyTaskMaskController { get; init; }

    public override void OnTrigger()
    {
        _window = Listen(Window, Follow, Leave);
        _DailyTaskMaskController.ShowDelay = LightDelay;
        if (MenuController.Instance.IsWindowShowing(WindowID)) Light();
        else PointWhenFree();
        base.OnTrigger();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _window?.Dispose();
        _DailyTaskMaskController.Disable();
    }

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
        // With nothing to press, the light would only keep the player from leaving.
        if (MenuController.Instance.IsWindowShowing(WindowID)
            && _DailyTaskMaskController.Mask() != null) _DailyTaskMaskController.InitUnmask();
    }

    private void PointAgain()
    {
        _DailyTaskMaskController.Disable();
        PointWhenFree();
    }
}
