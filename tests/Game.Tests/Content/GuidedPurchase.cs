/*
 * Compares three sources, the rows marked in the balance tables, the loaded building assets and
 * the list of tutorials, and reports where they disagree about the one guided building.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Checks the guided purchase. It leads to a single building, the first one marked in the balance tables, and its steps must exist.
/// </summary>
public sealed class GuidedPurchase : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        // Maps each marked id to its row for the messages below; ToDictionary throws if an id is
        // marked twice.
        var marked = ((string[])["task-buildings", "rest-stations", "special-buildings"]).SelectMany(TableFile.Read)
            .Where(static r => r.Text("isTutorialized") == "TRUE").ToDictionary(static r => r.Text("id"), static r => r.SourceLocation);
        var purchases = Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials;
        // The order of AllAssets decides which building counts when several are marked.
        var guided = AssetReferencesData.Instance!.AllAssets.OfType<BuildingData>().FirstOrDefault(static b => b.IsTutorialized);
        if (guided?.NeededBuilding != null) yield return $"{marked[guided.ID]}: a guided purchase can't wait for another building";
        if (guided != null && purchases.All(w => w.idBuilding != guided.ID))
            yield return $"{marked[guided.ID]}: BuildingsTutorialsData.json has no guided purchase for it";
        // If no asset is marked, guided is null, so this reports every marked row and the next
        // loop every purchase.
        foreach (var (id, place) in marked.Where(m => m.Key != guided?.ID))
            yield return $"{place}: there is no guided purchase of {id}, because only {guided?.ID} can have one";
        foreach (var purchase in purchases.Where(w => w.idBuilding != guided?.ID))
            yield return $"BuildingsTutorialsData.json: the guided purchase of {purchase.idBuilding} never starts";
    }
}
