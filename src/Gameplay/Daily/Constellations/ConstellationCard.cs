/*
 * Lays out the card of a star sign from a few sizes, so that the small card and the large result
 * card share one arrangement. Both public ways of building it call Card, which places the art on
 * the left and derives the position of everything else from the art, title, text and icon sizes.
 * Images and texts start empty; Card hands them to a ConstellationObjectUI, which fills them once
 * it gets a sign.
 */
namespace Fernhallow;

/// <summary>Builds the card of a star sign: its stars in a frame, and texts beside them.</summary>
internal static class ConstellationCard
{
    public const string PathInResources = "Daily/ConstellationCard";

    /// <summary>Creates a small card for the list of all twelve signs.</summary>
    internal static SceneObject Compose()
    {
        var card = Card("Sign", RectLayout.Center(712, 308), art: 236, title: 34, text: 21, small: 34, faces: 0.8f)
            .With(new Image { Sprite = Sprites.Get("ui-row") }, new Button());
        card.Button().Clicked += () => card.Part("Sky").Shake(7, 0.9f); // the card looks like a button, but a tap only shakes it
        return card;
    }

    /// <summary>Creates the large card for the result of the quiz.</summary>
    internal static SceneObject ComposeResult() => Card("Result", RectLayout.Fill(44, 64, 44, 44), 500, 58, 31, 50, 1.25f);

    private static SceneObject Card(string name, RectLayout rect, float art, float title, float text, float small, float faces)
    {
        const float edge = 28;
        // Texts begin to the right of the art, which has an edge on both sides. The small card
        // gets 236 + 2 * 28 = 292 for left and 34 * 1.5 = 51 for line.
        var (left, line) = (art + 2 * edge, title * 1.5f);
        var glow = Ui.Image("stars-glow", RectLayout.Fill(-20, -20, -20, -20)).Named("Glow");
        // The stars are inset by 7 % of the art on each side, about 16.5 for an art size of 236.
        var stars = Ui.Image(default(Sprite), RectLayout.Fill(art * 0.07f, art * 0.07f, art * 0.07f, art * 0.07f)).Named("Stars");
        // The frame takes no touches, so a tap on it reaches the button of the small card. Compose
        // finds it by the name "Sky" to shake it.
        var frame = Ui.Container("Sky", new RectLayout(new Vector2(0, 0.5f), new Vector2(0, 0.5f), new Vector2(0, 0.5f),
            new Vector2(edge, 0), new Vector2(art)), glow, stars)
            .With(new Image { Sprite = Sprites.Get("stars-frame"), TakesTouches = false });
        var mark = Ui.Image(default(Sprite), RectLayout.At(0, 1, title * 1.3f, title * 1.3f, left, -edge + 2)).Named("Mark");
        var heading = Ui.Text("", Line(left + title * 1.5f, edge, line), title, FontWeight.ExtraBold, TextAlign.Left).Named("Name");
        // Distance from the card's upper edge to the row of icons; on the small card 28 + 51 + 6.8
        // = 85.8.
        var top = edge + line + small * 0.2f;
        var element = Ui.Image(default(Sprite), RectLayout.At(0, 1, small, small, left, -top));
        var elementName = Ui.Text("", RectLayout.At(0, 1, small * 4, small, left + small * 1.2f, -top), small * 0.62f,
            align: TextAlign.Left);
        // The element needs 1.2 icon sizes for its icon and gap and 4 for its text, so the
        // material starts after 5.2. On the small card that is 292 + 176.8 = 468.8.
        var middle = left + small * 5.2f;
        var material = Ui.Image(default(Sprite), RectLayout.At(0, 1, small, small, middle, -top));
        var materialName = Ui.Text("", RectLayout.At(0, 1, small * 4, small, middle + small * 1.2f, -top), small * 0.62f,
            align: TextAlign.Left);
        // Moves below the row of icons, on the small card from 85.8 to 128.3.
        top += small * 1.25f;
        var about = Ui.Text("", Line(left, top, text * 4.2f), text, FontWeight.SemiBold, TextAlign.Left).Named("About");
        about.Label().Wrap = true;
        var neighbours = new SceneObject("Neighbours")
        {
            Rect = RectLayout.At(0, 0, 400, 74, left, edge - 10),
            Components = { new RowLayout { Spacing = 10, Align = new Vector2(0, 0.5f) } },
        };
        // Scales the row as a whole, so the neighbours' icons keep one layout for both cards. At
        // 0.8 an icon of 180 by 74 appears as 144 by 59.2.
        neighbours.Transform.Scale = new Vector2(faces);
        return Ui.Container(name, rect, frame, mark, heading, element, elementName, material, materialName, about, neighbours)
            .With(new ConstellationObjectUI
            {
                constellationTitle = heading.Label(),
                natureDescription = about.Label(),
                constellationArt = stars.Get<Image>()!,
                constellationEmoji = mark.Get<Image>()!,
                constellationColor = glow.Get<Image>()!,
                iconConstellation = element.Get<Image>()!,
                MaterialImage = material.Get<Image>()!,
                materialText = materialName.Label(),
                elementText = elementName.Label(),
                CharacterIconContainer = neighbours,
            });
    }

    /// <summary>Returns the layout of a line of text that uses the remaining width of the card.</summary>
    private static RectLayout Line(float left, float top, float height) =>
        new(new Vector2(0, 1), Vector2.One, new Vector2(0, 1), new Vector2(left, -top), new Vector2(-left - 26, height));
}
