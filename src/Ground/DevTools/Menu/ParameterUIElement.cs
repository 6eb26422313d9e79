/*
 * Edits one argument of a cheat method and turns the input into a value of its type. Compose picks
 * a toggle for "Boolean" and an input field for everything else, and the other methods go by which
 * of the two is there. GetObjectValue parses numbers with the invariant culture, so "1.5" reads
 * the same on every machine.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>An argument: a tick, or a line to type in.</summary>
public sealed class ParameterUIElement : Component
{
    public required string type { get; init; }
    public InputField? noBoolParameter { get; init; }
    public Toggle? boolParameter { get; init; }

    /// <summary>
    /// A number line resets to "0" because an empty text can't be parsed and would give null.
    /// </summary>
    private string Start => type is "Int32" or "Double" or "Single" ? "0" : "";

    internal static ParameterUIElement Compose(CheatMethodInfo.ParameterInfo parameter, RectLayout rect)
    {
        var isBool = parameter.Type == "Boolean";
        // A type not listed here can still be typed in, with its name as the hint, but
        // GetObjectValue returns null for it.
        var (hint, kind) = parameter.Type switch
        {
            "Int32" => ("int", ContentKind.Whole),
            "Double" => ("double", ContentKind.Decimal),
            "Single" => ("float", ContentKind.Decimal),
            "String" => ("string", ContentKind.Any),
            _ => (parameter.Type, ContentKind.Any),
        };
        var place = RectLayout.Fill(left: 200);
        var editor = isBool ? Dev.Check("", false, null, place) : Dev.Field(hint, "", null, place, kind);
        var element = new ParameterUIElement
        { type = parameter.Type, noBoolParameter = editor.Get<InputField>(), boolParameter = editor.Get<Toggle>() };
        _ = Ui.Area(parameter.Name, rect, Dev.Text(parameter.Name, RectLayout.Column(0, 190)), editor).With(element);
        return element;
    }

    /// <summary>Null for what is no such value.</summary>
    public object? GetObjectValue() => type switch
    {
        "Boolean" => boolParameter!.Value,
        "Int32" => int.TryParse(GetStringValue(), CultureInfo.InvariantCulture, out var whole) ? whole : null,
        "Double" => double.TryParse(GetStringValue(), CultureInfo.InvariantCulture, out var number) ? number : null,
        "Single" => float.TryParse(GetStringValue(), CultureInfo.InvariantCulture, out var small) ? small : null,
        "String" => GetStringValue(),
        _ => null,
    };

    /// <summary>
    /// A toggle gives "True" or "False".
    /// </summary>
    public string GetStringValue() => boolParameter != null ? boolParameter.Value.ToString() : noBoolParameter!.Value;

    public void ResetValues()
    {
        // Only the editor that exists is reset; the assignment to the null one is skipped.
        boolParameter?.Value = false;
        noBoolParameter?.Value = Start;
    }
}
