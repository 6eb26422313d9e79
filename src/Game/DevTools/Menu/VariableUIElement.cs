/*
 * Composes the row of one saved variable, whose edits are kept in PendingVariables and not written
 * to the variable here. An edit calls markAsChanged, which stores the text, ticks the "changed"
 * box and tells the owner through the callback. Unticking the box drops the pending text and shows
 * the variable's own value again. Editor picks a control by data type and returns it with one
 * function to show a text and one to read it, so the rest of the row can treat all types alike.
 */
namespace Fernhallow.DevTools;

/// <summary>A saved variable with its value, its default, and an editor that suits its kind.</summary>
public sealed class VariableUIElement : UnfoldingRow
{
    private readonly Action _changed;

    private VariableUIElement(Action changed) => _changed = changed;

    public required VariableBase Variable { get; init; }
    public required Toggle selected { get; init; }

    /// <summary>Shows a value in the editor, unless it is none for it.</summary>
    public required Func<string, bool> AssignValue { get; init; }

    /// <summary>What stands in the editor.</summary>
    public required Func<string> Edited { get; init; }

    internal static SceneObject Compose(VariableBase variable, bool withCollection, Action changed)
    {
        VariableUIElement row = null!; // the editors below call it once it is there
        // A pending text wins over the saved value, so a row that is built anew still shows the
        // unsaved edit.
        var pending = PendingVariables.Of(variable);
        var (editor, show, edited) = Editor(variable.idType, pending ?? variable.Value, text => row.markAsChanged(text));
        var mark = Dev.Check("changed", pending != null, on => row.onSelectedToSave(on), RectLayout.At(1, 1, 130, 30, -14, -16));
        row = new VariableUIElement(changed)
        {
            Variable = variable, selected = mark.Get<Toggle>()!, AssignValue = show, Edited = edited, PanelHeight = 100,
            Panel = Area(editor,
                Dev.Button("Copy", () => App.Clipboard = row.Edited(), At(520, 0, 100)),
                Dev.Button("Paste", () => row.Paste(), At(628, 0, 100)),
                Dev.Text("default: " + variable.defaultValue, At(14, 1, 498), 18, Dev.Faint),
                Dev.Button("Copy default", () => App.Clipboard = variable.defaultValue, At(520, 1, 208))),
        };
        var name = withCollection ? variable.FullPath : variable.nameVariable;
        var title = variable.idType == PersistentTypeData.TypeData.DateTime ? name : $"{name} ({variable.Value})";
        return row.Compose(Short(title, RectLayout.Row(1, 30, -6, 14, 160), 21, Dev.Ink),
            Short(variable.description, RectLayout.Row(1, 24, -34, 14, 160), 17, Dev.Faint), mark);

        static RectLayout At(float x, int line, float width) => RectLayout.At(0, 1, width, 40, x, -line * 48);
    }

    public void markAsChanged(string text)
    {
        PendingVariables.Set(Variable, text);
        // Set quietly so that the tick does not come back through onSelectedToSave as if the user
        // had made it.
        selected.SetQuietly(true);
        _changed();
    }

    public void onSelectedToSave(bool isOn)
    {
        if (isOn)
        {
            selected.SetQuietly(PendingVariables.Of(Variable) != null); // there is nothing to save yet
            return;
        }
        PendingVariables.Set(Variable, null);
        // Comes after the pending text is dropped. The toggle and the text field are set quietly,
        // so the restored value is not taken for a new edit.
        AssignValue(Variable.Value);
        _changed();
    }

    private static (SceneObject Editor, Func<string, bool> Show, Func<string> Edited) Editor(
        PersistentTypeData.TypeData type, string value, Action<string> changed)
    {
        var place = RectLayout.At(0, 1, 498, 40, 14, 0);
        if (type == PersistentTypeData.TypeData.Bool)
        {
            var check = Dev.Check("", SavedText.Read<bool>(value), on => changed(SavedText.Write(on)), place);
            var toggle = check.Get<Toggle>()!;
            return (check, text =>
            {
                // Text such as "12" is refused and leaves the toggle alone; the false result keeps
                // Paste from recording a change.
                if (!bool.TryParse(text, out var isOn)) return false;
                toggle.SetQuietly(isOn);
                return true;
            }, () => SavedText.Write(toggle.Value));
        }
        if (type == PersistentTypeData.TypeData.DateTime)
        {
            var date = DateEditor.Compose(place, changed);
            date.Show(value);
            return (date.Owner, date.Show, () => date.Text);
        }
        var kind = type switch
        {
            PersistentTypeData.TypeData.Int => ContentKind.Whole,
            PersistentTypeData.TypeData.Float or PersistentTypeData.TypeData.Double => ContentKind.Decimal,
            _ => ContentKind.Any,
        };
        var field = Dev.Field(type.ToString(), value, changed, place, kind);
        var input = field.Get<InputField>()!;
        return (field, text =>
        {
            input.SetQuietly(text);
            return true;
        }, () => input.Value);
    }

    /// <summary>Whole records are saved as one text; only its beginning is of use here.</summary>
    private static SceneObject Short(string text, RectLayout rect, float size, Color color)
    {
        // A text of 75 characters shows its first 60 and "...", while one of exactly 60 stays
        // whole.
        const int most = 60;
        return Dev.Text(text.Length > most ? text[..most] + "..." : text, rect, size, color, FontWeight.Bold);
    }

    private void Paste()
    {
        // Stores what the editor holds after taking the text, not the clipboard itself. A pasted
        // "TRUE" is thus saved in the form that SavedText.Write gives a bool.
        if (AssignValue(App.Clipboard)) markAsChanged(Edited());
    }
}
