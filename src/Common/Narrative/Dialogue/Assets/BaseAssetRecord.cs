namespace Fernhallow;

/// <summary>Registry of all dialogue assets of one type, such as speakers or menus. Each asset has a key.</summary>
/// <typeparam name="TBase">The type of the assets in flowcharts.</typeparam>
/// <typeparam name="TGame">The derived type of the game. Only assets of this type are listed.</typeparam>
public abstract class BaseAssetRecord<TBase, TGame>(string folder) : DataAsset, IAssetRecord where TBase : Component where TGame : TBase
{
    public Dictionary<string, Template> assetRegistry { get; private set; } = new(StringComparer.Ordinal);

    bool IAssetRecord.IsListed => assetRegistry.Count > 0;

    public virtual bool RecordIsEmpty => assetRegistry.Count == 0;

    /// <summary>Fills the registry again with the templates in the folder.</summary>
    public virtual void Refresh()
    {
        assetRegistry = new Dictionary<string, Template>(StringComparer.Ordinal);
        foreach (var template in Resources.LoadAll<Template>(folder))
        {
            if (KeyOf(template) is { } key && !assetRegistry.TryAdd(key, template))
                Log.Warning($"\"{key}\" exists twice in {folder}; the first one is used.");
        }
    }

    public virtual TBase? GetAssetByKey(string key) => GetAsset(key);

    public virtual void AddToRecord(string name, Template asset) => assetRegistry[name] = asset;

    public virtual TBase? GetAsset(string key) => assetRegistry.GetValueOrDefault(key)?.Get<TGame>();

    public virtual List<string>? GetCharacterNames() => assetRegistry.Count == 0 ? null : [.. assetRegistry.Keys];

    public virtual List<TBase> GetAssets() => [.. assetRegistry.Values.Select(static t => t.Get<TBase>()).OfType<TBase>()];

    public virtual bool ContainsKey(string key) => assetRegistry.ContainsKey(key);

    public virtual bool Remove(string key) => assetRegistry.Remove(key);

    /// <summary>Returns the key of a template, or null if the template shouldn't be listed.</summary>
    protected virtual string? KeyOf(Template template) => template.Path[(template.Path.LastIndexOf('/') + 1)..];
}
