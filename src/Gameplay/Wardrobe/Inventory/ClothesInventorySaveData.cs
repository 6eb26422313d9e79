namespace Fernhallow;

/// <summary>Saved clothes that the player owns.</summary>
public sealed class ClothesInventorySaveData
{
    public bool HasDiscoveredNewClothes;
    public List<ClothesInventoryData> Inventory = [];
}

/// <summary>Saved number of copies of one piece of clothing; −1 means unlimited.</summary>
public sealed class ClothesInventoryData
{
    public string ClothesID = "";
    public int ClothesAmount;
}
