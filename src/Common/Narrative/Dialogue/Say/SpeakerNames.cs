namespace Fernhallow;

/// <summary>Names of the speakers. They are saved in the collection "Names", under the speaker's key.</summary>
public static class SpeakerNames
{
    public const string Collection = "Names";

    private const string Nameless = "{%CHARACTER_SOMEBODY}";

    /// <summary>
    /// An invisible character behind "&lt;" or "{" in a typed name. It prevents a tag or token from being recognised there.
    /// </summary>
    private const char PlainTextMarker = '\u2060';

    /// <summary>Returns the speaker's name in the player's language. If no name is saved, the result is empty.</summary>
    public static string Of(string key) =>
        SubstituteText.SubstituteVariables(SaveManager.GetPersistentVariableBase(Collection, key)?.Value ?? "", null);

    /// <summary>Makes a typed name safe for labels and sentences. Tags and tokens in it are shown as plain text.</summary>
    public static string Escape(string typed) => typed.Replace("<", "<" + PlainTextMarker).Replace("{", "{" + PlainTextMarker);

    /// <summary>Whether the player has chosen the name.</summary>
    public static bool IsChosenByPlayer(string key) =>
        SaveManager.GetPersistentVariableBase(Collection, key) is { } name && name.Value != name.DefaultValue;

    /// <summary>
    /// Saves a name that the player has typed. For an empty name, the default name is restored. The player's own character has no default
    /// name, and is called "Somebody" then.
    /// </summary>
    public static void Set(string key, string name)
    {
        if (string.IsNullOrWhiteSpace(name))
            name = SaveManager.GetPersistentVariableBase(Collection, key)?.DefaultValue is { Length: > 0 } first ? first : Nameless;
        else name = Escape(name);
        SaveManager.SetPersistentVariable(Collection, key, name);
    }
}
