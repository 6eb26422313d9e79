namespace Fernhallow;

/// <summary>Base class of components that react to the animations of the window on the same object.</summary>
public abstract class WindowImpBase : Component
{
    protected MenuWindow menuWindow => field ??= Require<MenuWindow>();

    public abstract void OnStartShowAnimation();
    public abstract void OnFinishShowAnimation();
    public abstract void OnStartHideAnimation();
    public abstract void OnFinishHideAnimation();

    protected override void OnCreated()
    {
        menuWindow.OnStartShowAnimation += OnStartShowAnimation;
        menuWindow.OnFinishShowAnimation += OnFinishShowAnimation;
        menuWindow.OnStartHideAnimation += OnStartHideAnimation;
        menuWindow.OnFinishHideAnimation += OnFinishHideAnimation;
    }
}
