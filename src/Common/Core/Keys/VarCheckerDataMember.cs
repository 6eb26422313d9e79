namespace Fernhallow;

/// <summary>The keys of one class of settings, with their values.</summary>
public sealed class VarCheckerDataMember
{
    public List<string> Variable = [];

    /// <summary>Entry i is the value of the key at i; an empty text stands for none.</summary>
    public List<string> Value = [];

    public VarCheckerDataMember() { }

    /// <param name="table">A row of names over a row of values.</param>
    public VarCheckerDataMember(string?[][] table)
    {
        for (var i = 0; i < table[0].Length; i++)
        {
            Variable.Add(table[0][i]!);
            Value.Add(table[1][i] ?? "");
        }
    }

    public VarCheckerDataMember(List<string> names, List<string> values) => (Variable, Value) = (names, values);

    /// <summary>Keeps the value of a key that is there already.</summary>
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
