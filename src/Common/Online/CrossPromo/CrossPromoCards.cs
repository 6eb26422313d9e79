/*
 * Compose looks up the measures for a size, builds the masked picture in a frame, and lets
 * WithWords add the text panel if the size has room for one. The result is a hidden card without
 * content. CrossPromoItem.SetData later fills in the picture, the texts and the colour, so one
 * card can show different games in turn. Describe supplies the text and colour for that step.
 */
namespace Fernhallow;

/// <summary>
/// Builds the cards that advertise other games. A card has a picture, and beside or below it the game's name, a line of text and a button.
/// </summary>
internal static class CrossPromoCards
{
    /// <summary>
    /// Background for a game that has no row in the table; its line of text is then empty.
    /// </summary>
    private static readonly Color _unknown = Color.Hex("#8A5A3C");

    /// <summary>
    /// Returns the text and the background colour for a game. They come from a table of this game, because the service sends only the name.
    /// </summary>
    internal static (string Line, Color Color) Describe(string id) =>
        TableFile.Read("other-games").FirstOrDefault(r => r.Text("id") == id) is { } row
            ? (Localization.Get(row.Text("line")), row.Hex("color")) : ("", _unknown);

    internal static CrossPromoItem Compose(CrossPromoMedia.ImageSize size)
    {
        // The second value is the share of the frame's width and height that the picture covers.
        // The third multiplies the text and button sizes, and 0 means a card without words.
        var (rect, pictured, scale) = size switch
        {
            CrossPromoMedia.ImageSize.LargeBanner or CrossPromoMedia.ImageSize.Banner =>
                (RectLayout.At(0.5f, 1, 640, 200, 0, -30), new Vector2(0.32f, 1), 0.72f),
            CrossPromoMedia.ImageSize.Icon => (RectLayout.At(1, 0.5f, 128, 128, -40, 0), Vector2.One, 0),
            CrossPromoMedia.ImageSize.InlineRectangle => (RectLayout.Center(600, 500), new Vector2(1, 0.56f), 0.85f),
            CrossPromoMedia.ImageSize.Rectangle => (RectLayout.Center(800, 800), new Vector2(1, 0.64f), 1.1f),
            CrossPromoMedia.ImageSize.InterstitialPortrait => (RectLayout.Center(768, 1024), new Vector2(1, 0.7f), 1.15f),
            _ => (RectLayout.Center(1366, 860), new Vector2(0.6f, 1), 1.4f),
        };
        var picture = new RenderTextureImage { TakesTouches = false };
        // The picture keeps to the top left. For Rectangle, 0.64 gives a window from (0, 0.36) to
        // (1, 1), and the words get the lowest 0.36 of the height.
        var window = Part("Window", new Vector2(0, 1 - pictured.Y), new Vector2(pictured.X, 1))
            .Holding(new SceneObject("Picture") { Rect = RectLayout.Fill(), Components = { picture } }).With(new Mask());
        var framed = new SceneObject("Frame")
        {
            Rect = RectLayout.Fill(12, 12, 12, 12),
            Components = { new Mask { Radius = 14 }, new Image { Tint = Color.Clear } },
            Children = { window },
        };
        // Without words the labels and the background stay null, and SetData skips them.
        var item = scale > 0 ? WithWords(framed, picture, pictured, scale) : new CrossPromoItem { promoImage = picture };
        var tap = new Button { HoverScale = 1, PressDepth = 0 }; // otherwise the picture would grow beyond its frame
        tap.Clicked += item.GoToGame;
        return Ui.Inset(rect, framed.With(tap), Ui.CloseButton(item.HideItem)).Named(size.ToString()).With(item).Hidden()
            .Get<CrossPromoItem>()!;
    }

    private static CrossPromoItem WithWords(SceneObject framed, RenderTextureImage picture, Vector2 pictured, float scale)
    {
        // A picture of full height leaves room only at its side, as on the banners. Otherwise the
        // words go below it.
        var isBeside = pictured.Y == 1;
        var paint = new Image { TakesTouches = false };
        var name = Ui.Heading("", RectLayout.Row(0.5f, 44 * scale), 36 * scale);
        // The column beside a picture is narrow, so the line gets 84 units of height for text of
        // size 24, enough to wrap. Below a picture it gets 34, enough for one row.
        var line = Ui.Text("", RectLayout.Row(0.5f, (isBeside ? 84 : 34) * scale), 24 * scale);
        line.Label().Tint = Color.White;
        var item = new CrossPromoItem { promoImage = picture, Name = name.Label(), Line = line.Label(), Background = paint };
        var look = Ui.TextButton(Ui.Key("Games_Look"), item.GoToGame, RectLayout.Center(270 * scale, 84 * scale));
        var words = Ui.Column(RectLayout.Fill(24, 8, 24, 8), 8 * scale, name, line, look);
        words.Get<ColumnLayout>()!.Align = RectLayout.Middle;
        // The panel takes what the picture leaves: from (0.32, 0) to (1, 1) on a banner, or from
        // (0, 0) to (1, 0.36) on a Rectangle.
        framed.Children.Add(Part("Words", isBeside ? new Vector2(pictured.X, 0) : Vector2.Zero,
            isBeside ? Vector2.One : new Vector2(1, 1 - pictured.Y)).With(paint).Holding(words));
        return item;
    }

    /// <summary>
    /// The corners are fractions of the parent's size with no offset, so the picture and the words
    /// meet without a gap at any card size.
    /// </summary>
    private static SceneObject Part(string name, Vector2 from, Vector2 to) =>
        new(name) { Rect = new RectLayout(from, to, RectLayout.Middle, Vector2.Zero, Vector2.Zero) };
}
