namespace Fernhallow;

/// <summary>The registry that turns saved ids back into assets. Each subsystem adds its categories to <see cref="Sources"/>.</summary>
public sealed class AssetReferencesData(IReadOnlyList<CategoryAssetReferences> categories) : DataAsset
{
    internal const string Path = "AssetReferencesData";

    /// <summary>Read when the registry is asked for the first time, in the order in which the subsystems are set up.</summary>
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

    internal static void Register() => Resources.Register(Path, Create);

    /// <summary>An asset without an id of its own could not be found again, so it stays out.</summary>
    private static AssetReferencesData Create()
    {
        var ids = new HashSet<string>(StringComparer.Ordinal);
        var categories = Sources.SelectMany(static read => read()).ToArray();
        foreach (var category in categories)
        {
            category.assetReferences.RemoveAll(asset =>
            {
                if (asset.ID.Length > 0 && ids.Add(asset.ID)) return false;
                Log.Error($"There are two assets \"{asset.ID}\", or it has no id: the one in {category.category} is left out.");
                return true;
            });
        }
        return new AssetReferencesData(categories) { Name = Path };
    }
}
