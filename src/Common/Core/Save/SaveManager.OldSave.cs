using System.Text.Json;

namespace Fernhallow;

public static partial class SaveManager
{
    private const string OldKey = "Collection";
    private const string OldBackupKey = "OldCollection";

    public static string OldSavePlayerPref { get => Preferences.GetText(OldKey); set => Preferences.Set(OldKey, value); }

    public static string OldSaveBackup { get => Preferences.GetText(OldBackupKey); set => Preferences.Set(OldBackupKey, value); }

    public static bool CheckCollection() => Preferences.Has(OldKey);

    /// <summary>Restores the save in the first format, so that the next load copies its values again.</summary>
    public static void RestoreOldSave()
    {
        OldSavePlayerPref = OldSaveBackup;
        Preferences.Delete(OldBackupKey);
        Preferences.Flush();
    }

    /// <summary>Copies the values of a save in the first format, and keeps that save under another key.</summary>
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
        catch (JsonException exception)
        {
            Log.Error($"The save in the old format can't be read, and is kept unchanged: {exception.Message}");
            return;
        }
        Log.Info("Reading");
        OldSaveBackup = OldSavePlayerPref;
        // The copied values are saved first, so that nothing is lost if the process ends before the old save is deleted.
        Serialize();
        Preferences.Delete(OldKey);
        Log.Info("Delete");
        Preferences.Flush();
    }
}
