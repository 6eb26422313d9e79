namespace Fernhallow;

/// <summary>A saved number by which players know their village.</summary>
public sealed class CloudItemsData
{
    public string itemGUID = "";
    public string value = "";

    /// <summary>Means something only on the device that wrote it.</summary>
    public ItemIcon? icon;

    /// <summary>Key of what stands behind the number.</summary>
    public string verbanixID = "";

    public override string ToString() =>
        $"{nameof(itemGUID)}: {itemGUID}, {nameof(value)}: {value}, {nameof(icon)}: {icon?.Picture}, {nameof(verbanixID)}: {verbanixID}";
}

/// <summary>A picture in a record: there it is a mere number.</summary>
public sealed class ItemIcon(string picture) : DataAsset
{
    public string Picture => picture;
}
