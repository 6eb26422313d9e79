/*
 * Compares the text of a flowchart variable with Value, and the result decides whether the block
 * continues or skips to the matching Else or End.
 */
using System.Globalization;

namespace Fernhallow;

public enum Comparison
{
    Equal,
    NotEqual,
    Less,
    Greater,
}

/// <summary>Compares a variable with a value.</summary>
public sealed class If : ConditionCommand
{
    public string Variable { get; set; } = "";
    public Comparison Is { get; set; }

    /// <summary>The value as a text, such as "True" or "12".</summary>
    public string Value { get; set; } = "True";

    /// <summary>
    /// Checked before Evaluate, which needs the variable to exist. If it is missing, the condition
    /// counts as false.
    /// </summary>
    public override bool HasNeededProperties => Flowchart.Variables.Exists(v => v?.Key == Variable);

    public override string Summary => HasNeededProperties ? $"{Variable} {Is} {Value}" : "Error: No variable " + Variable;

    public override bool Evaluate()
    {
        var text = Flowchart.Variables.Find(v => v?.Key == Variable)!.Text;
        // Compares numerically only if both sides are numbers: 12 is greater than 9, but as texts
        // "12" would come before "9".
        var order = double.TryParse(text, CultureInfo.InvariantCulture, out var has)
            && double.TryParse(Value, CultureInfo.InvariantCulture, out var expected)
            ? has.CompareTo(expected)
            : string.CompareOrdinal(text, Value);
        return Is switch
        {
            Comparison.Equal => order == 0,
            Comparison.NotEqual => order != 0,
            Comparison.Less => order < 0,
            _ => order > 0,
        };
    }
}
