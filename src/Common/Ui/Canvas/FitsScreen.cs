namespace Fernhallow;

/// <summary>
/// Base class of components that depend on the size of the window. <see cref="Fit"/> is called at the start, and whenever the size changes.
/// </summary>
public abstract class FitsScreen : Component
{
    private Vector2 _fitted;

    protected static bool IsLandscape => Screen.Width > Screen.Height;

    protected abstract void Fit();

    protected override void OnStarted() => OnFrame();

    protected override void OnFrame()
    {
        if (_fitted == Screen.Size) return;
        _fitted = Screen.Size;
        Fit();
    }
}
