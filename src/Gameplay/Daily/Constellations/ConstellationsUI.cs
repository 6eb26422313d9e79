/*
 * Displays the list of star signs, and above it either the player's own sign or a general text.
 * Compose builds the list inactive, with a ConstellationObjectSpawner that gets the list's content
 * as parent. The list is active only from the start of the opening animation to the end of the
 * closing one. ConstellationsQuizUI supplies the player's sign through PlayerSign.
 */
namespace Fernhallow;

/// <summary>Window with the twelve star signs of the night sky.</summary>
public sealed class ConstellationsUI : MenuWindow
{
    public required SceneObject _constellationsScrollView { get; init; }
    public required Label About { get; init; }

    /// <summary>
    /// Localisation key of the star sign that the player's last quiz has found. Empty before the first quiz. The value is saved.
    /// </summary>
    internal static string PlayerSign
    {
        private get => SaveManager.GetPersistentVariable("User", "StarSign", "")!;
        set => SaveManager.SetPersistentVariable("User", "StarSign", value);
    }

    internal static SceneObject Compose()
    {
        var list = Ui.List(
            RectLayout.Fill(44, 118, 44, 44), new Vector2(712, 308), new Vector2(20, 20), new Margins(18, 18, 18, 18)).Named("Signs");
        list.Components.Add(new ConstellationObjectSpawner { contentParent = list.Part("Content") });
        list.Active = false;
        var sky = Ui.Inset(RectLayout.Fill(38, 112, 38, 38));
        var about = Ui.Text("", RectLayout.At(0.5f, 1, 1480, 40, 0, -66), 27);
        return Ui.WindowCanvas(new ConstellationsUI { _constellationsScrollView = list, About = about.Label() },
            WindowIDs.CONSTELLATIONS_WINDOW_ID, Ui.Window(Ui.Key("Stars_Title"), 1580, 900, Ui.GoBack, about, sky, list));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        OnStartShowAnimation += ShowSigns;
        OnFinishHideAnimation += HideSigns;
        // Keeps the list inactive when the window is enabled, until ShowSigns runs.
        _constellationsScrollView.Active = false;
    }

    protected override void OnDisabled()
    {
        // Removes the handlers added in OnEnabled; otherwise they would run twice after the window
        // is enabled again.
        OnStartShowAnimation -= ShowSigns;
        OnFinishHideAnimation -= HideSigns;
        base.OnDisabled();
    }

    private void ShowSigns()
    {
        _constellationsScrollView.Active = true;
        // Read at each opening, so a sign found by a quiz in the meantime is shown.
        About.Text = PlayerSign.Length > 0 ? Localization.GetFormat("Stars_Yours", Localization.Get(PlayerSign))
            : Localization.Get("Stars_About");
        DayNightController.PlayRoomMusic("Music_Stars");
    }

    private void HideSigns()
    {
        _constellationsScrollView.Active = false;
        DayNightController.LeaveRoom();
    }
}
