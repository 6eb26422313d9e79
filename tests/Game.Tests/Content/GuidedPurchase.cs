namespace Fernhallow.Tests;

/// <summary>The player is led to one building, the first one that says so in its balance table, and the way there is written.</summary>
public sealed class GuidedPurchase : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        var marked = ((string[])["task-buildings", "rest-stations", "special-buildings"]).SelectMany(TableFile.Read)
            .Where(static r => r.Text("isTutorialized") == "TRUE").ToDictionary(static r => r.Text("id"), static r => r.SourceLocation);
        var ways = Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials;
        var taught = AssetReferencesData.Instance!.AllAssets.OfType<BuildingData>().FirstOrDefault(static b => b.IsTutorialized);
        if (taught?.NeededBuilding != null) yield return $"{marked[taught.ID]}: nobody is led to what has to wait for another building";
        if (taught != null && ways.All(w => w.idBuilding != taught.ID))
            yield return $"{marked[taught.ID]}: BuildingsTutorialsData.json knows no way there";
        foreach (var (id, place) in marked.Where(m => m.Key != taught?.ID))
            yield return $"{place}: nobody is led to {id}, since the guide ends with {taught?.ID}";
        foreach (var way in ways.Where(w => w.idBuilding != taught?.ID))
            yield return $"BuildingsTutorialsData.json: nobody is led to {way.idBuilding}";
    }
}
