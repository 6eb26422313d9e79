namespace Fernhallow;

/// <summary>Saved: which clothes the player has.</summary>
public sealed class ClothesInventorySaveData
{
    public bool HasDiscoveredNewClothes;
    public List<ClothesInventoryData> Inventory = [];
}

/// <summary>Saved: how many copies there are of one piece; −1 for as many as one likes.</summary>
public sealed class ClothesInventoryData
{
    public string ClothesID = "";
    public int ClothesAmount;
}
