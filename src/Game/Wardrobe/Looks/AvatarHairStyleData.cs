/*
 * Describes one hair style, with its price and currency taken from the balance row for its ID.
 */
using Fernhallow.Village;

namespace Fernhallow.Wardrobe;

public sealed class AvatarHairStyleData : AvatarLookData
{
    private WardrobeDataDefinition? _myBalanceData;

    /// <summary>The drawing with fringe, sides and back.</summary>
    public required string Drawing { get; init; }

    /// <summary>
    /// A Drawing of "bob" looks for "icon-bob"; null if there is no such picture.
    /// </summary>
    public Picture? Icon => Pictures.Find("icon-" + Drawing);

    public override AvatarLookType LookType => AvatarLookType.HairStyle;
    public override CurrencyType CurrencyType => WardrobePrices.CurrencyOf(ID, Row, "Currency Type is None for HairStyle, check: ");
    public override int Price => Row.BuyPrice;

    /// <summary>
    /// Looked up when a price or currency is first asked for, then kept.
    /// </summary>
    private WardrobeDataDefinition Row => _myBalanceData ??= Balance.HairStylesData[ID];
}
