namespace Fernhallow.Narrative;

/// <summary>How speakers are called: the saved variable "Names" with the speaker's key.</summary>
public static class StoryNames
{
    public const string Collection = "Names";

    /// <summary>The name in the player's language. Without a saved one it is empty.</summary>
    public static string Of(string key) =>
        SubstituteText.SubstituteVariables(SaveManager.GetPersistentVariableBase(Collection, key)?.Value ?? "", null);

    /// <summary>Keeps a name that the player has typed. What would mean something in a text means nothing in a name.</summary>
    public static void Set(string key, string name) =>
        SaveManager.SetPersistentVariable(Collection, key,
            name.Replace('{', '(').Replace('}', ')').Replace('<', '‹').Replace('>', '›'));
}
