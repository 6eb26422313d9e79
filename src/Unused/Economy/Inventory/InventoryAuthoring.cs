namespace Fernhallow;

/// <summary>Tells an authoring tool to offer the inventories for this field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class InventoryAttribute : Attribute;

/// <summary>Tells an authoring tool to offer the items of inventories for this field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class InventoryItemAttribute : Attribute;

[CustomAssetCreationInfo(typeof(InventoryData))]
public sealed class InventoryDataCreationInfo : AssetCreationInfo;

[CustomAssetCreationInfo(typeof(InventoryItemData))]
public sealed class InventoryItemDataCreationInfo : AssetCreationInfo;
