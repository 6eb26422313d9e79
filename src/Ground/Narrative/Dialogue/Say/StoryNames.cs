namespace Fernhallow;

/// <summary>How speakers are called: the saved variable "Names" with the speaker's key.</summary>
public static class StoryNames
{
    public const string Collection = "Names";

    private const string Nameless = "{%CHARACTER_SOMEBODY}";

    /// <summary>The name in the player's language. Without a saved one it is empty.</summary>
    public static string Of(string key) =>
        SubstituteText.SubstituteVariables(SaveManager.GetPersistentVariableBase(Collection, key)?.Value ?? "", null);

    /// <summary>
    /// Keeps a name that the player has typed. What would mean something in a text means nothing in a name. Who gets none has its first
    /// one again; the player never had one.
    /// </summary>
    public static void Set(string key, string name)
    {
        if (string.IsNullOrWhiteSpace(name))
            name = SaveManager.GetPersistentVariableBase(Collection, key)?.DefaultValue is { Length: > 0 } first ? first : Nameless;
        else
            name = name.Replace('{', '(').Replace('}', ')').Replace('<', '‹').Replace('>', '›');
        SaveManager.SetPersistentVariable(Collection, key, name);
    }
}
