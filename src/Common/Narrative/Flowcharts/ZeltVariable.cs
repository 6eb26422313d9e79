namespace Fernhallow;

/// <summary>Who shares the value of a variable.</summary>
public enum VariableScope
{
    /// <summary>One copy of one flowchart; only these can be read in texts.</summary>
    Private,
    Public,

    /// <summary>All flowcharts of this run.</summary>
    Global,

    /// <summary>It is a saved variable; the key is its GUID.</summary>
    SaveManager,
}

/// <summary>Something that a flowchart remembers under a name.</summary>
public abstract class ZeltVariable
{
    public VariableScope Scope { get; set; }
    public string Key { get; set; } = "";

    /// <summary>The value as it is written in a text.</summary>
    public abstract string Text { get; }

    /// <summary>Takes a value from a text.</summary>
    /// <returns>False when it can't be read; the value stays.</returns>
    public abstract bool TryRead(string text);

    /// <summary>Gives it back the value with which it began.</summary>
    public abstract void OnReset();
}
