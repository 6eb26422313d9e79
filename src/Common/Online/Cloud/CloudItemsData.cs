namespace Fernhallow;

/// <summary>A saved value by which players recognise their village, such as the number of coins.</summary>
public sealed class CloudItemsData
{
    public string itemGUID = "";
    public string value = "";

    /// <summary>The icon of the value. It is valid only on the device that saved it.</summary>
    public ItemIcon? icon;

    /// <summary>Text key for the name of the value.</summary>
    public string verbanixID = "";

    public override string ToString() =>
        $"{nameof(itemGUID)}: {itemGUID}, {nameof(value)}: {value}, {nameof(icon)}: {icon?.Picture}, {nameof(verbanixID)}: {verbanixID}";
}

/// <summary>The icon of a value. A saved record contains only a number for it.</summary>
public sealed class ItemIcon(string picture) : DataAsset
{
    public string Picture => picture;
}
