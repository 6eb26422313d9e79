/*
 * Composes both kinds of tab for the row of figures from one shared layout. Avatar and Neighbour
 * call Compose, which returns the tab together with the parts that they still have to hand to
 * their component. The plain board goes into objectsToActivate and the chosen board into
 * objectsToDeactivate, so that Tab.UpdateState swaps them on selection.
 */
namespace Fernhallow;

/// <summary>Builds the tabs that select a figure: a head above a board with the name.</summary>
internal static class TargetTabs
{
    private static readonly Vector2 _size = new(126, 196);

    internal static SceneObject Avatar()
    {
        var (tab, icon, _, name, plain, chosen) = Compose("Avatar");
        // The tab of the player's figure has no fixed icon. It shows the current preview of the head, which the player has designed.
        icon.Rect = RectLayout.At(0.5f, 0, 170, 150, 0, 70);
        icon.Remove(icon.Get<Image>()!);
        // The mask limits the mirrored figure to the 170 × 150 area of the icon, so that only the
        // part around the head shows.
        icon.With(new Mask()).Holding(WardrobePreviews.Mirror(-106, out _, 0.385f));
        return tab.With(new AvatarTabSelect
        {
            type = Tab.TabType.Avatar,
            button = tab.Button(),
            _NameText = name,
            objectsToActivate = [plain],
            objectsToDeactivate = [chosen],
        });
    }

    internal static SceneObject Neighbour()
    {
        var (tab, icon, outline, name, plain, chosen) = Compose("Neighbour");
        return tab.With(new CharacterTabSelect
        {
            type = Tab.TabType.Characters,
            button = tab.Button(),
            _NameText = name,
            _IconImage = icon.Get<Image>()!,
            _Outline = outline.Get<Image>()!,
            objectsToActivate = [plain],
            objectsToDeactivate = [chosen],
        });
    }

    private static (SceneObject Tab, SceneObject Icon, SceneObject Outline, Label Name, SceneObject Plain, SceneObject Chosen) Compose(
        string name)
    {
        var (icon, outline) = (Head(), Head());
        var plain = Board("wardrobe-board");
        // Starts hidden to match the initial state of a Tab, which is Deselected.
        var chosen = Board("wardrobe-board-chosen").Hidden();
        var words = Ui.Text("", RectLayout.At(0.5f, 0, 100, 40, 0, 18), 21, FontWeight.ExtraBold);
        words.Label().Tint = Ui.InkOnWood;
        words.Label().MinSize = 11; // small enough for the longest names, which have 14 letters
        // The pivot at the lower edge makes a selected tab grow upwards only: at the default scale
        // of 1.08, its height goes from 196 to about 212. The clear Image takes the touches for
        // the whole area, because the heads have TakesTouches switched off.
        var tab = Ui.Container(name, RectLayout.Center(_size.X, _size.Y) with { Pivot = new Vector2(0.5f, 0) },
                outline.Sized(1.08f).Hidden(), icon, Ui.Image("wardrobe-crate", RectLayout.At(0.5f, 0, 124, 56, 0, 40)),
                plain, chosen, words)
            .With(new Image { Tint = Color.Clear }, new Button { PressDepth = 4, HoverScale = 1.03f });
        return (tab, icon, outline, words.Label(), plain, chosen);
    }

    private static SceneObject Head() => new("Head")
    {
        Rect = RectLayout.At(0.5f, 0, 140, 112, 0, 80),
        Components = { new Image { KeepAspect = true, TakesTouches = false } },
    };

    private static SceneObject Board(string picture) => Ui.StretchedImage(picture, RectLayout.At(0.5f, 0, 126, 68));
}
