/*
 * Lets a DropTable select looks at random, with the ID of a look as the entry id that is compared
 * with the excluded ids.
 */
namespace Fernhallow;

public enum AvatarLookType
{
    None,
    SkinColor,
    HairColor,
    HairStyle,
}

/// <summary>Look of the player's figure: a hair style, a hair colour or a skin colour.</summary>
public abstract class AvatarLookData : AssetReference, IDropTableEntry
{
    /// <summary>
    /// Negative as long as no weight was set or read.
    /// </summary>
    private double _weight = -1;

    public required override string ID { get; set; }
    public ItemRarity Rarity { get; init; } = ItemRarity.Of(nameof(Fernhallow.Rarity.Common));
    public bool IsPremium { get; init; }
    public virtual AvatarLookType LookType => AvatarLookType.None;
    public virtual CurrencyType CurrencyType => CurrencyType.None;
    public virtual int Price => 0;

    public string EntryId => ID;
    /// <summary>
    /// The first read without a set weight stores the probability of the rarity. DropTable.Add
    /// overwrites it for each draw. A weight of 0 counts as set, so it doesn't fall back to the
    /// rarity.
    /// </summary>
    public double Weight { get => _weight >= 0 ? _weight : _weight = Rarity.Probability; set => _weight = value; }

    protected static BalanceReferencesData Balance => BalanceReferencesData.LoadFromResources();

    public override bool ValidateAsset() => throw new NotSupportedException();

    public DropState Drop { get; } = new();

    public override string ToString() => ToString(0);

    public string ToString(int indentationlevel) => DropTable.Describe(this, indentationlevel);
}
