/*
 * Builds the credits window: a single long text in a scrolling list, moved by a SmoothAutoScroll.
 */
namespace Fernhallow.Presentation;

/// <summary>Who made the game, gliding by.</summary>
internal static class CreditsWindow
{
    internal static SceneObject Compose()
    {
        var words = Ui.Text(Ui.Key("Credits_Text"), RectLayout.Row(1, 760), 28);
        var list = Ui.List(RectLayout.Fill(60, 76, 60, 50), default, default, new Margins(20, 90, 20, 320), words);
        var scroll = list.Get<ScrollView>()!;
        var glide = new SmoothAutoScroll { scrollRect = scroll };
        // The scroller has to be a component of the list to run; it and CreditsUI get the same
        // ScrollView, so both act on one list.
        list.Components.Add(glide);
        var window = new CreditsUI { scrollRect = scroll, smoothAutoScroll = glide };
        return Ui.Hold(window, WindowIDs.CREDITS_WINDOW_ID, Ui.Window(Ui.Key("Settings_Credits"), 820, 700, Ui.GoBack, list), order: 130);
    }
}
