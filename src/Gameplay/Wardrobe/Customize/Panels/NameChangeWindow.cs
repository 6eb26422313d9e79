/*
 * Composes the window for a new name from a portrait, a text field with a pencil icon and a button
 * that confirms. The portrait and the field are built first because NameChangeUI requires their
 * components, and the button comes last because its handler is a method of that component.
 */
namespace Fernhallow;

/// <summary>Builds the window in which the player enters a new name.</summary>
internal static class NameChangeWindow
{
    /// <summary>
    /// Limit of the text field. It holds for the player's figure and for neighbours alike, since
    /// both are renamed in this window.
    /// </summary>
    private const int Longest = 14;

    internal static SceneObject Compose()
    {
        var portrait = DialogTemplates.Portrait(RectLayout.At(0.5f, 0, 316, 316, 0, 8), looksLeft: false, isWhole: true);
        // The handler is empty because NameChangeUI subscribes to the field's Submitted event
        // itself.
        var field = Ui.Field("", static _ => { }, RectLayout.At(1, 1, 470, 96, -60, -116), limit: Longest);
        field.Get<Image>()!.Sprite = Sprites.Get("item-paper");
        field.Part("View").Rect = RectLayout.Fill(22, 6, 62, 6); // the text must not overlap the pencil icon
        var (letters, without) = (field.Part("View/Label").Label(), field.Part("View/Placeholder").Label());
        (letters.Size, letters.Weight) = (without.Size, without.Weight) = (38, FontWeight.ExtraBold);
        var window = new NameChangeUI
        {
            HoldsUnsavedWork = true,
            _NameInputField = field.Part<InputField>(), NameWithout = without, Portrait = portrait.Get<DialogFigure>()!,
        };
        return Ui.WindowCanvas(window, WindowIDs.CHANGE_NAME_WINDOW_ID, Ui.Window(Ui.Key("Wardrobe_NewName"), 900, 430, Ui.GoBack,
            Ui.View(RectLayout.At(0, 0.5f, 290, 318, 44, -8), Ui.Meadow(portrait)),
            field,
            Ui.Image("icon-edit", RectLayout.At(1, 1, 70, 70, -50, -102)),
            Ui.TextButton(Ui.Key("Wardrobe_ThatsIt"), window.ConfirmNameChange, RectLayout.At(1, 0, 300, 96, -145, 62)).Named("Ready")),
            130);
    }
}
