namespace Fernhallow;

/// <summary>Saved: which looks the player has.</summary>
public sealed class LooksInventorySaveData
{
    public bool HasDiscoveredNewHairStyle;
    public bool HasDiscoveredNewHairColor;
    public List<HairColorsInventoryData> HairColorInventory = [];
    public List<HairStylesInventoryData> HairStyleInventory = [];
}

public sealed class HairColorsInventoryData
{
    public string HairColorID = "";
}

public sealed class HairStylesInventoryData
{
    public string HairStyleID = "";
}
