namespace Fernhallow;

/// <summary>The keys of one settings class, with their values.</summary>
public sealed class VarCheckerDataMember
{
    public List<string> Variable = [];

    /// <summary>Values of the keys; entry i belongs to entry i of <see cref="Variable"/>. An empty text stands for no value.</summary>
    public List<string> Value = [];

    public VarCheckerDataMember() { }

    /// <param name="table">A row of names and a row of values.</param>
    public VarCheckerDataMember(string?[][] table)
    {
        for (var i = 0; i < table[0].Length; i++)
        {
            Variable.Add(table[0][i]!);
            Value.Add(table[1][i] ?? "");
        }
    }

    public VarCheckerDataMember(List<string> names, List<string> values) => (Variable, Value) = (names, values);

    /// <summary>Adds a key with its value. A key that exists already keeps its value.</summary>
    public void AddVariable(string name, string value = "")
    {
        if (string.IsNullOrEmpty(name) || Variable.Contains(name)) return;
        Variable.Add(name);
        Value.Add(value);
    }

    public void RemoveVariable(string name)
    {
        if (!string.IsNullOrEmpty(name)) RemoveVariable(Variable.IndexOf(name));
    }

    public void RemoveVariable(int index)
    {
        if (index < 0 || index >= Variable.Count || index >= Value.Count) return;
        Variable.RemoveAt(index);
        Value.RemoveAt(index);
    }
}
