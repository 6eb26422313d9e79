/*
 * Reads the folder again at each GetAssetByKey or GetKeys, whereas GetAsset and ContainsKey use
 * the registry as it stands.
 */
namespace Fernhallow;

public sealed class FlowchartAssetRecord() : BaseAssetRecord<Flowchart, ZeltFlowchart>(FlowchartFile.Folder)
{
    public static IReadOnlyList<ZeltFlowchart> GetFlowcharts() =>
        [.. Resources.LoadAll<Template>(FlowchartFile.Folder).Select(static t => t.Get<ZeltFlowchart>()).OfType<ZeltFlowchart>()];

    public override Flowchart? GetAssetByKey(string key)
    {
        Refresh();
        return GetAsset(key);
    }

    /// <summary>
    /// NarrativeAssets.GetActiveFlowchart needs this refresh, because it reads assetRegistry
    /// directly afterwards.
    /// </summary>
    public IReadOnlyCollection<string> GetKeys()
    {
        Refresh();
        return assetRegistry.Keys;
    }
}
