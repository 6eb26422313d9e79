namespace Fernhallow;

/// <summary>
/// Starts a new save, because the save is too old or because the player left the game during the main tutorial. The old save stays in the
/// folder.
/// </summary>
internal static class SaveWipe
{
    private const string DataPathKey = "AddressablesRuntimeDataPath";

    /// <summary>
    /// Deletes all values. Analytics events about the deletion must be sent before, because the player's privacy settings are deleted, too.
    /// </summary>
    internal static void Run()
    {
        var path = Preferences.GetText(DataPathKey);
        SaveManager.SerializeIfDirty();
        Preferences.DeleteAll();
        SaveManager.Deserialize();
        Preferences.Set(DataPathKey, path);
    }
}
