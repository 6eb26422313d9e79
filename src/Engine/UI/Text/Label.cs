namespace Fernhallow.Engine;

/// <summary>
/// Shows a text. The tags &lt;b&gt;, &lt;i&gt;, &lt;color=#RRGGBB&gt;, &lt;size=N&gt; and &lt;link=name&gt; change its format. The layout
/// is kept until a property changes on which it depends.
/// </summary>
public sealed class Label : Graphic, IClicked
{
    private const float Tolerance = 0.5f;

    private Color? _tint;
    private TextLayout? _layout;
    private Vector2 _room; // size of the rectangle for which the layout was created
    private (float Width, Vector2 Size)? _preferredSize;

    public string Text
    {
        get;
        set
        {
            if (field == value) return;
            field = value ?? "";
            InvalidateLayout();
        }
    } = "";

    /// <summary>Font size in units of the canvas.</summary>
    public float Size
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    } = 26;

    public FontWeight Weight
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    } = FontWeight.SemiBold;

    public TextAlign Align
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    } = TextAlign.Center;

    public TextStyle Style { get; set; } = TextStyle.Plain;

    /// <summary>Colour of the letters. By default, this is the colour of the <see cref="Style"/>.</summary>
    public override Color Tint { get => _tint ?? Style.Color; set => _tint = value; }

    /// <summary>Whether the font size is reduced until the text fits into the rectangle, but not below <see cref="MinSize"/>.</summary>
    public bool BestFit
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    }

    public float MinSize { get; set; } = 18;

    /// <summary>Whether long lines are wrapped at the width of the rectangle.</summary>
    public bool Wrap
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    } = true;

    /// <summary>Number of lines after which the text ends with an ellipsis. 0 for no limit.</summary>
    public int MaxLines
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    }

    /// <summary>Whether left and right are swapped, for languages that are written from right to left.</summary>
    public bool Mirrored
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    }

    /// <summary>
    /// Number of characters that are shown, for example while a figure is speaking. The layout is always that of the whole text.
    /// </summary>
    public int VisibleCharacters { get; set; } = int.MaxValue;

    /// <summary>Number of characters without the tags.</summary>
    public int CharacterCount => Layout.Length;

    /// <summary>Size that the whole text needs without wrapped lines.</summary>
    public override Vector2 PreferredSize => SizeWithin(float.PositiveInfinity);

    /// <summary>Font size that is really used, after <see cref="BestFit"/> has reduced it.</summary>
    public float ShownSize => Layout.Shape.Size;

    /// <summary>
    /// Whether a part of the text is missing or lies outside of the rectangle. The tests of the windows check this for all labels.
    /// </summary>
    public bool IsCutOff
    {
        get
        {
            var (layout, room) = (Layout, Owner.Transform.Size);
            var (top, bottom) = layout.Body;
            return layout.Truncated || layout.Size.X > room.X + Tolerance || bottom - top > room.Y + Tolerance;
        }
    }

    /// <summary>Rectangle around the visible letters, in local coordinates.</summary>
    public RectF TextBounds
    {
        get
        {
            var (layout, bounds) = (Layout, Owner.Transform.Bounds);
            var (left, zero) = (bounds.Min.X + layout.Left, TopOf(layout, bounds));
            return new RectF(new Vector2(left, zero - layout.Body.Bottom), new Vector2(left + layout.Size.X, zero - layout.Body.Top));
        }
    }

    /// <summary>Raised when a link is clicked, with the name of the link.</summary>
    public event Action<string>? LinkClicked;

    internal bool IsLayoutPending { get; set; }

    /// <summary>Whether tags are shown as they are written. For texts that a player has typed.</summary>
    internal bool IsPlain { get; set; }

    internal bool NeedsLayout => _layout == null || _room != Owner.Transform.Size;

    internal TextLayout Layout
    {
        get
        {
            var room = Owner.Transform.Size;
            if (_layout != null && _room == room) return _layout;
            _room = room;
            return _layout = Fit(room);
        }
    }

    /// <summary>Returns the name of the link at a point of the screen, or null.</summary>
    public string? LinkAt(Vector2 screen) => Layout.LinkAt(ToText(Owner.Transform.FromScreen(screen)));

    /// <summary>Returns the size of the whole text if the width is limited.</summary>
    public override Vector2 SizeWithin(float width)
    {
        if (_preferredSize is { } known && known.Width == width) return known.Size;
        var wraps = Wrap && float.IsFinite(width);
        var layout = TextLayout.Of(Shape(Size) with { Width = wraps ? width : 0, Wrap = wraps, Align = TextAlign.TopLeft });
        // The size is rounded up, because a rectangle with exactly this size must not wrap the line again.
        _preferredSize = (width, new Vector2(MathF.Ceiling(layout.Size.X + Tolerance), MathF.Ceiling(layout.Size.Y)));
        return _preferredSize.Value.Size;
    }

    bool IClicked.WantsClicks => LinkClicked != null;

    void IClicked.OnClicked(Pointer pointer)
    {
        // If the finger was pressed on one link and released on another one, neither of them is meant.
        if (LinkAt(pointer.Position) is { } link && link == LinkAt(pointer.PressPosition)) LinkClicked.Raise(link);
    }

    /// <summary>
    /// Whether a touch hits the label. Only the links accept touches, unless <see cref="Graphic.TakesTouches"/> is set for the whole text.
    /// The empty space next to the text never accepts any.
    /// </summary>
    protected internal override bool HitTest(Vector2 local)
    {
        if (!base.HitTest(local)) return false;
        var at = ToText(local);
        return (TakesTouches && at.X >= Layout.Left && at.X <= Layout.Left + Layout.Size.X)
            || (LinkClicked != null && Layout.LinkAt(at) != null);
    }

    protected internal override bool WantsTouches => TakesTouches || LinkClicked != null;

    protected override void OnCreated() => LabelLayoutQueue.Enqueue(this);

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color parentTint)
    {
        if (Text.Length == 0) return;
        var layout = Layout;
        var bounds = Owner.Transform.Bounds;
        var top = TopOf(layout, bounds);
        layout.Draw(painter.OpenCanvas(localToPixels, new Vector2(bounds.Min.X, top)), Style, Tint * parentTint, painter.Opacity,
            VisibleCharacters);
        painter.CloseCanvas();
    }

    /// <summary>Converts local coordinates to those of the text layout.</summary>
    internal Vector2 ToText(Vector2 local)
    {
        var bounds = Owner.Transform.Bounds;
        return new Vector2(local.X - bounds.Min.X, TopOf(Layout, bounds) - local.Y);
    }

    private static float TopOf(TextLayout layout, RectF bounds) => layout.Shape.Align switch
    {
        TextAlign.Left or TextAlign.Center or TextAlign.Right => bounds.Center.Y + (layout.Body.Top + layout.Body.Bottom) / 2,
        TextAlign.BottomLeft or TextAlign.Bottom or TextAlign.BottomRight => bounds.Min.Y + layout.Size.Y,
        _ => bounds.Max.Y,
    };

    private TextShape Shape(float size) => new(Text, size, Weight, Align, _room.X, Wrap, MaxLines, Mirrored, IsPlain);

    private TextLayout Fit(Vector2 available)
    {
        var layout = TextLayout.Of(Shape(Size));
        if (!BestFit || Fits(layout, available)) return layout;
        var (small, large) = (MinSize, Size);
        var best = TextLayout.Of(Shape(small));
        while (large - small > 1)
        {
            var middle = MathF.Round((small + large) / 2);
            var tried = TextLayout.Of(Shape(middle));
            if (Fits(tried, available))
            {
                small = middle;
                best = tried;
            }
            else
            {
                large = middle;
            }
            if (middle == small && large - small <= 1) break;
        }
        return best;
    }

    private static bool Fits(TextLayout layout, Vector2 available) =>
        layout.Size.X <= available.X + Tolerance && layout.Size.Y <= available.Y + Tolerance && !layout.Truncated && !layout.BreaksWord;

    private void InvalidateLayout()
    {
        _layout = null;
        _preferredSize = null;
        if (!HasOwner) return;
        LabelLayoutQueue.Enqueue(this);
        Layouts.MarkDirty(Owner);
    }
}
