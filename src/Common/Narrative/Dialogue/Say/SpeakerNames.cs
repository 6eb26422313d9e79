using System.Globalization;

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

    /// <summary>
    /// Removes blanks and invisible characters from both ends of a typed name. Returns an empty text if the name has no visible letter.
    /// </summary>
    public static string Trim(string typed)
    {
        var (from, to) = (0, typed.Length);
        while (from < to && IsInvisible(typed[from])) from++;
        while (from < to && IsInvisible(typed[to - 1])) to--;
        return typed[from..to];
    }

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

    /// <summary>Unicode counts the fillers of the Korean script and the empty Braille cell as visible characters.</summary>
    private static bool IsInvisible(char character) => char.IsWhiteSpace(character) || char.IsControl(character)
        || char.GetUnicodeCategory(character) == UnicodeCategory.Format
        || character is '\u115F' or '\u1160' or '\u3164' or '\uFFA0' or '\u2800';
}
