namespace Fernhallow;

/// <summary>Registry that finds the data assets behind saved ids. Each subsystem adds its categories to <see cref="Sources"/>.</summary>
public sealed class AssetReferencesData(IReadOnlyList<CategoryAssetReferences> categories) : DataAsset
{
    internal const string Path = "AssetReferencesData";

    /// <summary>
    /// Functions that return the categories. They are called in the order of registration when the registry is first used.
    /// </summary>
    public static Registry<Func<IEnumerable<CategoryAssetReferences>>> Sources { get; } = [];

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

    public static AssetReferencesData? LoadFromResources() => Resources.Load<AssetReferencesData>(Path);

    public IReadOnlyList<CategoryAssetReferences> AssetReferencesByCategory { get; } = categories;

    public List<AssetReference> AllAssets => _allAssets ??= [.. AssetReferencesByCategory.SelectMany(static c => c.assetReferences)];

    public IReadOnlyDictionary<string, AssetReference> IndexedAssetsById => _indexedAssetsByID ??= AllAssets.ToDictionary(static a => a.ID);

    /// <summary>Returns the data assets of a category. Empty for an unknown category.</summary>
    public List<AssetReference> GetAssetReferencesByCategory(string category) =>
        AssetReferencesByCategory.FirstOrDefault(c => c.category == category)?.assetReferences ?? [];

    public T[] GetAssetReferencesByType<T>() => [.. AllAssets.OfType<T>()];

    /// <summary>Clears the cached lists, so that the next search builds them again.</summary>
    public void ResetIndexedData()
    {
        Log.Info("AssetReferencesData: ResetIndexedData".SetColor("cyan"));
        (_allAssets, _indexedAssetsByID) = (null, null);
    }

    internal static void Register() => Resources.Register(Path, Create);

    /// <summary>
    /// Collects the data assets of all sources. An asset without a unique id is left out, because a save couldn't refer to it.
    /// </summary>
    private static AssetReferencesData Create()
    {
        var ids = new HashSet<string>(StringComparer.Ordinal);
        var categories = Sources.SelectMany(static read => read()).ToArray();
        foreach (var category in categories)
        {
            category.assetReferences.RemoveAll(asset =>
            {
                if (asset.ID.Length > 0 && ids.Add(asset.ID)) return false;
                Log.Error($"There are two assets \"{asset.ID}\", or the id is empty. The asset in {category.category} is ignored.");
                return true;
            });
        }
        return new AssetReferencesData(categories) { Name = Path };
    }
}
