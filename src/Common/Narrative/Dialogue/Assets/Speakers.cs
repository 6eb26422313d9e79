namespace Fernhallow;

/// <summary>Finds a speaker by the key that dialogue files use.</summary>
internal static class Speakers
{
    internal const string DefaultDialog = "_DefaultSay_";

    internal static ZeltCharacter? Find(string key)
    {
        if (key.Length == 0 || NarrativeAssets.Characters is not { } record) return null;
        if (record.RecordIsEmpty) record.Refresh();
        return record.GetAsset(key) as ZeltCharacter;
    }
}
