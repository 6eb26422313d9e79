namespace Fernhallow;

/// <summary>A character that speaks in dialogues.</summary>
public class Character : Component
{
    /// <summary>The key that files use for the speaker. It is the same in all languages.</summary>
    public string NameText { get; init; } = "";

    /// <summary>Name of the dialogue window that only this speaker uses. Empty for the default window.</summary>
    public string SayDialogName { get; init; } = "";

    public List<Portrait> Portraits { get; init; } = [];
}
