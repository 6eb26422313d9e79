/*
 * Forwards each lookup to the registry, which is fetched anew through ReferencesData, so this
 * class holds no assets itself.
 */
namespace Fernhallow;

/// <summary>Finds registered data assets by their id.</summary>
public sealed class AssetReferencesManager : Singleton<AssetReferencesManager>
{
    /// <summary>
    /// Without a registry, an empty one stands in, so lookups find nothing instead of failing on
    /// null.
    /// </summary>
    public AssetReferencesData ReferencesData => AssetReferencesData.Instance ?? new AssetReferencesData([]);

    protected override void OnCreated() => ReferencesData.ResetIndexedData();

    public AssetReference? GetAssetReference(string ID)
    {
        if (ReferencesData.IndexedAssetsById.TryGetValue(ID, out var asset)) return asset;
        Log.Error("AssetReferenceManager doesnt contain reference for: " + ID);
        return null;
    }

    /// <summary>
    /// Unlike GetAssetReference, doesn't log an unknown id.
    /// </summary>
    public bool ExistAssetReference(string ID) => ReferencesData.IndexedAssetsById.ContainsKey(ID);

    public T[] GetAssetsByType<T>() => ReferencesData.GetAssetReferencesByType<T>();
}
