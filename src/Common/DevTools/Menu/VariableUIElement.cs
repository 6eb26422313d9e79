using TypeData = Fernhallow.PersistentTypeData.TypeData;

namespace Fernhallow;

/// <summary>Row of a saved variable, with its value, its default and an editor for its type.</summary>
public sealed class VariableUIElement : ExpandableRow
{
    private readonly Action _changed;

    private VariableUIElement(Action changed) => _changed = changed;

    public required VariableBase Variable { get; init; }
    public required Toggle selected { get; init; }

    /// <summary>Editor for the value. Only one of the three editors is set, depending on the variable's type.</summary>
    public Toggle? BoolValue { get; init; }

    /// <inheritdoc cref="BoolValue"/>
    public DateEditor? Date { get; init; }

    /// <inheritdoc cref="BoolValue"/>
    public InputField? NoBoolValue { get; init; }

    /// <summary>Content of the editor, in the format of the save.</summary>
    public string newValue => Date?.Text ?? NoBoolValue?.Value ?? SavedText.Write(BoolValue!.Value);

    /// <param name="collectionName">Whether the shown name includes the collection.</param>
    /// <param name="changed">Called when an unsaved change is added or removed.</param>
    internal static SceneObject Compose(VariableBase variable, bool collectionName, Action changed)
    {
        VariableUIElement row = null!; // set below, before any editor can call it
        var pending = PendingVariables.ValueOf(variable);
        var editor = Editor(variable.IdType, text => row.markAsChanged(text));
        var mark = DevUi.Checkbox("changed", pending != null, on => row.onSelectedToSave(on), RectLayout.At(1, 1, 130, 30, -14, -16));
        row = new VariableUIElement(changed)
        {
            Variable = variable, selected = mark.Get<Toggle>()!, PanelHeight = 100,
            BoolValue = editor.Get<Toggle>(), Date = editor.Get<DateEditor>(), NoBoolValue = editor.Get<InputField>(),
            Panel = CreatePanel(editor,
                DevUi.Button("Copy", () => App.Clipboard = row.newValue, At(520, 0, 100)),
                DevUi.Button("Paste", () => row.Paste(), At(628, 0, 100)),
                DevUi.Text("default: " + variable.DefaultValue, At(14, 1, 498), 18, DevUi.DisabledTint),
                DevUi.Button("Copy default", () => App.Clipboard = variable.DefaultValue, At(520, 1, 208))),
        };
        row.AssignValue(pending ?? variable.Value);
        var name = collectionName ? variable.FullPath : variable.NameVariable;
        var title = variable.IdType == TypeData.DateTime ? name : $"{name} ({variable.Value})";
        return row.Compose(ShortText(title, RectLayout.Row(1, 30, -6, 14, 160), 21, DevUi.Ink),
            ShortText(variable.Description, RectLayout.Row(1, 24, -34, 14, 160), 17, DevUi.DisabledTint), mark);

        static RectLayout At(float x, int line, float width) => RectLayout.At(0, 1, width, 40, x, -line * 48);
    }

    /// <summary>Shows a value in the editor. If the value doesn't fit the variable's type, returns false and changes nothing.</summary>
    public bool AssignValue(string value)
    {
        var isOn = false;
        if (Date?.Show(value) == false || (BoolValue != null && !bool.TryParse(value, out isOn))) return false;
        BoolValue?.SetQuietly(isOn);
        NoBoolValue?.SetQuietly(value);
        return true;
    }

    public void markAsChanged(string text)
    {
        PendingVariables.Set(Variable, text);
        selected.SetQuietly(true);
        _changed();
    }

    public void onSelectedToSave(bool isOn)
    {
        if (isOn)
        {
            selected.SetQuietly(PendingVariables.ValueOf(Variable) != null); // stays unchecked if there is no change to save
            return;
        }
        PendingVariables.Set(Variable, null);
        AssignValue(Variable.Value);
        _changed();
    }

    private static SceneObject Editor(TypeData varType, Action<string> changed)
    {
        var rectLayout = RectLayout.At(0, 1, 498, 40, 14, 0);
        return varType switch
        {
            TypeData.Bool => DevUi.Checkbox("", false, on => changed(SavedText.Write(on)), rectLayout),
            TypeData.DateTime => DateEditor.Compose(rectLayout, changed),
            TypeData.Int => DevUi.Field("Int", "", changed, rectLayout, TextInputKind.Whole),
            TypeData.Float or TypeData.Double => DevUi.Field(varType.ToString(), "", changed, rectLayout, TextInputKind.Decimal),
            _ => DevUi.Field(varType.ToString(), "", changed, rectLayout),
        };
    }

    /// <summary>Creates a text of at most 60 characters, because records are saved as very long texts.</summary>
    private static SceneObject ShortText(string text, RectLayout rect, float size, Color color)
    {
        const int most = 60;
        return DevUi.Text(text.Length > most ? text[..most] + "..." : text, rect, size, color, FontWeight.Bold);
    }

    private void Paste()
    {
        if (AssignValue(App.Clipboard)) markAsChanged(newValue);
    }
}
