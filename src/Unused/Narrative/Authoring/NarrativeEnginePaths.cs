namespace Fernhallow;

/// <summary>Kinds of inventories, as folders are called after them.</summary>
public enum eInventoryType
{
    None,
}

/// <summary>Where authoring tools keep what they make.</summary>
public static class NarrativeEnginePaths
{
    public const string FullResourcesFolderPath = "Assets/NarrativeEngine/Resources";
    public const string FullScriptableObjectsFolderPath = FullResourcesFolderPath + "/ScriptableObjects";

    public static string GetItemsScriptableObjectPath(eInventoryType inventoryType) => $"ScriptableObjects/Inventory/{inventoryType}";
}

/// <summary>Keys of the preferences.</summary>
public static class NPrefsDefinitions
{
    public static string INVENTORY_ITEM(int itemId) => $"INVENTORY_ITEM_{itemId.ToInvariant()}";
}
