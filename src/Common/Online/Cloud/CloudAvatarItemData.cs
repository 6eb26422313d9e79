namespace Fernhallow;

/// <summary>A saved record about the player's figure.</summary>
public sealed class CloudAvatarItemData
{
    public string itemGUID = "";
    public string value = "";

    public override string ToString() => $"itemGUID: {itemGUID}, value: {value}";
}
