namespace Fernhallow;

/// <summary>A saved variable with its values in two saves.</summary>
public sealed class varList(VariableBase variable, string val1, string val2, string? overValue = "", bool included = true)
{
    public Guid idVar { get; } = variable.IdVariable;
    public string name { get; } = variable.NameVariable;
    public string val1 { get; } = val1;
    public string val2 { get; } = val2;

    /// <summary>Value that replaces both values.</summary>
    public string? overValue { get; set; } = overValue;
    public bool included { get; set; } = included;
}
