namespace Fernhallow;

/// <summary>Kind of item in a box of the style store.</summary>
public enum LooksBoxItem
{
    HairColor,
    HairStyle,
    Accesory,
}

/// <summary>Probability with which a box of the style store gives one kind of item.</summary>
public sealed class LookBoxItemRatios : IDropTableEntry
{
    public LooksBoxItem ItemType { get; init; }
    public float Probability { get; set; }

    public string EntryId => ItemType.ToString();
    public double Weight { get => Probability; set => Probability = (float)value; }
    public DropState Drop { get; } = new();

    public string ToString(int indentationlevel) => DropTable.Describe(this, indentationlevel);
}
