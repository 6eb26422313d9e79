namespace Fernhallow;

/// <summary>Shows developers how a picture is taken: the space bar takes what its rectangle covers, P the whole screen.</summary>
public sealed class ScreenTakerExample : Component
{
    /// <summary>Shows the last picture.</summary>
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
