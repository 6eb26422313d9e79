namespace Fernhallow.Core;

/// <summary>Begins the whole save anew, for a save that is too old or a first play that was broken off. The old one stays in the
/// folder.</summary>
internal static class SaveWipe
{
    private const string DataPathKey = "AddressablesRuntimeDataPath";

    /// <summary>Tells it first, for afterwards nobody knows any more what may be told.</summary>
    internal static void Run(string eventName)
    {
        ZVAnalyticsAdapter.SendEvent(eventName, "deleted_version", App.Version);
        var path = Preferences.GetText(DataPathKey);
        SaveManager.SerializeIfDirty();
        SaveCopies.LeaveAll(SaveManager.CollectionPlayerPref);
        Preferences.DeleteAll();
        SaveManager.Deserialize();
        Preferences.Set(DataPathKey, path);
    }
}
