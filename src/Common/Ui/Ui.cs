namespace Fernhallow;

/// <summary>
/// Builds the parts of all windows. Each method returns one scene object, which can be used as the child of another one.
/// <see cref="UiExtensions"/> has methods to change it further. Lengths are pixels of a 1920 × 1080 screen.
/// </summary>
public static partial class Ui
{
    /// <summary>
    /// Wide windows show the whole height of a canvas, and narrow windows the whole width. So an element that reaches from edge to edge
    /// always has enough space.
    /// </summary>
    private static readonly CanvasScalerConfig _scaler = new(new(1.3f, 0), new(2, 1));

    public static Color Ink { get; } = Color.Hex("#5A3428");

    /// <summary>Colour of texts on wood, for example on a closed tab. <see cref="Ink"/> would be too light there.</summary>
    public static Color InkOnWood { get; } = Color.Hex("#40200E");

    /// <summary>Colour of the layer between an open window and the game behind it.</summary>
    public static Color BackdropColor { get; } = Color.Hex("#2A2438").Fade(0.55f);

    /// <summary>Tint of controls that can't be used.</summary>
    public static Color DisabledTint { get; } = new(0.85f, 0.82f, 0.8f, 0.55f);

    /// <summary>White letters with a dark outline, for headings and for texts above the world.</summary>
    public static TextStyle OutlinedStyle { get; } = new() { Color = Color.White, OutlineWidth = 0.2f, OutlineDrop = 0.05f };

    /// <summary>Flat grey letters, for buttons that can't be used or paid for.</summary>
    public static TextStyle DisabledStyle { get; } = new() { Color = Color.Hex("#625A4F") };

    /// <summary>Returns the text of a key. It changes with the language.</summary>
    public static UiText Key(string key) => new(key, IsKey: true);

    /// <summary>Builds a canvas above the world.</summary>
    public static SceneObject Canvas(string name, int order, params IEnumerable<SceneObject> children) =>
        new SceneObject(name) { Components = { new Canvas { Order = order }, new CanvasScalerController { landscapeConfig = _scaler } } }
            .Holding(children);

    /// <summary>Builds an empty rectangle that contains other objects.</summary>
    public static SceneObject Container(string name, RectLayout rect, params IEnumerable<SceneObject> children) =>
        new SceneObject(name) { Rect = rect }.Holding(children);

    /// <summary>Places objects side by side, in the middle of a rectangle. They are scaled down if there isn't enough space.</summary>
    public static SceneObject Row(RectLayout rect, float spacing, params IEnumerable<SceneObject> children) =>
        Container("Row", rect, children).With(new RowLayout { Spacing = spacing, Align = RectLayout.Middle, ShrinksToFit = true });

    /// <summary>Places objects below each other, from the top of a rectangle.</summary>
    public static SceneObject Column(RectLayout rect, float spacing, params IEnumerable<SceneObject> children) =>
        Container("Column", rect, children).With(new ColumnLayout { Spacing = spacing, Align = new Vector2(0.5f, 1) });

    /// <summary>Builds a dark text for a light panel. If it doesn't fit, its letters become smaller before it is cut off.</summary>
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

    /// <summary>Builds a text with white, outlined letters.</summary>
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

    /// <summary>Builds an image that keeps its proportions. Taps go through it.</summary>
    public static SceneObject Image(Sprite? picture, RectLayout rect) =>
        new("Picture") { Rect = rect, Components = { new Image { Sprite = picture, KeepAspect = true, TakesTouches = false } } };

    /// <inheritdoc cref="Image(Engine.Sprite, RectLayout)"/>
    public static SceneObject Image(string name, RectLayout rect) => Image(Sprites.Get(name), rect);

    /// <summary>
    /// Builds an image that is stretched to its rectangle. If the sprite has borders, only the part between them is stretched. Taps go
    /// through the image.
    /// </summary>
    public static SceneObject StretchedImage(string picture, RectLayout rect) =>
        new("Layer") { Rect = rect, Components = { new Image { Sprite = Sprites.Get(picture), TakesTouches = false } } };

    /// <summary>
    /// Builds a plate for a short message in a window, such as the answer to a tap. It is hidden until there is a message.
    /// </summary>
    public static SceneObject StatusPlate(RectLayout rect) =>
        Container("Answer", rect, StretchedImage("ui-answer", RectLayout.Fill()), Text("", RectLayout.Fill(20, 6, 20, 20), 23)).Hidden();

    /// <summary>Builds a light panel that looks like paper in a wooden frame.</summary>
    public static SceneObject Panel(RectLayout rect, params IEnumerable<SceneObject> children) =>
        Framed("Panel", "ui-panel", rect, children);

    /// <summary>Builds the darker part of a panel, for lists and cards.</summary>
    public static SceneObject Inset(RectLayout rect, params IEnumerable<SceneObject> children) =>
        Framed("Inset", "ui-panel-inset", rect, children);

    /// <summary>
    /// Builds a window: a dark layer over the screen, a panel with a ribbon for the title, and a close button. The children are placed on
    /// the panel. They should leave 44 pixels free at its sides, and 60 at its top.
    /// </summary>
    /// <param name="close">Called when the player presses the close button. Null for a window without this button.</param>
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

    /// <summary>
    /// Returns the position of a window's panel. It is a little below the centre, because the ribbon stands out above the panel.
    /// </summary>
    internal static RectLayout Middle(Vector2 size) => RectLayout.Center(size.X, size.Y, 0, -22);

    /// <summary>Builds a small window with a message or a question. Its buttons are placed side by side below the text.</summary>
    public static SceneObject Question(UiText title, UiText text, Action? close, params IEnumerable<SceneObject> buttons) =>
        Window(title, 840, 480, close,
            Text(text, RectLayout.Fill(90, 110, 90, 170), 28),
            Row(RectLayout.Row(0, 100, 54, 60, 60), 30, buttons));

    /// <summary>Builds a small window with a picture above the message or question.</summary>
    public static SceneObject Question(
        SceneObject picture, UiText title, UiText text, Action? close, params IEnumerable<SceneObject> buttons) =>
        Window(title, 840, 690, close,
            View(RectLayout.At(0.5f, 1, 752, 290, 0, -52), picture),
            Text(text, RectLayout.Fill(80, 352, 80, 156), 28),
            Row(RectLayout.Row(0, 100, 48, 60, 60), 30, buttons));

    /// <summary>Builds a picture with rounded corners.</summary>
    public static SceneObject View(RectLayout rect, params IEnumerable<SceneObject> pictures) =>
        Container("View", rect, pictures).With(new Mask { Radius = 22 });

    /// <summary>Builds a picture of a sunny meadow, with other objects on it. It fills its parent.</summary>
    public static SceneObject Meadow(params IEnumerable<SceneObject> children) => new SceneObject("Meadow")
    {
        Rect = RectLayout.Fill(),
        Components = { new Image { Sprite = Sprites.Get("wardrobe-meadow"), FillsAndCrops = true, TakesTouches = false } },
    }.Holding(children);

    /// <summary>Builds a dark layer over everything behind it. Taps can't go through it.</summary>
    public static SceneObject Backdrop() => new("Shade")
    {
        Rect = RectLayout.Fill(-200, -200, -200, -200),
        Components = { new Image { Tint = BackdropColor } },
    };

    /// <summary>Builds the red ribbon with the title, on the upper edge of a panel.</summary>
    public static SceneObject Ribbon(UiText title)
    {
        const float scale = 1.3f; // enlarges the drawing of the ribbon, which is too small for a window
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

    /// <summary>Builds a card for an item, with its picture and its name. The card is 208 pixels wide and 272 high.</summary>
    /// <param name="below">An object on the lower edge of the card, such as a price button.</param>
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

    /// <summary>Builds a counter with an icon over its left end. The label's object is called "Amount".</summary>
    /// <param name="more">Called when the player presses the plus button. Null for a counter without this button.</param>
    public static SceneObject Counter(string icon, UiText amount, RectLayout rect, Action? more = null)
    {
        var words = Text(amount, RectLayout.Fill(left: 50, top: 2, right: more == null ? 16 : 30, bottom: 8), 26, FontWeight.ExtraBold);
        words.Name = "Amount";
        var kind = Image(icon, RectLayout.At(0, 0.5f, 72, 72, -22, 2));
        kind.Get<Image>()!.TakesTouches = true; // taps on the icon count, too, because half of it is outside the counter's frame
        var counter = new SceneObject("Counter")
        {
            Rect = rect,
            Components = { new Image { Sprite = Sprites.Get("ui-counter") } },
            Children = { words, kind },
        };
        if (more == null) return counter;
        var counterButton = new Button();
        counterButton.Clicked += more;
        counter.Components.Add(counterButton);
        counter.Children.Add(IconButton("icon-plus", more, RectLayout.At(1, 0.5f, 48, 50, 22, 1)));
        return counter;
    }

    /// <summary>Builds a red dot with a number, for the corner of another object. The label is on a child of the dot.</summary>
    public static SceneObject Badge(UiText number)
    {
        var words = Heading(number, RectLayout.Fill(bottom: 1), 20);
        words.Get<Label>()!.Style = OutlinedStyle with { OutlineWidth = 0 };
        return new SceneObject("Badge")
        {
            Rect = RectLayout.At(1, 1, 40, 40, -2, 2),
            // half of the dot is outside its button, so only its circle takes taps
            Components = { new Image { Sprite = Sprites.Get("ui-badge"), IsRound = true } },
            Children = { words },
        };
    }

    private static SceneObject Framed(string name, string picture, RectLayout rect, IEnumerable<SceneObject> children) =>
        new SceneObject(name) { Rect = rect, Components = { new Image { Sprite = Sprites.Get(picture) } } }.Holding(children);

    private static SceneObject Label(string name, UiText words, RectLayout rect, Label label)
    {
        var created = new SceneObject(name) { Rect = rect, Components = { label } };
        if (words.IsKey) created.Components.Add(new LocalizeZeltTextUI { key = words.Text });
        else label.Text = words.Text;
        return created;
    }
}
