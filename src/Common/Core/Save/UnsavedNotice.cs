/*
 * Compose builds the plate hidden on its own canvas, and OnFrame compares it with the flags in
 * Preferences to show or hide it and to choose its text.
 */
namespace Fernhallow;

/// <summary>Shows a message while the game can't write the save to the disk. Taps go through the message.</summary>
public sealed class UnsavedNotice : Component
{
    private const int Order = 960;

    private bool _showsFolder;

    public required SceneObject Plate { get; init; }

    internal static SceneObject Compose()
    {
        var plate = Ui.StretchedImage("ui-counter", RectLayout.At(0.5f, 1, 690, 92, 0, -2)).Holding(
            Ui.Image("icon-figure-owl", RectLayout.At(0, 0.5f, 96, 76, 18, 2)),
            Ui.Text(Ui.Key("Unsaved_Text"), RectLayout.Fill(126, 4, 30, 14), 24, align: TextAlign.Left)).Hidden();
        return Ui.Canvas("Unsaved", Order, plate).With(new Group { BlocksTouches = false }, new UnsavedNotice { Plate = plate });
    }

    protected override void OnFrame()
    {
        if (Plate.Active != Preferences.IsWriteFailing) Plate.Active = Preferences.IsWriteFailing;
        // Compose starts with Unsaved_Text, which matches _showsFolder being false. The text is
        // replaced only while the plate is visible and the flag differs from IsAccessDenied.
        if (!Plate.Active || _showsFolder == Preferences.IsAccessDenied) return;
        _showsFolder = !_showsFolder;
        Plate.GetBelow<LocalizeZeltTextUI>().Single().Show(_showsFolder ? "Unsaved_Folder" : "Unsaved_Text");
    }
}
