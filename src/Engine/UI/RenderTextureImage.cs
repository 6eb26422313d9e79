namespace Fernhallow.Engine;

/// <summary>Shows a texture in the UI, such as the <see cref="RenderTexture"/> that a camera films into.</summary>
public sealed class RenderTextureImage : Graphic
{
    private static readonly List<RenderTextureImage> _all = [];
    private static readonly ResetAtRestart _reset = new(_all.Clear);

    public Texture? Texture { get; set; }

    /// <summary>Whether filming into a stage is worth the time; if so, it gets the size at which it is seen. One that no image shows is
    /// filmed for something else.</summary>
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

    /// <summary>A closed window keeps its objects, and only its canvas is switched off.</summary>
    private bool IsShown(out float pixelsPerUnit)
    {
        pixelsPerUnit = 1;
        if (!Running) return false;
        for (var above = Owner; above != null; above = above.Parent)
        {
            if (above.Get<Canvas>() is not { } canvas) continue;
            if (!canvas.Enabled) return false;
            pixelsPerUnit = canvas.PixelsPerUnit; // that of the outermost one counts
        }
        return true;
    }

    protected override void OnCreated() => _all.Add(this);

    protected override void OnDestroyed() => _all.Remove(this);
}
