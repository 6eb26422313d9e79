namespace Fernhallow;

/// <summary>An authoring tool offers the inventories for this field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class InventoryAttribute : Attribute;

/// <summary>An authoring tool offers the items for this field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class InventoryItemAttribute : Attribute;

[CustomAssetCreationInfo(typeof(InventoryData))]
public sealed class InventoryDataCreationInfo : AssetCreationInfo;

[CustomAssetCreationInfo(typeof(InventoryItemData))]
public sealed class InventoryItemDataCreationInfo : AssetCreationInfo;
