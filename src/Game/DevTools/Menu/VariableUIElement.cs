namespace Fernhallow.DevTools;

/// <summary>A saved variable with its value, its default, and an editor that suits its kind.</summary>
public sealed class VariableUIElement : Component
{
    private readonly Action _changed;

    private VariableUIElement(Action changed) => _changed = changed;

    public required VariableBase Variable { get; init; }
    public required Toggle selected { get; init; }

    /// <summary>Shows a value in the editor.</summary>
    public required Action<string> AssignValue { get; init; }

    internal static SceneObject Compose(VariableBase variable, bool withCollection, Action changed)
    {
        VariableUIElement row = null!; // the editors below call it once it is there
        var type = variable.idType;
        var value = PendingVariables.Of(variable) ?? variable.Value;
        var place = RectLayout.At(0, 0, 560, 40, 14, 10);
        var mark = Dev.Check(
            "changed", PendingVariables.Of(variable) != null, on => row.onSelectedToSave(on), RectLayout.At(1, 1, 130, 30, -14, -10));
        SceneObject editor;
        Action<string> show;
        if (type == PersistentTypeData.TypeData.Bool)
        {
            editor = Dev.Check("", SavedText.Read<bool>(value), on => row.markAsChanged(SavedText.Write(on)), place);
            show = text => editor.Get<Toggle>()!.SetQuietly(SavedText.Read<bool>(text));
        }
        else
        {
            var kind = type switch
            {
                PersistentTypeData.TypeData.Int => ContentKind.Whole,
                PersistentTypeData.TypeData.Float or PersistentTypeData.TypeData.Double => ContentKind.Decimal,
                _ => ContentKind.Any,
            };
            editor = Dev.Field(type.ToString(), value, text => row.markAsChanged(text), place, kind);
            show = text => editor.Get<InputField>()!.SetQuietly(text);
        }
        row = new VariableUIElement(changed) { Variable = variable, selected = mark.Get<Toggle>()!, AssignValue = show };
        var title = Dev.Text(
            withCollection ? variable.FullPath : variable.nameVariable, RectLayout.Row(1, 30, -8, 14, 160), 21, weight: FontWeight.Bold);
        var usual = Dev.Text("default: " + variable.defaultValue, RectLayout.At(1, 0, 300, 34, -14, 12), 18, Dev.Faint);
        return Dev.Row(96, title, mark, editor, usual).With(row);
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
            selected.SetQuietly(PendingVariables.Of(Variable) != null); // there is nothing to save yet
            return;
        }
        PendingVariables.Set(Variable, null);
        AssignValue(Variable.Value);
        _changed();
    }
}
