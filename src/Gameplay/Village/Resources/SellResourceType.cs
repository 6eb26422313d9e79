/*
 * Tells how goods were sold; SwipeToSell counts only ByClick sales towards its hint.
 */
namespace Fernhallow;

public enum SellResourceType
{
    None,
    ByClick,
    ByTime,
    ForcedSell,
}
