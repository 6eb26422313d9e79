namespace Fernhallow;

/// <summary>Piece of clothing, with its drawing, its rarity, its price and the figures that can wear it.</summary>
public abstract class StoreClotheItemData(ClothesCategoryType category) : DataAsset, IDropTableEntry
{
    private double _weight = -1;

    public required string ClothesID { get; set; }

    /// <summary>Name of the drawing. Empty if the item is invisible, such as "no hat".</summary>
    public string Drawing { get; init; } = "";

    /// <summary>
    /// Sprites of the piece of clothing, by the category that they cover. All of them have the label <see cref="LabelKey"/>.
    /// </summary>
    public SpriteLibrary SpriteLibrary { get => field ??= WearableLibrary.Read(Drawing); set; }
    public string LabelKey { get => field ??= WearableLibrary.LabelOf(Drawing); set; }

    /// <summary>Sprite of a piece of clothing that consists of a single image. Null for all others.</summary>
    public Sprite? AccesorySprite { get => field ??= Sprites.Parts(Drawing) is [var only] ? only : null; set; }

    public ClothesCategoryType ClothesCategory { get; set; } = category;
    public required ItemRarity Rarity { get; init; }
    public ClothesAvailabilty Availabilty { get; init; } = ClothesAvailabilty.Both;

    public virtual Sprite? Icon => Sprites.Find("icon-" + Drawing);

    public virtual CurrencyType CurrencyType => CurrencyType.None;
    public virtual int Price => 0;

    public string EntryId => ClothesID;

    /// <summary>Weight in random selections. By default it is the weight of the rarity.</summary>
    public double Weight { get => _weight >= 0 ? _weight : _weight = Rarity.Probability; set => _weight = value; }

    public DropState Drop { get; } = new();

    public override string ToString() => ToString(0);

    public string ToString(int indentationlevel) => DropTable.Describe(this, indentationlevel);
}

/// <summary>Piece of clothing with a price from the balance tables.</summary>
public abstract class PricedClotheItemData(ClothesCategoryType category) : StoreClotheItemData(category)
{
    public sealed override CurrencyType CurrencyType =>
        WardrobePrices.CurrencyOf(ClothesID, myBalanceData, "Currency Type is None, check: ");

    public sealed override int Price => myBalanceData.BuyPrice;

    protected abstract WardrobeDataDefinition myBalanceData { get; }

    protected static BalanceReferencesData Balance => BalanceReferencesData.LoadFromResources();
}
