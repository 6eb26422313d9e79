namespace Fernhallow;

/// <summary>Lists all dialogue assets of one kind by their keys.</summary>
/// <typeparam name="TBase">The kind that the flowcharts know.</typeparam>
/// <typeparam name="TGame">The game's own kind of it, of which assets are listed.</typeparam>
public abstract class BaseAssetRecord<TBase, TGame>(string folder) : DataAsset, IAssetRecord where TBase : Component where TGame : TBase
{
    public Dictionary<string, Template> assetRegistry { get; private set; } = new(StringComparer.Ordinal);

    bool IAssetRecord.IsListed => assetRegistry.Count > 0;

    public virtual bool RecordIsEmpty => assetRegistry.Count == 0;

    /// <summary>Looks again at what lies in the folder.</summary>
    public virtual void Refresh()
    {
        assetRegistry = new Dictionary<string, Template>(StringComparer.Ordinal);
        foreach (var template in Resources.LoadAll<Template>(folder))
        {
            if (KeyOf(template) is { } key && !assetRegistry.TryAdd(key, template))
                Log.Warning($"\"{key}\" lies in {folder} twice; the first one counts.");
        }
    }

    public virtual TBase? GetAssetByKey(string key) => GetAsset(key);

    public virtual void AddToRecord(string name, Template asset) => assetRegistry[name] = asset;

    public virtual TBase? GetAsset(string key) => assetRegistry.GetValueOrDefault(key)?.Get<TGame>();

    public virtual List<string>? GetCharacterNames() => assetRegistry.Count == 0 ? null : [.. assetRegistry.Keys];

    public virtual List<TBase> GetAssets() => [.. assetRegistry.Values.Select(static t => t.Get<TBase>()).OfType<TBase>()];

    public virtual bool ContainsKey(string key) => assetRegistry.ContainsKey(key);

    public virtual bool Remove(string key) => assetRegistry.Remove(key);

    /// <summary>The name under which a template is listed, or null for one that isn't.</summary>
    protected virtual string? KeyOf(Template template) => template.Path[(template.Path.LastIndexOf('/') + 1)..];
}
