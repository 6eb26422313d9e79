namespace Fernhallow;

/// <summary>Example of how to take screenshots. The space bar takes the area of this object, and the key P the whole screen.</summary>
public sealed class ScreenTakerExample : Component
{
    /// <summary>Shows the last screenshot.</summary>
    public required RenderTextureImage Material { get; init; }

    protected override void OnFrame()
    {
        if (Keys.WentDown(Key.Space)) ScreenTaker.instance?.CaptureRect(Owner, Show);
        if (Keys.WentDown(Key.P)) ScreenTaker.instance?.CaptureScreen(Show);
    }

    protected override void OnDestroyed() => Material.Texture?.Release();

    private void Show(Texture picture)
    {
        Material.Texture?.Release();
        Material.Texture = picture;
    }
}
