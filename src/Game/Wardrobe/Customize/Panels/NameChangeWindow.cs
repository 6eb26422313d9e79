/*
 * Composes the window in which a new name is typed: a field with a pencil picture beside its text,
 * and a button that calls ConfirmNameChange.
 */
namespace Fernhallow.Wardrobe;

/// <summary>A line for a new name.</summary>
internal static class NameChangeWindow
{
    private const int Longest = 14;

    internal static SceneObject Compose()
    {
        // The field's own callback does nothing, as the name counts only once the button is
        // pressed.
        var field = Ui.Field("", static _ => { }, RectLayout.Row(1, 96, -110, 76, 76), limit: Longest);
        field.Get<Image>()!.Picture = Pictures.Get("item-paper");
        field.Part("View").Rect = RectLayout.Fill(22, 6, 62, 6); // the letters end before the pencil
        var letters = field.Part("View/Label").Label();
        (letters.Size, letters.Weight) = (38, FontWeight.ExtraBold);
        // Made after the field, which it holds, and before the window, whose button needs its
        // ConfirmNameChange.
        var window = new NameChangeUI { _NameInputField = field.Part<InputField>() };
        return Ui.Hold(window, WindowIDs.CHANGE_NAME_WINDOW_ID, Ui.Window(Ui.Key("Wardrobe_NewName"), 740, 410, Ui.GoBack, field,
            Ui.Picture("icon-edit", RectLayout.At(1, 1, 70, 70, -60, -96)),
            Ui.TextButton(Ui.Key("Wardrobe_ThatsIt"), window.ConfirmNameChange, RectLayout.At(0.5f, 0, 300, 96, 0, 44)).Named("Ready")),
            130);
    }
}
