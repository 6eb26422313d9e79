namespace Fernhallow;

/// <summary>Small records that are stored as texts. One that can't be read counts as none.</summary>
internal static class PreferenceRecord
{
    /// <summary>The record under a key of the preferences; a new one when there is none.</summary>
    internal static T Read<T>(string key) where T : class, new() => Parse<T>(key, Preferences.GetText(key)) ?? new T();

    /// <param name="name">Names the text in the log.</param>
    internal static T? Parse<T>(string name, string? text) where T : class
    {
        try
        {
            return RecordJson.Read<T>(text);
        }
        catch (FormatException fault)
        {
            Log.Warning($"\"{name}\" can't be read and begins anew: {fault.Message}");
            return null;
        }
    }
}
