namespace Fernhallow;

/// <summary>Where the value of a variable is stored.</summary>
public enum VariableScope
{
    /// <summary>In a single instance of a flowchart. Texts can use only variables with this scope.</summary>
    Private,
    Public,

    /// <summary>In memory, shared by all flowcharts until the game ends.</summary>
    Global,

    /// <summary>In the save, as the saved variable whose GUID is the <see cref="ZeltVariable.Key"/>.</summary>
    SaveManager,
}

/// <summary>A named value in a flowchart.</summary>
public abstract class ZeltVariable
{
    public VariableScope Scope { get; set; }
    public string Key { get; set; } = "";

    /// <summary>The value as it appears in texts.</summary>
    public abstract string Text { get; }

    /// <summary>Reads the value from a text.</summary>
    /// <returns>False if the text can't be read. The value is not changed then.</returns>
    public abstract bool TryRead(string text);

    /// <summary>Restores the initial value.</summary>
    public abstract void OnReset();
}
