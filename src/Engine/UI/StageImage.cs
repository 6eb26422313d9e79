namespace Fernhallow.Engine;

/// <summary>Shows a texture in the UI, such as the <see cref="Stage"/> that a camera films into.</summary>
public sealed class StageImage : Graphic
{
    private static readonly List<StageImage> _all = [];
    private static readonly ResetAtRestart _reset = new(_all.Clear);

    public Texture? Texture { get; set; }

    /// <summary>A closed window keeps its objects, and only its canvas is switched off.</summary>
    private bool IsShown
    {
        get
        {
            if (!Running) return false;
            for (var above = Owner; above != null; above = above.Parent)
            {
                if (above.Get<Canvas>() is { Enabled: false }) return false;
            }
            return true;
        }
    }

    /// <summary>Whether filming into a stage is worth the time. One that no image shows is filmed for something else.</summary>
    internal static bool IsWatched(Stage stage)
    {
        var isKnown = false;
        foreach (var image in _all)
        {
            if (image.Texture != stage) continue;
            if (image.IsShown) return true;
            isKnown = true;
        }
        return !isKnown;
    }

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color veil)
    {
        if (Texture != null) painter.Texture(Texture, Owner.Transform.Bounds, localToPixels, Tint * veil);
    }

    protected override void OnCreated() => _all.Add(this);

    protected override void OnDestroyed() => _all.Remove(this);
}
