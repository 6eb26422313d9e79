/*
 * Turns one parameter of a command into a labelled control, and later reads that control back as a
 * value of the parameter's type. Compose picks the control from the type name and stores whichever
 * of the two editors it finds on it. MethodUIElement calls ResetValues when its row opens and
 * after the command has run, and GetObjectValue when the tester applies it.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Editor for an argument of a command: a checkbox or a text field.</summary>
public sealed class ParameterUIElement : Component
{
    public required string type { get; init; }
    public InputField? noBoolParameter { get; init; }
    public Toggle? boolParameter { get; init; }

    /// <summary>
    /// Numbers start at "0" so that an argument nobody touched still parses. An empty number field
    /// would give null, and MethodUIElement.OnSave would then refuse the whole command.
    /// </summary>
    private string DefaultText => type is "Int32" or "Double" or "Single" ? "0" : "";

    internal static ParameterUIElement Compose(CheatMethodInfo.ParameterInfo parameter, RectLayout rect)
    {
        var isBool = parameter.Type == "Boolean";
        var (hint, kind) = parameter.Type switch
        {
            "Int32" => ("int", TextInputKind.Whole),
            "Double" => ("double", TextInputKind.Decimal),
            "Single" => ("float", TextInputKind.Decimal),
            "String" => ("string", TextInputKind.Any),
            _ => (parameter.Type, TextInputKind.Any),
        };
        var rectLayout = RectLayout.Fill(left: 200);
        var editor = isBool ? DevUi.Checkbox("", false, null, rectLayout) : DevUi.Field(hint, "", null, rectLayout, kind);
        // The checkbox has a Toggle and the field an InputField, and GetStringValue tells them
        // apart by which property is null.
        var element = new ParameterUIElement
        { type = parameter.Type, noBoolParameter = editor.Get<InputField>(), boolParameter = editor.Get<Toggle>() };
        _ = Ui.Container(parameter.Name, rect, DevUi.Text(parameter.Name, RectLayout.Column(0, 190)), editor).With(element);
        return element;
    }

    /// <summary>Returns the value, or null if the text doesn't fit the type.</summary>
    public object? GetObjectValue() => type switch
    {
        "Boolean" => boolParameter!.Value,
        "Int32" => int.TryParse(GetStringValue(), CultureInfo.InvariantCulture, out var whole) ? whole : null,
        "Double" => double.TryParse(GetStringValue(), CultureInfo.InvariantCulture, out var number) ? number : null,
        "Single" => float.TryParse(GetStringValue(), CultureInfo.InvariantCulture, out var small) ? small : null,
        "String" => GetStringValue(),
        _ => null,
    };

    public string GetStringValue() => boolParameter != null ? boolParameter.Value.ToString() : noBoolParameter!.Value;

    public void ResetValues()
    {
        boolParameter?.Value = false;
        noBoolParameter?.Value = DefaultText;
    }
}
