using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>Kinds of inventories.</summary>
public sealed class InventoryType : Enumeration
{
    public static readonly InventoryType None = new(0, "None");

    private InventoryType(int id, string name) : base(id, name) { }

    public override Type Type => typeof(InventoryType);
}

/// <summary>Things that belong together.</summary>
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
