namespace Fernhallow;

/// <summary>Finds who speaks by the key that files use.</summary>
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
