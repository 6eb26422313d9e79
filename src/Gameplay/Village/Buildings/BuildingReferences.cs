namespace Fernhallow;

/// <summary>Finds the buildings among all registered assets.</summary>
public static class BuildingReferences
{
    /// <summary>Every kind of building, in the order in which they are registered.</summary>
    public static List<BuildingData> GetBuildingsData(this AssetReferencesManager manager) => [.. manager.GetAssetsByType<BuildingData>()];

    /// <summary>The same of one category.</summary>
    /// <param name="category">One of <see cref="BuildingCategoriesKeys"/>.</param>
    internal static List<BuildingData> GetBuildingsData(this AssetReferencesManager manager, string category) =>
        [.. manager.ReferencesData.GetAssetReferencesByCategory(category).OfType<BuildingData>()];
}
