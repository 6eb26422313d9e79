using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Drawing with its place on an atlas page, its size and its pivot.</summary>
public sealed class Sprite
{
    public required string Name { get; init; }

    /// <summary>Size of the whole drawing, in its own pixels.</summary>
    public Vector2 Size { get; init; }

    /// <summary>Point of the drawing that lies at the object's position, in pixels from the top left corner.</summary>
    public Vector2 Pivot { get; init; }

    /// <summary>Number of pixels of the drawing in one unit of the world.</summary>
    public float PixelsPerUnit { get; init; } = 192;

    /// <summary>Borders that keep their size when the sprite is stretched: left, top, right and bottom, in pixels of the drawing.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Points that glow at night. Each has an x, a y and a radius, in pixels of the drawing.</summary>
    public IReadOnlyList<Vector3> Lights { get; init; } = [];

    /// <summary>Named points, such as the joints of a figure, in pixels of the drawing.</summary>
    public IReadOnlyDictionary<string, Vector2> Joints { get; init; } = new Dictionary<string, Vector2>();

    /// <summary>Original colours of the groups that can be tinted, by the name of the colour.</summary>
    public IReadOnlyDictionary<string, Color> DefaultColors { get; init; } = new Dictionary<string, Color>();

    /// <summary>Position of a group in its drawing, counted from the back. 0 for a whole drawing.</summary>
    public int GroupIndex { get; init; }

    /// <summary>Atlas page that holds the pixels. Null for an empty drawing.</summary>
    public AtlasPage? Page { get; init; }

    /// <summary>Place of the trimmed drawing on its atlas page, in pixels of the page.</summary>
    public SKRect Region { get; init; }

    /// <summary>Position of the trimmed part in the drawing, from the top left corner.</summary>
    public Vector2 TrimOffset { get; init; }

    /// <summary>Number of pixels of the atlas page in one pixel of the drawing.</summary>
    public float BakeScale { get; init; } = 1;

    /// <summary>Size of the trimmed part, in pixels of the drawing.</summary>
    public Vector2 TrimmedSize => new Vector2(Region.Width, Region.Height) / BakeScale;

    /// <summary>Rectangle of the trimmed part relative to the pivot, with y upwards, in pixels of the drawing.</summary>
    public RectF Trimmed
    {
        get
        {
            var size = TrimmedSize;
            var min = new Vector2(TrimOffset.X - Pivot.X, Pivot.Y - TrimOffset.Y - size.Y);
            return new RectF(min, min + size);
        }
    }

    /// <summary>Image of the trimmed part alone, which can be repeated as a pattern. Null while its page is being loaded.</summary>
    internal SKImage? TileImage => field ??= Page?.Cut(Region);

    /// <summary>
    /// Returns a copy of the sprite on a small page of its own, with a margin of one pixel. If the copy is drawn at a smaller size, no
    /// mipmaps of the whole page are necessary. Null while the page is being loaded.
    /// </summary>
    internal Sprite? OnOwnPage()
    {
        if (Page?.CutWithMargin(Region) is not var (image, region)) return null;
        // Extracts the image again if it was released meanwhile, together with its page.
        SKImage? Load() => image.Handle != 0 ? image : Page.CutWithMargin(Region) is var (fresh, at) && at == region ? image = fresh : null;
        return new Sprite
        {
            Name = Name, Size = Size, Pivot = Pivot, PixelsPerUnit = PixelsPerUnit, Border = Border, TrimOffset = TrimOffset,
            BakeScale = BakeScale * region.Width / Region.Width, Region = region, Page = new AtlasPage(Name, Load) { StaysInMemory = true },
        };
    }

    /// <summary>Converts a point of the drawing to a position relative to the pivot, in units of the world.</summary>
    public Vector2 ToLocal(Vector2 point) => new Vector2(point.X - Pivot.X, Pivot.Y - point.Y) / PixelsPerUnit;

    /// <summary>Whether the drawing is opaque at a point relative to the pivot, with y upwards, in pixels of the drawing.</summary>
    public bool IsOpaqueAt(Vector2 point)
    {
        if (!Trimmed.Contains(point) || Page == null) return false;
        var at = new Vector2(point.X - Trimmed.Min.X, Trimmed.Max.Y - point.Y) * BakeScale + new Vector2(Region.Left, Region.Top);
        return Page.IsOpaqueAt(at);
    }

    public override string ToString() => Name;
}
