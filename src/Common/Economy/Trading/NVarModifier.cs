using System.Globalization;

namespace Fernhallow;

/// <summary>How a saved value is compared with another value.</summary>
public enum @operation
{
    greater,
    less,
    equal,
    greaterEqual,
    lessEqual,
    different,
}

/// <summary>The comparisons that also work for texts. Only authoring tools use this type.</summary>
public enum genOperation
{
    equal = operation.equal,
    different = operation.different,
}

/// <summary>Conditions on saved values. All conditions must hold.</summary>
public sealed class NVarModifier
{
    public List<NewGenericVarInfo> variables { get; init; } = [];

    public void AddVariable(Guid variable, operation operation, string value) => variables.Add(Condition(variable, operation, value));

    public void AddVariable(Guid variable, operation operation, Guid variableToCompare) =>
        variables.Add(Condition(variable, operation, variableToCompare));

    public bool ChangeVariable(int index, NewGenericVarInfo info)
    {
        if (index < 0 || index >= variables.Count) return false;
        variables[index] = info;
        return true;
    }

    /// <returns>False if there is no condition at this index.</returns>
    public bool ChangeValues(int index, Guid variable, operation operation, string value) =>
        ChangeVariable(index, Condition(variable, operation, value));

    /// <inheritdoc cref="ChangeValues(int, Guid, operation, string)"/>
    public bool ChangeValues(int index, Guid variable, operation operation, Guid variableToCompare) =>
        ChangeVariable(index, Condition(variable, operation, variableToCompare));

    public void RemoveVariable(int index)
    {
        if (index >= 0 && index < variables.Count) variables.RemoveAt(index);
    }

    public bool Evaluate() => variables.TrueForAll(static v => v.Evaluate());

    private static NewGenericVarInfo Condition(Guid variable, operation operation, string value) =>
        new() { variable = variable.ToString(), operation = operation, value = value };

    private static NewGenericVarInfo Condition(Guid variable, operation operation, Guid other) =>
        new() { variable = variable.ToString(), operation = operation, compareVar = true, variableToCompare = other.ToString() };
}

/// <summary>One condition on a saved value. The condition doesn't hold if the value is missing or can't be read.</summary>
public sealed class NewGenericVarInfo
{
    public string variable { get; init; } = "";
    public operation operation { get; init; } = operation.equal;
    public string value { get; init; } = "0";

    /// <summary>Whether the value is compared with the saved <see cref="variableToCompare"/> instead of <see cref="value"/>.</summary>
    public bool compareVar { get; init; }
    public string variableToCompare { get; init; } = "";

    public bool Evaluate()
    {
        if (Find(variable) is not { } first) return false;
        if (!compareVar) return Operation(first, value);
        return Find(variableToCompare) is { } second && Operation(first, second.Value);
    }

    public bool Operation(VariableBase val1, string val2)
    {
        if (operation is operation.equal or operation.different) return val1.Value == val2 == (operation == operation.equal);
        if (Compare(val1, val2) is not { } order) return false;
        return operation switch
        {
            operation.greater => order > 0,
            operation.less => order < 0,
            operation.greaterEqual => order >= 0,
            _ => order <= 0,
        };
    }

    private static VariableBase? Find(string id) => Guid.TryParse(id, out var guid) ? SaveManager.GetPersistentVariableBase(guid) : null;

    private int? Compare(VariableBase first, string second)
    {
        if (first.IdType != PersistentTypeData.TypeData.DateTime)
        {
            return ParseNumber(first.Value) is { } a && ParseNumber(second) is { } b ? a.CompareTo(b) : null;
        }
        if (operation == operation.greater && second == "0") second = NumberText.Of(Time.Device.GetLocalNow().DateTime);
        return NumberText.TryReadDate(first.Value, out var then) && NumberText.TryReadDate(second, out var other) ? then.CompareTo(other)
            : null;
    }

    private static double? ParseNumber(string text) =>
        double.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
