namespace Fernhallow;

/// <summary>Reads small records that are saved as text. A text that can't be read counts as missing.</summary>
internal static class PreferenceRecord
{
    /// <summary>Reads the record under a key of the preferences. Returns a new record if there is none.</summary>
    internal static T Read<T>(string key) where T : class, new() => Parse<T>(key, Preferences.GetText(key)) ?? new T();

    /// <param name="name">Name by which an error message in the log refers to the text.</param>
    internal static T? Parse<T>(string name, string? text) where T : class
    {
        try
        {
            return RecordJson.Read<T>(text);
        }
        catch (FormatException exception)
        {
            Log.Warning($"\"{name}\" can't be read, and is ignored: {exception.Message}");
            return null;
        }
    }
}
