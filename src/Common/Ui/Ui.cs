namespace Fernhallow;

/// <summary>
/// The pieces of which all windows are composed. Each call makes one scene object, ready to stand among the children of another;
/// <see cref="UiExtensions"/> reach its label or add components to it. Lengths are pixels of a 1920 × 1080 screen.
/// </summary>
public static partial class Ui
{
    /// <summary>Wide windows keep the whole height and narrow ones the whole width: what reaches from edge to edge has no less room
    /// there.</summary>
    private static readonly CanvasScalerConfig _scaler = new(new(1.3f, 0), new(2, 1));

    public static Color Ink { get; } = Color.Hex("#5A3428");

    /// <summary>Lies between an open window and what is behind it.</summary>
    public static Color BackdropColor { get; } = Color.Hex("#2A2438").Fade(0.55f);

    /// <summary>Lies on what can't be used.</summary>
    public static Color DisabledTint { get; } = new(0.85f, 0.82f, 0.8f, 0.55f);

    /// <summary>White letters with a dark outline, for headings and over the world.</summary>
    public static TextStyle OutlinedStyle { get; } = new() { Color = Color.White, OutlineWidth = 0.2f, OutlineDrop = 0.05f };

    /// <summary>Flat grey letters for plates that can't be used, or paid.</summary>
    public static TextStyle DisabledStyle { get; } = new() { Color = Color.Hex("#7A6E60") };

    /// <summary>The key of a text that follows the language.</summary>
    public static UiText Key(string key) => new(key, IsKey: true);

    /// <summary>A canvas over the world.</summary>
    public static SceneObject Canvas(string name, int order, params IEnumerable<SceneObject> children) =>
        new SceneObject(name) { Components = { new Canvas { Order = order }, new CanvasScalerController { landscapeConfig = _scaler } } }
            .Holding(children);

    /// <summary>An empty rectangle that holds others.</summary>
    public static SceneObject Container(string name, RectLayout rect, params IEnumerable<SceneObject> children) =>
        new SceneObject(name) { Rect = rect }.Holding(children);

    /// <summary>Things side by side, in the middle of the rectangle. They become smaller when there are too many for it.</summary>
    public static SceneObject Row(RectLayout rect, float spacing, params IEnumerable<SceneObject> children) =>
        Container("Row", rect, children).With(new RowLayout { Spacing = spacing, Align = RectLayout.Middle, ShrinksToFit = true });

    /// <summary>Things one below the other, from the top of the rectangle.</summary>
    public static SceneObject Column(RectLayout rect, float spacing, params IEnumerable<SceneObject> children) =>
        Container("Column", rect, children).With(new ColumnLayout { Spacing = spacing, Align = new Vector2(0.5f, 1) });

    /// <summary>Dark words on paper. They shrink before they are cut off.</summary>
    public static SceneObject Text(
        UiText words, RectLayout rect, float size = 26, FontWeight weight = FontWeight.Bold, TextAlign align = TextAlign.Center) =>
        Label("Text", words, rect, new Label
        {
            Size = size,
            Weight = weight,
            Align = align,
            BestFit = true,
            MinSize = MathF.Min(size, 16),
        });

    /// <summary>White letters with an outline.</summary>
    public static SceneObject Heading(UiText words, RectLayout rect, float size = 42, TextAlign align = TextAlign.Center) =>
        Label("Heading", words, rect, new Label
        {
            Size = size,
            Weight = FontWeight.ExtraBold,
            Align = align,
            Style = OutlinedStyle,
            BestFit = true,
            MinSize = MathF.Min(size, 18),
        });

    /// <summary>A picture that keeps its proportions and lets touches through.</summary>
    public static SceneObject Image(Sprite? picture, RectLayout rect) =>
        new("Picture") { Rect = rect, Components = { new Image { Sprite = picture, KeepAspect = true, TakesTouches = false } } };

    /// <inheritdoc cref="Image(Engine.Sprite, RectLayout)"/>
    public static SceneObject Image(string name, RectLayout rect) => Image(Sprites.Get(name), rect);

    /// <summary>A picture that is stretched to its rectangle, between its borders if it has any, and lets touches through.</summary>
    public static SceneObject StretchedImage(string picture, RectLayout rect) =>
        new("Layer") { Rect = rect, Components = { new Image { Sprite = Sprites.Get(picture), TakesTouches = false } } };

    /// <summary>A few words that answer a tap in a window. Hidden until there are any.</summary>
    public static SceneObject StatusPlate(RectLayout rect) =>
        Container("Answer", rect, StretchedImage("ui-answer", RectLayout.Fill()), Text("", RectLayout.Fill(20, 6, 20, 20), 23)).Hidden();

    /// <summary>Paper in a wooden frame.</summary>
    public static SceneObject Panel(RectLayout rect, params IEnumerable<SceneObject> children) =>
        Framed("Panel", "ui-panel", rect, children);

    /// <summary>The darker part of a panel, on which lists and cards lie.</summary>
    public static SceneObject Inset(RectLayout rect, params IEnumerable<SceneObject> children) =>
        Framed("Inset", "ui-panel-inset", rect, children);

    /// <summary>
    /// A whole window: dusk over the screen, a panel in the middle with a ribbon for the title, and a button that closes it.
    /// The children lie on the panel; keep 44 free at its sides and 60 at its top.
    /// </summary>
    /// <param name="close">Null for a window that can't be closed.</param>
    public static SceneObject Window(UiText title, float width, float height, Action? close, params IEnumerable<SceneObject> children)
    {
        var panel = Panel(Middle(new Vector2(width, height)), children);
        if (title.Text.Length > 0) panel.Children.Add(Ribbon(title));
        if (close != null) panel.Children.Add(CloseButton(close));
        return new SceneObject("Window")
        {
            Rect = RectLayout.Fill(),
            Components = { new Group() },
            Children = { Backdrop(), panel },
        };
    }

    /// <summary>Where a window has its panel: a little low, as the ribbon stands out above.</summary>
    internal static RectLayout Middle(Vector2 size) => RectLayout.Center(size.X, size.Y, 0, -22);

    /// <summary>A small window that tells or asks something, with its buttons side by side below the text.</summary>
    public static SceneObject Question(UiText title, UiText text, Action? close, params IEnumerable<SceneObject> buttons) =>
        Window(title, 840, 480, close,
            Text(text, RectLayout.Fill(90, 110, 90, 170), 28),
            Row(RectLayout.Row(0, 100, 54, 60, 60), 30, buttons));

    /// <summary>The same below a picture.</summary>
    public static SceneObject Question(
        SceneObject picture, UiText title, UiText text, Action? close, params IEnumerable<SceneObject> buttons) =>
        Window(title, 840, 690, close,
            View(RectLayout.At(0.5f, 1, 752, 290, 0, -52), picture),
            Text(text, RectLayout.Fill(80, 352, 80, 156), 28),
            Row(RectLayout.Row(0, 100, 48, 60, 60), 30, buttons));

    /// <summary>Pictures that are cut to rounded corners.</summary>
    public static SceneObject View(RectLayout rect, params IEnumerable<SceneObject> pictures) =>
        Container("View", rect, pictures).With(new Mask { Radius = 22 });

    /// <summary>A sunny clearing that fills what it is put in, with somebody or something on it.</summary>
    public static SceneObject Meadow(params IEnumerable<SceneObject> children) => new SceneObject("Meadow")
    {
        Rect = RectLayout.Fill(),
        Components = { new Image { Sprite = Sprites.Get("wardrobe-meadow"), FillsAndCrops = true, TakesTouches = false } },
    }.Holding(children);

    /// <summary>Dusk over everything behind it; it keeps touches away from there.</summary>
    public static SceneObject Backdrop() => new("Shade")
    {
        Rect = RectLayout.Fill(-200, -200, -200, -200),
        Components = { new Image { Tint = BackdropColor } },
    };

    /// <summary>The red ribbon on a panel's upper edge.</summary>
    public static SceneObject Ribbon(UiText title)
    {
        const float scale = 1.3f; // the drawing is smaller than a window's title wants it
        var heading = Heading(title, ResizeToTitle.Place, 42 / scale).Named("Title");
        var upperEdge = new Vector2(0.5f, 1);
        var ribbon = new SceneObject("Ribbon")
        {
            Rect = new RectLayout(upperEdge, upperEdge, RectLayout.Middle, new Vector2(0, -18), new Vector2(320, 104)),
            Components = { new Image { Sprite = Sprites.Get("ui-title") }, new ResizeToTitle { Title = heading.Label() } },
            Children = { heading },
        };
        ribbon.Transform.Scale = new Vector2(scale);
        return ribbon;
    }

    /// <summary>
    /// A card for one thing: its picture, its name, and what hangs over its lower edge, such as a price button. 208 × 272.
    /// </summary>
    public static SceneObject Card(UiRarity rarity, Sprite? picture, UiText name, SceneObject? below = null)
    {
        var words = Text(name, RectLayout.Center(178, 36, 0, -79), 23);
        words.Name = "Name";
        var drawing = "ui-card-" + rarity.ToString().ToLowerInvariant();
        var card = new SceneObject("Card")
        {
            Rect = RectLayout.Center(208, 272),
            Components = { new Image { Sprite = Sprites.Get(rarity == UiRarity.Common ? drawing : drawing + "/card") } },
            Children = { Image(picture, RectLayout.Center(160, 150, 0, 32)), words },
        };
        card.Children[0].Get<Image>()!.Trimmed = true;
        var overTheEdge = RectLayout.Center(208, 272, 0, 9);
        if (rarity != UiRarity.Common) card.Children.Add(Image(drawing + "/stars", overTheEdge).Named("Stars"));
        if (below == null) return card;
        var foot = new Vector2(0.5f, 0);
        below.Rect = below.Rect with { AnchorMin = foot, AnchorMax = foot, Pivot = RectLayout.Middle, Offset = new Vector2(0, -7) };
        card.Children.Add(below);
        return card;
    }

    /// <summary>How much there is of something, with its icon over the left end. Its label is "Amount".</summary>
    /// <param name="more">What the little plus does; null for none.</param>
    public static SceneObject Counter(string icon, UiText amount, RectLayout rect, Action? more = null)
    {
        var words = Text(amount, RectLayout.Fill(left: 50, top: 2, right: more == null ? 16 : 30, bottom: 8), 26, FontWeight.ExtraBold);
        words.Name = "Amount";
        var kind = Image(icon, RectLayout.At(0, 0.5f, 72, 72, -22, 2));
        kind.Get<Image>()!.TakesTouches = true; // half of it lies beside the frame
        var counter = new SceneObject("Counter")
        {
            Rect = rect,
            Components = { new Image { Sprite = Sprites.Get("ui-counter") } },
            Children = { words, kind },
        };
        if (more == null) return counter;
        var whole = new Button();
        whole.Clicked += more;
        counter.Components.Add(whole);
        counter.Children.Add(IconButton("icon-plus", more, RectLayout.At(1, 0.5f, 48, 50, 22, 1)));
        return counter;
    }

    /// <summary>The red dot with a number on the corner of something. Its label is below it.</summary>
    public static SceneObject Badge(UiText number)
    {
        var words = Heading(number, RectLayout.Fill(bottom: 1), 20);
        words.Get<Label>()!.Style = OutlinedStyle with { OutlineWidth = 0 };
        return new SceneObject("Badge")
        {
            Rect = RectLayout.At(1, 1, 40, 40, -2, 2),
            Components = { new Image { Sprite = Sprites.Get("ui-badge"), IsRound = true } }, // half of it hangs out of its button
            Children = { words },
        };
    }

    private static SceneObject Framed(string name, string picture, RectLayout rect, IEnumerable<SceneObject> children) =>
        new SceneObject(name) { Rect = rect, Components = { new Image { Sprite = Sprites.Get(picture) } } }.Holding(children);

    private static SceneObject Label(string name, UiText words, RectLayout rect, Label label)
    {
        var made = new SceneObject(name) { Rect = rect, Components = { label } };
        if (words.IsKey) made.Components.Add(new LocalizeZeltTextUI { key = words.Text });
        else label.Text = words.Text;
        return made;
    }
}
