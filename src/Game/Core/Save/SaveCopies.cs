namespace Fernhallow.Core;

/// <summary>
/// Copies of the save outside the preferences: the last one that could be read, and every one that could not. Outside, because a save
/// that looks like a new one lets the start clear all preferences.
/// </summary>
internal static class SaveCopies
{
    private static string Folder => Path.Combine(App.PersistentFolder, "saves");

    private static string Good => Path.Combine(Folder, "last-good.json");

    internal static void KeepGood(string text)
    {
        if (text.Length < 3) return; // an empty list is nothing to go back to
        Try(() =>
        {
            Directory.CreateDirectory(Folder);
            if (File.Exists(Good) && File.ReadAllText(Good) == text) return;
            File.WriteAllText(Good + ".new", text);
            File.Move(Good + ".new", Good, overwrite: true);
        });
    }

    /// <summary>Keeps an unreadable save aside and gives the last good values, or none.</summary>
    internal static List<UserVariableBase> Recover(string text, FormatException fault)
    {
        var kept = Path.Combine(Folder, $"unreadable-{Time.Device.GetLocalNow():yyyyMMdd-HHmmss}.json");
        Try(() =>
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllText(kept, text);
        });
        Log.Error($"The save could not be read and is kept in {kept}: {fault.Message}");
        try
        {
            if (File.Exists(Good)) return SaveDocument.Read(File.ReadAllText(Good));
        }
        catch (Exception other) when (other is FormatException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"The last good copy could not be read either: {other.Message}");
        }
        return [];
    }

    private static void Try(Action act)
    {
        try
        {
            act();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No copy of the save could be kept: {fault.Message}");
        }
    }
}
