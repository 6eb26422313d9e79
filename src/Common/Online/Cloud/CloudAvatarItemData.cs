namespace Fernhallow;

/// <summary>A saved variable about the player's figure or clothes.</summary>
public sealed class CloudAvatarItemData
{
    public string itemGUID = "";
    public string value = "";

    public override string ToString() => $"itemGUID: {itemGUID}, value: {value}";
}
