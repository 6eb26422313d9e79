namespace Fernhallow;

/// <summary>Finds kinds of buildings among the registered assets.</summary>
public static class BuildingReferences
{
    /// <summary>Returns all kinds of buildings in the order of their registration.</summary>
    public static List<BuildingData> GetBuildingsData(this AssetReferencesManager manager) => [.. manager.GetAssetsByType<BuildingData>()];

    /// <summary>Returns all kinds of buildings in one category.</summary>
    /// <param name="category">One of <see cref="BuildingCategoriesKeys"/>.</param>
    internal static List<BuildingData> GetBuildingsData(this AssetReferencesManager manager, string category) =>
        [.. manager.ReferencesData.GetAssetReferencesByCategory(category).OfType<BuildingData>()];
}
