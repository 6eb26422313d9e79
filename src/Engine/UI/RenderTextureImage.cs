namespace Fernhallow.Engine;

/// <summary>Shows a texture in the UI, such as the <see cref="RenderTexture"/> of a camera.</summary>
public sealed class RenderTextureImage : Graphic
{
    private static readonly List<RenderTextureImage> _all = [];
    private static readonly ResetAtRestart _reset = new(_all.Clear);

    public Texture? Texture { get; set; }

    /// <summary>
    /// Whether a camera has to draw on a texture. If an image shows the texture, the texture gets the size of this image on the screen. A
    /// texture without any image is always drawn, because it has another use.
    /// </summary>
    internal static bool NeedsRender(RenderTexture renderTexture)
    {
        var (isKnown, seen) = (false, Vector2.Zero);
        foreach (var image in _all)
        {
            if (image.Texture != renderTexture) continue;
            isKnown = true;
            if (image.IsShown(out var pixelsPerUnit)) seen = Vector2.Max(seen, image.Owner.Transform.Size * pixelsPerUnit);
        }
        if (seen == Vector2.Zero) return !isKnown;
        renderTexture.ResizeTo(seen);
        return true;
    }

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color parentTint)
    {
        if (Texture == null) return;
        var (box, size) = (Owner.Transform.Bounds, new Vector2(Texture.Width, Texture.Height));
        var shown = box.Transform(localToPixels);
        var isExact = localToPixels is { M12: 0, M21: 0, M11: > 0, M22: > 0 } && Vector2.Distance(shown.Size, size) < 1;
        if (isExact) painter.DrawTexture(Texture, new RectF(Round(shown.Min), Round(shown.Min) + size), Matrix3x2.Identity,
            Tint * parentTint);
        else painter.DrawTexture(Texture, box, localToPixels, Tint * parentTint);
    }

    private static Vector2 Round(Vector2 position) => new(MathF.Round(position.X), MathF.Round(position.Y));

    /// <summary>Whether the image is visible. The objects of a closed window stay active; only its canvas is disabled.</summary>
    private bool IsShown(out float pixelsPerUnit)
    {
        pixelsPerUnit = 1;
        if (!Running) return false;
        for (var above = Owner; above != null; above = above.Parent)
        {
            if (above.Get<Canvas>() is not { } canvas) continue;
            if (!canvas.Enabled) return false;
            pixelsPerUnit = canvas.PixelsPerUnit; // the last value is that of the outermost canvas, which draws the image
        }
        return true;
    }

    protected override void OnCreated() => _all.Add(this);

    protected override void OnDestroyed() => _all.Remove(this);
}
