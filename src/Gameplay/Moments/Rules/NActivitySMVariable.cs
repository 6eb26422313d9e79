/*
 * Tests a saved variable against a constant or a second saved variable. Validate looks the
 * variable up by its GUID, reads both stored texts as values of its type, and hands them to
 * Compare, which applies the operator. Because the type decides how texts are read, 10 is greater
 * than 9 for an Int, while strings can only be equal or different.
 */
using System.Globalization;
using static Fernhallow.PersistentTypeData;

namespace Fernhallow;

/// <summary>
/// An operator added here is offered at once for numbers and dates, but Compare treats it as
/// GreaterThanOrEquals until it has its own case.
/// </summary>
public enum VariableCompareOperator
{
    Equals,
    NotEquals,
    LessThan,
    GreaterThan,
    LessThanOrEquals,
    GreaterThanOrEquals,
}

public enum NActivitySMVariableComparisonMode
{
    Constant,
    Variable,
}

/// <summary>Condition on a saved variable. If a value can't be read, the condition isn't met.</summary>
public sealed class NActivitySMVariable
{
    /// <summary>
    /// Formats in which dates are written in the data. The first format has hours from 1 to 12, and older data rely on it. The last format,
    /// with hours from 0 to 23, is needed for times in the afternoon.
    /// </summary>
    private static readonly string[] _dateForms = ["dd/MM/yyyy hh:mm:ss", "dd/MM/yyyy", "dd/MM/yyyy HH:mm:ss"];

    public string variableGUID { get; init; } = "";
    public VariableCompareOperator compareOperator { get; init; }
    public NActivitySMVariableComparisonMode comparisonMode { get; init; }
    public string comparedVariableGUID { get; init; } = "";
    /// <summary>
    /// Used only in Constant mode, and read as the type of the saved variable.
    /// </summary>
    public string comparedValue { get; init; } = "";

    /// <summary>Returns the operators that can be used for a type.</summary>
    public static VariableCompareOperator[] GetOperatorsByType(TypeData type) => type switch
    {
        TypeData.Int or TypeData.Float or TypeData.DateTime => Enum.GetValues<VariableCompareOperator>(),
        TypeData.String or TypeData.Bool => [VariableCompareOperator.Equals, VariableCompareOperator.NotEquals],
        _ => [],
    };

    /// <summary>
    /// Read accepts these defaults for the types it parses: the smallest date becomes 01/01/0001,
    /// which matches the second date form.
    /// </summary>
    public static string GetDefaultValueByType(TypeData type) => type switch
    {
        TypeData.Int or TypeData.Float or TypeData.Double => "0",
        TypeData.DateTime => DateTime.MinValue.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture),
        TypeData.Bool => "False",
        _ => "",
    };

    public bool Validate()
    {
        if (Find(variableGUID) is not { } variable) return false;
        var compared = comparedValue;
        if (comparisonMode == NActivitySMVariableComparisonMode.Variable)
        {
            var other = Find(comparedVariableGUID);
            // Both texts are read by the first variable's type, so the types must be equal.
            if (other == null || other.IdType != variable.IdType)
            {
                Log.Error($"Cannot compare {variable.IdType} type with {other?.IdType ?? TypeData.Null} type.");
                return false;
            }
            compared = other.Value;
        }
        // Values of these types are not read at all, so NotEquals holds even for two equal texts.
        if (variable.IdType is TypeData.Double or TypeData.Null) return compareOperator == VariableCompareOperator.NotEquals;
        // An unreadable side fails NotEquals too: an Int compared with "abc" gives false for each
        // operator.
        return Read(variable.Value, variable.IdType) is { } a && Read(compared, variable.IdType) is { } b && Compare(a, b);
    }

    private static VariableBase? Find(string guid) => Guid.TryParse(guid, out var id) ? SaveManager.GetPersistentVariableBase(id) : null;

    private static IComparable? Read(string text, TypeData type) => type switch
    {
        TypeData.Int => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole) ? whole : null,
        TypeData.Float => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null,
        TypeData.Bool => bool.TryParse(text, out var isTrue) ? isTrue : null,
        TypeData.DateTime => TryReadDate(text, out var date) ? date : null,
        _ => text,
    };

    /// <summary>
    /// The order of the forms matters: 01/02/2020 12:30:00 matches the first and means 00:30, while
    /// 13:30:00 fails there and is read by the third.
    /// </summary>
    private static bool TryReadDate(string text, out DateTime date)
    {
        foreach (var form in _dateForms)
        {
            if (DateTime.TryParseExact(text, form, CultureInfo.InvariantCulture, DateTimeStyles.None, out date)) return true;
        }
        return NumberText.TryReadDate(text, out date);
    }

    private bool Compare(IComparable a, IComparable b)
    {
        if (compareOperator == VariableCompareOperator.Equals) return a.Equals(b);
        if (compareOperator == VariableCompareOperator.NotEquals) return !a.Equals(b);
        var order = a is string or bool ? (int?)null : a.CompareTo(b); // texts and flags have no order
        // Comparing a null order gives false, so for texts and flags LessThanOrEquals only tests
        // equality.
        return compareOperator switch
        {
            VariableCompareOperator.LessThan => order < 0,
            VariableCompareOperator.GreaterThan => order > 0,
            VariableCompareOperator.LessThanOrEquals => order < 0 || a.Equals(b),
            _ => order > 0 || a.Equals(b),
        };
    }
}
