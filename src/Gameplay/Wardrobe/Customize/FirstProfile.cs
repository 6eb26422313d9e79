/*
 * Puts together four titled boxes for skin, eyes, hair and hair colour around a meadow with the
 * mirror and the name sheet. Compose creates the shared parts first, because the same objects are
 * placed in the view and also handed to the components that work with them.
 */
namespace Fernhallow;

/// <summary>Builds the view in which a new player creates a figure.</summary>
internal static class FirstProfile
{
    internal static SceneObject Compose()
    {
        var (skins, eyes) = (ProfilePanels.Skins(), ProfilePanels.Eyes());
        var pencil = Ui.Image("icon-edit", RectLayout.At(1, 0.5f, 48, 48, -20, 2));
        var name = ChoiceTiles.Sheet(RectLayout.At(0.5f, 0, 376, 78, 0, 18),
                Ui.Text("", RectLayout.Fill(60, 2, 72, 6), 34, FontWeight.ExtraBold), pencil)
            .Named("Name").With(new Button { PressDepth = 4 });
        // The profile takes the name sheet, so the sheet has to exist first. Its click handler can
        // only be attached afterwards, when there is a profile to call.
        var profile = ProfilePanels.Profile(name, skins, eyes);
        name.Button().Clicked += profile.OnNameEdit;
        // These grids are placed in the boxes below and also given to CustomizeHairTab as its
        // containers. Both uses must get the same object.
        var (styles, colors) = (Grid(new Vector2(ChoiceTiles.Size), 2), Grid(new Vector2(110), 3));
        var ready = Ui.TextButton(Ui.Key("Wardrobe_ItsMe"), null, RectLayout.At(0.5f, 0, 396, 108, 0, -52))
            .With(new AvatarReadyFirstCustomizationButton());
        var meadow = Ui.Container("Meadow", RectLayout.Center(540, 660, 0, 6),
            Ui.Image("wardrobe-meadow", RectLayout.Fill()),
            WardrobePreviews.Mirror(-193, out _),
            name);
        return Ui.Panel(RectLayout.Center(1485, 816),
            Box("Wardrobe_Skin", 0, 1, Grid(new Vector2(86, 86), 4).Holding(skins)),
            Box("Wardrobe_Eyes", 0, 0, Grid(new Vector2(116, 104), 3).Holding(eyes)),
            Box("Wardrobe_Hair", 1, 1, styles),
            Box("Wardrobe_HairColour", 1, 0, colors),
            meadow, ready, Ui.Ribbon(Ui.Key("Wardrobe_Who")))
            .Named("First profile")
            .With(profile, new CustomizeHairTab { _HairColorContainer = colors, _HairStyleContainer = styles });
    }

    /// <summary>
    /// The offsets change sign with the edge: x 0 gives 38 and x 1 gives -38, while y 0 gives 90
    /// and y 1 gives -66.
    /// </summary>
    private static SceneObject Box(string title, float x, float y, SceneObject content) => Ui.Inset(
        RectLayout.At(x, y, 420, 315, x == 0 ? 38 : -38, y == 0 ? 90 : -66),
        Ui.Text(Ui.Key(title), RectLayout.Row(1, 40, -16, 20, 20), 27, FontWeight.ExtraBold), content);

    private static SceneObject Grid(Vector2 cell, int columns) => Ui.Container("Grid", RectLayout.Fill(18, 60, 18, 16))
        .With(new GridLayout
        { CellSize = cell, Columns = columns, Spacing = new Vector2(14, 12), Align = RectLayout.Middle, ShrinksToFit = true });
}
