using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>Kind of an <see cref="InventoryData"/>.</summary>
public sealed class InventoryType : Enumeration
{
    public static readonly InventoryType None = new(0, "None");

    private InventoryType(int id, string name) : base(id, name) { }

    public override Type Type => typeof(InventoryType);
}

/// <summary>A group of items that belong together, such as the goods of one trader.</summary>
public class InventoryData : DataAsset
{
    [Holds("saved")]
    public required int ID { get; init; }
    [Holds("saved")]
    public required string UniqueID { get; init; }
    public required string DataName { get; init; }
    public required IReadOnlyList<InventoryItemData> Items { get; init; }

    [JsonIgnore]
    public InventoryType InventoryType { get; init; } = InventoryType.None;

    public Guid UniqueGUID => field != Guid.Empty ? field : field = NCurrency.Parse(UniqueID);
}
