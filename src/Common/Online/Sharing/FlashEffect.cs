namespace Fernhallow;

/// <summary>
/// A white flash on the screen when a picture is taken. It starts after the pixels were read, so it is never in the picture.
/// </summary>
public sealed class FlashEffect : Component
{
    public static FlashEffect? instance => Scenes.The<FlashEffect>();

    public Image? spriteIMG { get; set; }

    public void MakeFlash() => Run(MakeFlashCo());

    public IEnumerator<Wait> MakeFlashCo()
    {
        spriteIMG?.Enabled = true;
        Log.Info("FLASHING SOUND");
        yield return Wait.Frame;
        yield return Wait.Frame;
        spriteIMG?.Enabled = false;
    }

    internal static SceneObject Compose()
    {
        var light = new Image { Tint = Color.White, TakesTouches = false, Enabled = false };
        return Ui.Canvas("Flash", 840, new SceneObject("Light") { Rect = RectLayout.Fill(), Components = { light, new FlashEffect() } });
    }

    protected override void OnStarted() => spriteIMG ??= Owner.Get<Image>();
}
