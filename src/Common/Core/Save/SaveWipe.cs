namespace Fernhallow;

/// <summary>Begins the whole save anew, for a save that is too old or a first play that was broken off. The old one stays in the
/// folder.</summary>
internal static class SaveWipe
{
    private const string DataPathKey = "AddressablesRuntimeDataPath";

    /// <summary>Whoever wants to tell it does so before: afterwards nobody knows any more what may be told.</summary>
    internal static void Run()
    {
        var path = Preferences.GetText(DataPathKey);
        SaveManager.SerializeIfDirty();
        Preferences.DeleteAll();
        SaveManager.Deserialize();
        Preferences.Set(DataPathKey, path);
    }
}
