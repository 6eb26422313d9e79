/*
 * Tells the ways of selling a resource apart; None is the default.
 */
namespace Fernhallow.Village;

public enum SellResourceType
{
    None,
    ByClick,
    ByTime,
    ForcedSell,
}
