namespace Fernhallow;

/// <summary>Something to wear: how it looks, who may wear it, how rare it is and what a copy of it costs.</summary>
public abstract class StoreClotheItemData(ClothesCategoryType category) : DataAsset, IDropTableEntry
{
    private double _weight = -1;

    public required string ClothesID { get; set; }

    /// <summary>The drawing with all parts of it; empty for what isn't seen, such as no hat.</summary>
    public string Drawing { get; init; } = "";
    public string NameKey { get; init; } = "";

    /// <summary>Its pictures by the category that they cover, all under <see cref="LabelKey"/>.</summary>
    public SpriteLibrary SpriteLibrary { get => field ??= WearableLibrary.Read(Drawing); set; }
    public string LabelKey { get => field ??= WearableLibrary.LabelOf(Drawing); set; }

    /// <summary>The picture of a piece that is drawn as one.</summary>
    public Sprite? AccesorySprite { get => field ??= Sprites.Parts(Drawing) is [var only] ? only : null; set; }

    public ClothesCategoryType ClothesCategory { get; set; } = category;
    public required ItemRarity Rarity { get; init; }
    public ClothesAvailabilty Availabilty { get; init; } = ClothesAvailabilty.Both;

    public virtual Sprite? Icon => Sprites.Find("icon-" + Drawing);

    public virtual CurrencyType CurrencyType => CurrencyType.None;
    public virtual int Price => 0;

    public string EntryId => ClothesID;

    /// <summary>That of its rarity, until a draw gives it another one.</summary>
    public double Weight { get => _weight >= 0 ? _weight : _weight = Rarity.Probability; set => _weight = value; }

    public DropState Drop { get; } = new();

    public override string ToString() => ToString(0);

    public string ToString(int indentationlevel) => DropTable.Describe(this, indentationlevel);
}

/// <summary>What stands in a price table.</summary>
public abstract class PricedClotheItemData(ClothesCategoryType category) : StoreClotheItemData(category)
{
    public sealed override CurrencyType CurrencyType =>
        WardrobePrices.CurrencyOf(ClothesID, myBalanceData, "Currency Type is None, check: ");

    public sealed override int Price => myBalanceData.BuyPrice;

    protected abstract WardrobeDataDefinition myBalanceData { get; }

    protected static BalanceReferencesData Balance => BalanceReferencesData.LoadFromResources();
}
