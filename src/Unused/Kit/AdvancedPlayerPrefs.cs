namespace Fernhallow;

/// <summary>Boolean preferences, which are stored as 1 or 0.</summary>
public static class AdvancedPlayerPrefs
{
    public static void SetBool(string key, bool value) => Preferences.Set(key, value ? 1 : 0);

    public static bool GetBool(string key, bool defaultValue = false) => Preferences.GetInt(key, defaultValue ? 1 : 0) == 1;
}
