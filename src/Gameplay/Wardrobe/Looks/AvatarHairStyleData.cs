namespace Fernhallow;

/// <summary>The category of a further part of a style.</summary>
public readonly record struct SubHairData(int Index, string SubHairCategoryName);

public sealed class AvatarHairStyleData : AvatarLookData
{
    /// <summary>The drawing with fringe, sides and back.</summary>
    public required string Drawing { get; init; }

    /// <summary>Its pictures by the part of the head that they cover, all under <see cref="LabelKey"/>.</summary>
    public SpriteLibrary SpriteLibrary => field ??= WearableLibrary.Read(Drawing);
    public string LabelKey => WearableLibrary.LabelOf(Drawing);
    public HairStyleCategoryType HairStyleCategory => HairStyleCategoryType.Hair_Tp_1;

    /// <summary>What falls down the back, and what stands on top.</summary>
    public IReadOnlyList<SubHairData> SubHairData { get; init; } = [new(0, WearableLibrary.BackHair), new(1, WearableLibrary.TopHair)];

    public Sprite? Icon => Sprites.Find("icon-" + Drawing);

    public override AvatarLookType LookType => AvatarLookType.HairStyle;
    public override CurrencyType CurrencyType => WardrobePrices.CurrencyOf(ID, Row, "Currency Type is None for HairStyle, check: ");
    public override int Price => Row.BuyPrice;

    private HairStylesDataDefinition Row => field ??= Balance.HairStylesData[ID];
}
