/*
 * Builds the credits window from one long text in a scrolling list, with a picture of the makers
 * beside it. Compose hands the same ScrollView and SmoothAutoScroll to CreditsUI, which holds the
 * list in place while the window opens and then lets it glide.
 */
namespace Fernhallow;

/// <summary>Composes the window with the credits, which scroll by themselves.</summary>
internal static class CreditsWindow
{
    internal static SceneObject Compose()
    {
        var words = Ui.Text(Ui.Key("Credits_Text"), RectLayout.Row(1, 540), 28);
        var list = Ui.List(RectLayout.Fill(60, 352, 60, 44), default, default, new Margins(20, 24, 20, 38), words);
        var scroll = list.Get<ScrollView>()!;
        var glide = new SmoothAutoScroll { scrollRect = scroll };
        // The glide runs as a component of the list, and CreditsUI switches this same instance off
        // and on, so both must share it.
        list.Components.Add(glide);
        var window = new CreditsUI { scrollRect = scroll, smoothAutoScroll = glide };
        var composed = Ui.Window(Ui.Key("Settings_Credits"), 840, 800, Ui.GoBack, Makers(), list);
        return Ui.WindowCanvas(window, WindowIDs.CREDITS_WINDOW_ID, composed, order: 130);
    }

    /// <summary>Picture of the makers of the game: three neighbours with tools.</summary>
    private static SceneObject Makers()
    {
        (string Who, string Tool, float Size)[] makers =
            [("figure-mouse", "tool-brush", 74), ("figure-bear", "tool-hammer", 88), ("figure-raccoon", "tool-book", 64)];
        // (i - 1) * 224 centres the three figures at -224, 0 and 224; each tool sits 36 to the
        // left of its figure, at -260, -36 and 188.
        return Ui.View(RectLayout.At(0.5f, 1, 752, 290, 0, -52), Ui.Meadow(makers.SelectMany(static (m, i) => (SceneObject[])
        [
            Ui.Image(m.Who, RectLayout.At(0.5f, 0, 200, 250, (i - 1) * 224, 12)),
            Ui.Image(m.Tool, RectLayout.At(0.5f, 0, m.Size, m.Size, (i - 1) * 224 - 36, 62)),
        ])));
    }
}
