namespace Fernhallow;

public sealed class AvatarHairColorData : AvatarLookData
{
    public Color hairColor { get; init; } = Color.White;

    /// <summary>Colour of the highlights that separate the locks of dark hair. Clear for all other hair.</summary>
    public Color Shine { get; init; } = Color.Clear;

    public override AvatarLookType LookType => AvatarLookType.HairColor;
    public override CurrencyType CurrencyType => WardrobePrices.CurrencyOf(ID, Row, "Currency Type is None for HairColor, check: ");
    public override int Price => Row.BuyPrice;

    private HairColorsDataDefinition Row => field ??= Balance.HairColorsData[ID];
}
