namespace Fernhallow;

/// <summary>Somebody who speaks.</summary>
public class Character : Component
{
    /// <summary>By which files know the speaker; the same in all languages.</summary>
    public string NameText { get; init; } = "";

    /// <summary>The dialog in which only this one speaks, by its name; empty for the usual one.</summary>
    public string SayDialogName { get; init; } = "";

    public List<Portrait> Portraits { get; init; } = [];
}
