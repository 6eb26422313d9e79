namespace Fernhallow;

/// <summary>What a looks box can give.</summary>
public enum LooksBoxItem
{
    HairColor,
    HairStyle,
    Accesory,
}

/// <summary>How likely a looks box gives a thing of one kind.</summary>
public sealed class LookBoxItemRatios : IDropTableEntry
{
    public LooksBoxItem ItemType { get; init; }
    public float Probability { get; set; }

    public string EntryId => ItemType.ToString();
    public double Weight { get => Probability; set => Probability = (float)value; }
    public DropState Drop { get; } = new();

    public string ToString(int indentationlevel) => DropTable.Describe(this, indentationlevel);
}
