using System.Text.Json;

namespace Fernhallow;

public static partial class SaveManager
{
    private const string OldKey = "Collection";
    private const string OldBackupKey = "OldCollection";

    public static string OldSavePlayerPref { get => Preferences.GetText(OldKey); set => Preferences.Set(OldKey, value); }

    public static string OldSaveBackup { get => Preferences.GetText(OldBackupKey); set => Preferences.Set(OldBackupKey, value); }

    public static bool CheckCollection() => Preferences.Has(OldKey);

    /// <summary>Lets the next load carry the old document over once more.</summary>
    public static void RestoreOldSave()
    {
        OldSavePlayerPref = OldSaveBackup;
        Preferences.Delete(OldBackupKey);
        Preferences.Flush();
    }

    /// <summary>Carries a save of the first format over, and keeps its document under another key.</summary>
    internal static void OldSave()
    {
        if (!CheckCollection()) return;
        Log.Info("Exist");
        var table = Resources.Load<OldSave>("SaveManager/Collections");
        Log.Info("Scriptble: " + table);
        if (table == null) return;
        try
        {
            OldSaveParser.OnParse(OldSavePlayerPref, table);
        }
        catch (JsonException fault)
        {
            Log.Error($"The old save could not be read, it stays where it is: {fault.Message}");
            return;
        }
        Log.Info("Reading");
        OldSaveBackup = OldSavePlayerPref;
        // The carried values first: an end of the process in between must lose neither.
        Serialize();
        Preferences.Delete(OldKey);
        Log.Info("Delete");
        Preferences.Flush();
    }
}
