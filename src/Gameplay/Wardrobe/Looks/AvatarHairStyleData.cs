namespace Fernhallow;

/// <summary>Category of an additional part of a hair style.</summary>
public readonly record struct SubHairData(int Index, string SubHairCategoryName);

public sealed class AvatarHairStyleData : AvatarLookData
{
    /// <summary>Name of the drawing, which contains the fringe, the sides and the back of the hair.</summary>
    public required string Drawing { get; init; }

    /// <summary>Sprites of the hair by the part of the head that they cover. All of them have the label <see cref="LabelKey"/>.</summary>
    public SpriteLibrary SpriteLibrary => field ??= WearableLibrary.Read(Drawing);
    public string LabelKey => WearableLibrary.LabelOf(Drawing);
    public HairStyleCategoryType HairStyleCategory => HairStyleCategoryType.Hair_Tp_1;

    /// <summary>Additional parts of the hair style: the hair at the back, and the hair on top of the head.</summary>
    public IReadOnlyList<SubHairData> SubHairData { get; init; } = [new(0, WearableLibrary.BackHair), new(1, WearableLibrary.TopHair)];

    public Sprite? Icon => Sprites.Find("icon-" + Drawing);

    public override AvatarLookType LookType => AvatarLookType.HairStyle;
    public override CurrencyType CurrencyType => WardrobePrices.CurrencyOf(ID, Row, "Currency Type is None for HairStyle, check: ");
    public override int Price => Row.BuyPrice;

    private HairStylesDataDefinition Row => field ??= Balance.HairStylesData[ID];
}
