namespace Fernhallow;

/// <summary>Kinds of inventories. Folders have the same names.</summary>
public enum eInventoryType
{
    None,
}

/// <summary>Folders in which authoring tools save their files.</summary>
public static class NarrativeEnginePaths
{
    public const string FullResourcesFolderPath = "Assets/NarrativeEngine/Resources";
    public const string FullScriptableObjectsFolderPath = FullResourcesFolderPath + "/ScriptableObjects";

    public static string GetItemsScriptableObjectPath(eInventoryType inventoryType) => $"ScriptableObjects/Inventory/{inventoryType}";
}

/// <summary>Names of preferences.</summary>
public static class NPrefsDefinitions
{
    public static string INVENTORY_ITEM(int itemId) => $"INVENTORY_ITEM_{itemId.ToInvariant()}";
}
