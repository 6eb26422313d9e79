namespace Fernhallow;

/// <summary>How speakers are called: the saved variable "Names" with the speaker's key.</summary>
public static class SpeakerNames
{
    public const string Collection = "Names";

    private const string Nameless = "{%CHARACTER_SOMEBODY}";

    /// <summary>Takes the meaning from the sign before it, and is never seen.</summary>
    private const char PlainTextMarker = '\u2060';

    /// <summary>The name in the player's language. Without a saved one it is empty.</summary>
    public static string Of(string key) =>
        SubstituteText.SubstituteVariables(SaveManager.GetPersistentVariableBase(Collection, key)?.Value ?? "", null);

    /// <summary>A name for a label or a sentence, letter by letter as the player has typed it: a tag or a token in it means nothing.
    /// </summary>
    public static string Escape(string typed) => typed.Replace("<", "<" + PlainTextMarker).Replace("{", "{" + PlainTextMarker);

    /// <summary>Whether the player has chosen the name.</summary>
    public static bool IsChosenByPlayer(string key) =>
        SaveManager.GetPersistentVariableBase(Collection, key) is { } name && name.Value != name.DefaultValue;

    /// <summary>Keeps a name that the player has typed. Who gets none has its first one again; the player never had one.</summary>
    public static void Set(string key, string name)
    {
        if (string.IsNullOrWhiteSpace(name))
            name = SaveManager.GetPersistentVariableBase(Collection, key)?.DefaultValue is { Length: > 0 } first ? first : Nameless;
        else name = Escape(name);
        SaveManager.SetPersistentVariable(Collection, key, name);
    }
}
