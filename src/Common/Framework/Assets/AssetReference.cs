namespace Fernhallow;

/// <summary>A data asset that a save names by its id.</summary>
public abstract class AssetReference : DataAsset
{
    public abstract string ID { get; set; }

    public abstract bool ValidateAsset();
}

/// <summary>Assets that are listed together.</summary>
public sealed record CategoryAssetReferences(string category, List<AssetReference> assetReferences);

/// <summary>The categories that the building store lists.</summary>
public static class BuildingCategoriesKeys
{
    public const string TaskBuildingKey = "TaskBuilding";
    public const string RestingStationKey = "RestingStation";
    public const string SpecialBuildingKey = "SpecialBuilding";
}
