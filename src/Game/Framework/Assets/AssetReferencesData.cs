/*
 * Keeps asset references by category and finds them by id, category or type. The registry is
 * loaded from Resources, and its flat list and id index are built on first use. The index is made
 * from the list, so ResetIndexedData drops both together.
 */
namespace Fernhallow.Framework;

/// <summary>The registry that turns saved ids back into assets.</summary>
public sealed class AssetReferencesData(IReadOnlyList<CategoryAssetReferences> categories) : DataAsset
{
    internal const string Path = "AssetReferencesData";

    private List<AssetReference>? _allAssets;
    private Dictionary<string, AssetReference>? _indexedAssetsByID;

    public static AssetReferencesData? Instance
    {
        get
        {
            var data = LoadFromResources();
            if (data == null) Log.Error("AssetReferencesData doesn't exist in Resources");
            return data;
        }
    }

    /// <summary>
    /// Gives null without logging, for callers to whom a missing registry is no error; Instance
    /// logs one.
    /// </summary>
    public static AssetReferencesData? LoadFromResources() => Resources.Load<AssetReferencesData>(Path);

    public IReadOnlyList<CategoryAssetReferences> AssetReferencesByCategory { get; } = categories;

    /// <summary>
    /// Callers get the cached list itself, so changing it would change later look-ups.
    /// </summary>
    public List<AssetReference> AllAssets => _allAssets ??= [.. AssetReferencesByCategory.SelectMany(static c => c.assetReferences)];

    /// <summary>
    /// ToDictionary throws on a repeated id, so ids must be unique across all categories.
    /// </summary>
    public IReadOnlyDictionary<string, AssetReference> IndexedAssetsById => _indexedAssetsByID ??= AllAssets.ToDictionary(static a => a.ID);

    /// <summary>Empty for a category that there isn't.</summary>
    public List<AssetReference> GetAssetReferencesByCategory(string category) =>
        AssetReferencesByCategory.FirstOrDefault(c => c.category == category)?.assetReferences ?? [];

    public T[] GetAssetReferencesByType<T>() => [.. AllAssets.OfType<T>()];

    /// <summary>The next look-up goes through all assets anew.</summary>
    public void ResetIndexedData()
    {
        Log.Info("AssetReferencesData: ResetIndexedData".SetColor("cyan"));
        (_allAssets, _indexedAssetsByID) = (null, null);
    }
}
