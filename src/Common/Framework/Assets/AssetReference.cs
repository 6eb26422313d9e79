namespace Fernhallow;

/// <summary>A data asset to which saves refer by its id.</summary>
public abstract class AssetReference : DataAsset
{
    public abstract string ID { get; set; }

    public abstract bool ValidateAsset();
}

/// <summary>The data assets of one category.</summary>
public sealed record CategoryAssetReferences(string category, List<AssetReference> assetReferences);

/// <summary>Keys of the categories in the building store.</summary>
public static class BuildingCategoriesKeys
{
    public const string TaskBuildingKey = "TaskBuilding";
    public const string RestingStationKey = "RestingStation";
    public const string SpecialBuildingKey = "SpecialBuilding";
}
