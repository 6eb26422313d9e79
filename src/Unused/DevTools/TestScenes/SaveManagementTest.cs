/*
 * Connects four buttons and a text field to the save manager. Load and Save use the same key, so a
 * text saved here can be loaded again, and Load passes "no data" as the fallback.
 */
namespace Fernhallow;

/// <summary>Test page that writes a text into the file of <see cref="DovrinFramework.SaveManager"/>, and reads it again.</summary>
public sealed class SaveManagementTest : Component
{
    private const string SaveKey = "SaveKey";

    public required InputField valueField { get; init; }

    private static DovrinFramework.SaveManager Save => DovrinFramework.SaveManager.Instance;

    internal static SceneObject Compose()
    {
        var field = DevUi.Field("A text", "", null, RectLayout.Row(1, 42));
        // Created before the buttons, because their actions reach the field through it when
        // clicked.
        var test = new SaveManagementTest { valueField = field.Get<InputField>()! };
        return Ui.Container(nameof(SaveManagementTest), RectLayout.Fill(), field, DevUi.OperationButtons(RectLayout.Fill(top: 60),
            ("Load", () => test.valueField.Value = Save.Load(SaveKey, "no data")),
            ("Save", () => Save.Save(SaveKey, test.valueField.Value)),
            ("Sync", static () => Save.Sync()), ("Clear", static () => Save.Clear()))).With(test);
    }
}
