/*
 * Composes the tabs for the player's profile, the hair and a neighbour, and attaches or returns
 * the component that drives each. The controls are built first, because the tab components require
 * their labels, images and containers; the pencil buttons are connected afterwards, as their
 * handlers are methods of those components. Small helpers create the recurring lines, titles and
 * cards. They also give names such as "Words" and "Thing" to the objects that are looked up again
 * when a tab is wired.
 */
namespace Fernhallow;

/// <summary>Builds the tabs of the wardrobe that show the profile of the player's figure or of a neighbour.</summary>
internal static class ProfilePanels
{
    internal static SceneObject Avatar()
    {
        var name = NameLine(RectLayout.Row(1, 84, -30, 32, 32), out var edit);
        // Both are finished arrays, not lazy queries, because they are used twice: the tab
        // registers their buttons and the lines below display them. A lazy query would create a
        // second set, and the visible buttons would not be the registered ones.
        var (skins, eyes) = (Skins(), Eyes());
        var tab = Profile(name, skins, eyes);
        edit.Clicked += tab.OnNameEdit;
        return Ui.Container("Profile", RectLayout.Fill(), name,
            Title("Wardrobe_Skin", -142), Line(-186, 22, skins),
            Title("Wardrobe_Eyes", -334), Line(-386, 20, eyes)).With(tab);
    }

    internal static SceneObject Hair()
    {
        // The colours have no scrolling list; the grid shrinks instead when they need more room
        // than the row has.
        var colors = Ui.Container("Colours", RectLayout.Row(1, 106, -54, 10, 10)).With(new GridLayout
        { CellSize = new Vector2(78, 78), Spacing = new Vector2(7, 8), Padding = new Margins(20, 12, 10, 10), ShrinksToFit = true });
        var (cell, gap, around) = (new Vector2(ChoiceTiles.Size), new Vector2(18, 18), new Margins(18, 12, 18, 20));
        // Creates a place for each style in the catalogue, owned or not. The grid uses the same
        // cell, gap and padding as the list below, so that the places line up with the buttons
        // that the tab adds later.
        var places = ChoiceTiles.Hangers(LookCatalogue.All<AvatarHairStyleData>().Count,
            new GridLayout { CellSize = cell, Spacing = gap, Padding = around }, "wardrobe-hair-place");
        var styles = Ui.List(RectLayout.Fill(14, 196, 14, 10), cell, gap, around, places);
        // The style buttons go into the "Content" part of the list and not into the list itself.
        return Ui.Container("Hair", RectLayout.Fill(), Title("Wardrobe_Colour", -18), colors, Title("Wardrobe_Style", -160), styles)
            .With(new CustomizeHairTab { _HairColorContainer = colors, _HairStyleContainer = styles.Part("Content") });
    }

    internal static SceneObject Neighbour(out CustomizeInfoTab info)
    {
        // The name comes with its pencil button, which gets its handler further below, once the
        // tab exists.
        var name = NameLine(RectLayout.At(0, 1, 530, 84, 32, -30), out var edit);
        // The two facts stand side by side: each is 264 wide, so the first ends at 36 + 264 = 300
        // and leaves 30 before the second at 330.
        var (birthday, nature) = (Fact("Wardrobe_Birthday", 36, -136), Fact("Wardrobe_Nature", 330, -136));
        var about = Words(RectLayout.At(0, 1, 500, 96, 40, -232), 25, FontWeight.SemiBold, TextAlign.TopLeft);
        // The cards are 78 high and their positions differ by 106 - 22 = 84, which leaves a gap of
        // 6.
        var (likes, fears) = (Card("Wardrobe_Likes", 106), Card("Wardrobe_Fears", 22));
        var art = new SceneObject("Art")
        {
            Rect = RectLayout.Center(178, 178),
            Components = { new Image { KeepAspect = true, TakesTouches = false } },
        };
        var sign = Words(RectLayout.At(1, 1, 280, 40, -34, -424), 30, FontWeight.ExtraBold, TextAlign.Center);
        info = new CustomizeInfoTab
        {
            _NameText = name.Label(),
            _NatureLocalizedText = Text(nature),
            _BirthdayLocalizedText = Text(birthday),
            _DescriptionLocalizedText = Text(about),
            _ConstelationLocalizedText = Text(sign),
            _ConstallationArt = art.Get<Image>()!,
            _LikesImage = likes.Part("Thing").Get<Image>()!,
            _HatesImage = fears.Part("Thing").Get<Image>()!,
            LikesText = Text(likes),
            HatesText = Text(fears),
        };
        edit.Clicked += info.OnChangeNameButton;
        // The art stands between the night sky and the frame in the order of children. It is 178
        // wide in a container of 264, which leaves (264 - 178) / 2 = 43 on each side.
        return Ui.Container("About", RectLayout.Fill(), name, birthday, nature, about, likes, fears,
            Ui.Container("Sign", RectLayout.At(1, 1, 264, 264, -42, -104),
                Ui.Image("wardrobe-night", RectLayout.Fill()), art, Ui.Image("wardrobe-frame", RectLayout.Fill())),
            Ui.Text(Ui.Key("Wardrobe_BornUnder"), RectLayout.At(1, 1, 280, 34, -34, -384), 22, FontWeight.SemiBold), sign);
    }

    /// <summary>
    /// Each object passed in must carry its button component itself, since the result of Get is
    /// taken as not null. The tab keeps the buttons in the order of the objects.
    /// </summary>
    internal static CustomizeProfileTab Profile(SceneObject name, IEnumerable<SceneObject> skins, IEnumerable<SceneObject> eyes) => new()
    {
        _NameText = name.Label(),
        _SkinColorButtons = [.. skins.Select(static s => s.Get<AvatarSkinToneButton>()!)],
        _EyesShapeButton = [.. eyes.Select(static e => e.Get<AvatarEyesShapeButton>()!)],
    };

    internal static SceneObject[] Skins() => [.. LookCatalogue.All<AvatarSkinColorData>().Select(ChoiceTiles.Skin)];

    internal static SceneObject[] Eyes() => [.. ChoiceTiles.AllEyes().Select(ChoiceTiles.Eyes)];

    /// <summary>Creates a line with a name and a button that changes it.</summary>
    private static SceneObject NameLine(RectLayout rect, out Button edit)
    {
        // No handler is given here, because the tab that handles the click needs the finished name
        // line first. The button is handed out instead, and the caller connects it.
        var pencil = Ui.RoundButton("icon-edit", "", null, RectLayout.At(1, 0.5f, 0, 0, 6, -2), 0.72f);
        edit = pencil.Button();
        return Ui.Container("Name", rect,
            ChoiceTiles.Sheet(RectLayout.Fill(right: 118),
                Ui.Text("", RectLayout.Fill(36, 4, 20, 6), 38, FontWeight.ExtraBold, TextAlign.Left)), pencil);
    }

    /// <summary>
    /// The row shrinks its children when they do not fit, so a larger catalogue needs no new
    /// layout.
    /// </summary>
    private static SceneObject Line(float y, float spacing, IEnumerable<SceneObject> children) =>
        Ui.Container("Line", RectLayout.Row(1, 110, y, 38, 20), children)
            .With(new RowLayout { Spacing = spacing, Align = new Vector2(0, 0.5f), ShrinksToFit = true });

    private static SceneObject Title(string key, float y) =>
        Ui.Text(Ui.Key(key), RectLayout.Row(1, 36, y, 36, 36), 26, FontWeight.ExtraBold, TextAlign.Left);

    /// <summary>Creates a small heading with a text below, which depends on the neighbour.</summary>
    private static SceneObject Fact(string key, float x, float y) => Ui.Container("Fact", RectLayout.At(0, 1, 264, 78, x, y),
        Ui.Text(Ui.Key(key), RectLayout.Row(1, 32, 0, 4), 22, FontWeight.SemiBold, TextAlign.Left),
        Words(RectLayout.Row(0, 42, 0, 4), 29, FontWeight.ExtraBold, TextAlign.Left));

    /// <summary>
    /// The picture has no sprite until the tab sets one, and its name "Thing" is what Neighbour
    /// looks it up by. It ends at 14 + 66 = 80, so the texts, which start at 98, stay clear of it.
    /// </summary>
    private static SceneObject Card(string key, float y) => ChoiceTiles.Sheet(RectLayout.At(0, 0, 514, 78, 34, y),
        Ui.Image((Sprite?)null, RectLayout.At(0, 0.5f, 66, 66, 14, 0)).Named("Thing"),
        Ui.Text(Ui.Key(key), RectLayout.Row(1, 30, -8, 98, 30), 20, FontWeight.SemiBold, TextAlign.Left),
        Words(RectLayout.Row(0, 38, 8, 98, 30), 27, FontWeight.ExtraBold, TextAlign.Left));

    /// <summary>
    /// The text is empty until a key is shown through the attached component. Text finds the object
    /// by the name "Words", so the two must change together.
    /// </summary>
    private static SceneObject Words(RectLayout rect, float size, FontWeight weight, TextAlign align) =>
        Ui.Text("", rect, size, weight, align).Named("Words").With(new LocalizeZeltTextUI());

    /// <summary>
    /// Accepts a container with a child "Words", such as a fact or a card, or the text object
    /// itself, such as the description, which has no such child.
    /// </summary>
    private static LocalizedTextBase Text(SceneObject fact) => (fact.Child("Words") ?? fact).Get<LocalizeZeltTextUI>()!;
}
