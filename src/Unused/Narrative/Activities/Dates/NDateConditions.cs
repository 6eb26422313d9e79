/*
 * Checks a named value against groups of conditions, of which one match is enough. NDateConditions
 * asks its groups in order, and each group passes the question to its NBooleanCondition if its
 * Boolean flag is set. GetConditions goes the other way and lists the names and values that the
 * groups expect.
 */
using System.Globalization;

namespace Fernhallow;

[Flags]
public enum NDateConditionsFlags
{
    Boolean = 1,
}

/// <summary>Name and value of a condition.</summary>
public sealed record ObjectCondition(string conditionName, object value);

public sealed class BoolCondition
{
    public string conditionName { get; set; } = "";
    public bool active { get; set; }
}

public abstract class NModifierConditions
{
    public abstract NDateConditionsFlags Type { get; }

    public abstract bool CompareValue(string configValue, object value);

    public abstract ObjectCondition GetCondition();
}

public sealed class NBooleanCondition : NModifierConditions
{
    public BoolCondition condition { get; set; } = new();

    public override NDateConditionsFlags Type => NDateConditionsFlags.Boolean;

    /// <summary>
    /// The name is compared first, so a value under another name is never converted.
    /// Convert.ToBoolean turns null into false and 2 into true, but throws for text such as "yes".
    /// </summary>
    public override bool CompareValue(string configValue, object value) =>
        configValue == condition.conditionName && Convert.ToBoolean(value, CultureInfo.InvariantCulture) == condition.active;

    public override ObjectCondition GetCondition() => new(condition.conditionName, condition.active);
}

public sealed class NDateConditionsGroup
{
    public NDateConditionsFlags conditionFlags { get; set; }
    public NBooleanCondition internalBoolean { get; set; } = new();

    /// <summary>
    /// A group without the Boolean flag accepts every name and value.
    /// </summary>
    public bool CompareValue(string configName, object value) =>
        !conditionFlags.HasFlag(NDateConditionsFlags.Boolean) || internalBoolean.CompareValue(configName, value);
}

/// <summary>Conditions that have to be met in addition to the dates of an <see cref="NDateModifierReference"/>.</summary>
public sealed class NDateConditions
{
    public List<NDateConditionsGroup> groups { get; set; } = [];

    /// <summary>
    /// Without groups there is no restriction, so the result is true.
    /// </summary>
    public bool CompareValue(string configName, object value) => groups.Count == 0 || groups.Exists(g => g.CompareValue(configName, value));

    public List<ObjectCondition>? GetConditions() =>
        groups.Count == 0 ? null : [.. groups.Select(static g => g.internalBoolean.GetCondition())];
}
