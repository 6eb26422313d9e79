namespace Fernhallow.Narrative;

/// <summary>Small records in the preferences.</summary>
internal static class PreferenceRecord
{
    /// <summary>The record under a key; a new one when there is none, or none that can be read.</summary>
    internal static T Read<T>(string key) where T : class, new()
    {
        try
        {
            return RecordJson.Read<T>(Preferences.GetText(key)) ?? new T();
        }
        catch (FormatException fault)
        {
            Log.Warning($"\"{key}\" can't be read and begins anew: {fault.Message}");
            return new T();
        }
    }
}
