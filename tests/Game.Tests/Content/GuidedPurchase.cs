namespace Fernhallow.Tests;

/// <summary>
/// Checks the guided purchase. It leads to a single building, the first one marked in the balance tables, and its steps must exist.
/// </summary>
public sealed class GuidedPurchase : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        var marked = ((string[])["task-buildings", "rest-stations", "special-buildings"]).SelectMany(TableFile.Read)
            .Where(static r => r.Text("isTutorialized") == "TRUE").ToDictionary(static r => r.Text("id"), static r => r.SourceLocation);
        var purchases = Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials;
        var guided = AssetReferencesData.Instance!.AllAssets.OfType<BuildingData>().FirstOrDefault(static b => b.IsTutorialized);
        if (guided?.NeededBuilding != null) yield return $"{marked[guided.ID]}: nobody is led to what has to wait for another building";
        if (guided != null && purchases.All(w => w.idBuilding != guided.ID))
            yield return $"{marked[guided.ID]}: BuildingsTutorialsData.json knows no way there";
        foreach (var (id, place) in marked.Where(m => m.Key != guided?.ID))
            yield return $"{place}: nobody is led to {id}, since the guide ends with {guided?.ID}";
        foreach (var purchase in purchases.Where(w => w.idBuilding != guided?.ID))
            yield return $"BuildingsTutorialsData.json: nobody is led to {purchase.idBuilding}";
    }
}
