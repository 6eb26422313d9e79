/*
 * Registers a popup under a fixed name, then listens for the end of video ads and looks the popup
 * up by that same name to push it onto the navigation stack.
 */
namespace Fernhallow;

/// <summary>Tells the player that no ad is available. Without this popup, the button for the ad would seem to do nothing.</summary>
internal sealed class NoAdPopup : Component
{
    private const string Name = "NoFilmPopup";

    public required AdsManager Ads { get; init; }

    internal static void Register() => Popups.Add(Name, Compose);

    protected override void OnStarted() => Listen(Ads, v => v.onVideoAdHasEnded += Show, v => v.onVideoAdHasEnded -= Show);

    private static void Show(AdResult end)
    {
        // A player who merely cancels an ad leaves no error, so nothing appears; either an error
        // or the NotReady name is enough to continue.
        if (end.RequestedName != ToolAdsManager.NotReady && end.Error == null) return;
        // Without popups or a registered one, the result is silently ignored.
        if (Zelt.PopUp is not { } popups || popups.GetPopup<AlertPopup>(Name) is not { } popup) return;
        popup.SetOnAccept(popups.PopNavigationItem);
        popups.PushNavigationItem(popup);
    }

    private static SceneObject Compose()
    {
        var ok = Popups.Button(Ui.Key("GenericOk"), ButtonStyle.Primary);
        return Popups.Popup(new AlertPopup { _acceptButton = ok.Button() }, Ui.Window(Ui.Key("NoFilm_Title"), 900, 720,
            static () => Zelt.PopUp?.PopNavigationItem(),
            CinemaScenery.Small(asleep: true, y: 98),
            Ui.Text(Ui.Key("NoFilm_Text"), RectLayout.Fill(80, 450, 80, 150), 28),
            Ui.Row(RectLayout.Row(0, 100, 46, 60, 60), 30, ok)));
    }
}
