namespace Fernhallow;

/// <summary>Saved hair styles and hair colours that the player owns.</summary>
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
