using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A drawn picture: where it lies on its atlas page, and how big and where its author meant it.</summary>
public sealed class Sprite
{
    public required string Name { get; init; }

    /// <summary>Size of the whole drawing in its own pixels.</summary>
    public Vector2 Size { get; init; }

    /// <summary>The point that stands on the object's position, in the drawing's pixels from its top left.</summary>
    public Vector2 Pivot { get; init; }

    /// <summary>Pixels of the drawing for one unit of the world.</summary>
    public float PixelsPerUnit { get; init; } = 192;

    /// <summary>Borders that a stretched picture keeps: left, top, right, bottom, in the drawing's pixels.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Points that glow at night: x and y in the drawing's pixels, and a radius.</summary>
    public IReadOnlyList<Vector3> Lights { get; init; } = [];

    /// <summary>Named points, such as a figure's joints, in the drawing's pixels.</summary>
    public IReadOnlyDictionary<string, Vector2> Joints { get; init; } = new Dictionary<string, Vector2>();

    /// <summary>The colours its author meant for tintable groups, by tone.</summary>
    public IReadOnlyDictionary<string, Color> DefaultColors { get; init; } = new Dictionary<string, Color>();

    /// <summary>The place of a group in its drawing, from the back; 0 for a whole drawing.</summary>
    public int GroupIndex { get; init; }

    /// <summary>The page that holds the pixels; null for an empty drawing.</summary>
    public AtlasPage? Page { get; init; }

    /// <summary>The trimmed drawing on its page, in the page's pixels.</summary>
    public SKRect Region { get; init; }

    /// <summary>Where the trimmed part begins in the drawing, from its top left.</summary>
    public Vector2 TrimOffset { get; init; }

    /// <summary>Page pixels for one pixel of the drawing.</summary>
    public float BakeScale { get; init; } = 1;

    /// <summary>Size of the trimmed part, in the drawing's pixels.</summary>
    public Vector2 TrimmedSize => new Vector2(Region.Width, Region.Height) / BakeScale;

    /// <summary>The trimmed part around the pivot, y upwards, in the drawing's pixels.</summary>
    public RectF Trimmed
    {
        get
        {
            var size = TrimmedSize;
            var min = new Vector2(TrimOffset.X - Pivot.X, Pivot.Y - TrimOffset.Y - size.Y);
            return new RectF(min, min + size);
        }
    }

    /// <summary>The trimmed part without the rest of its page, to be laid like tiles. Null while the page is on its way.</summary>
    internal SKImage? TileImage => field ??= Page?.Cut(Region);

    /// <summary>The same on a small page of its own, with a pixel of room: whoever needs it smaller makes no smaller size of the whole
    /// page. Null while the page is on its way.</summary>
    internal Sprite? OnOwnPage()
    {
        if (Page?.CutWithMargin(Region) is not var (image, region)) return null;
        // Its page may have been released meanwhile, and the image with it.
        SKImage? Load() => image.Handle != 0 ? image : Page.CutWithMargin(Region) is var (fresh, at) && at == region ? image = fresh : null;
        return new Sprite
        {
            Name = Name, Size = Size, Pivot = Pivot, PixelsPerUnit = PixelsPerUnit, Border = Border, TrimOffset = TrimOffset,
            BakeScale = BakeScale * region.Width / Region.Width, Region = region, Page = new AtlasPage(Name, Load) { StaysInMemory = true },
        };
    }

    /// <summary>Where a point of the drawing lies, seen from its pivot, in units of the world.</summary>
    public Vector2 ToLocal(Vector2 point) => new Vector2(point.X - Pivot.X, Pivot.Y - point.Y) / PixelsPerUnit;

    /// <summary>Whether something is drawn at a point around the pivot, y upwards, in the drawing's pixels.</summary>
    public bool IsOpaqueAt(Vector2 point)
    {
        if (!Trimmed.Contains(point) || Page == null) return false;
        var at = new Vector2(point.X - Trimmed.Min.X, Trimmed.Max.Y - point.Y) * BakeScale + new Vector2(Region.Left, Region.Top);
        return Page.IsOpaqueAt(at);
    }

    public override string ToString() => Name;
}
