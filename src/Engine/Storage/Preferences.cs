namespace Fernhallow.Engine;

/// <summary>Small values by key that outlive the process.</summary>
public static class Preferences
{
    private static readonly Dictionary<string, object> _values = [];

    /// <summary>While it is set, writes are dropped: a restored save must not be overwritten by old objects on their way out.</summary>
    public static bool Locked { get; set; }

    public static bool Has(string key) => _values.ContainsKey(key);

    public static int GetInt(string key, int otherwise = 0) => _values.GetValueOrDefault(key) is int value ? value : otherwise;

    public static float GetFloat(string key, float otherwise = 0) => _values.GetValueOrDefault(key) is float value ? value : otherwise;

    public static string GetText(string key, string otherwise = "") => _values.GetValueOrDefault(key) as string ?? otherwise;

    public static void Set(string key, int value) => Put(key, value);

    public static void Set(string key, float value) => Put(key, value);

    public static void Set(string key, string value) => Put(key, value);

    public static void Delete(string key)
    {
        if (!Locked) _values.Remove(key);
    }

    public static void DeleteAll()
    {
        if (!Locked) _values.Clear();
    }

    public static void Flush() { }

    private static void Put(string key, object value)
    {
        if (!Locked) _values[key] = value;
    }
}
