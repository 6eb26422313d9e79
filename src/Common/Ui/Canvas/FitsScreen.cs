namespace Fernhallow;

/// <summary>Something that is placed or sized by the shape of the window: when it starts, and whenever that shape changes.</summary>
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
