/*
 * Tells how a buy button stands; None is the default value.
 */
namespace Fernhallow.Village;

public enum BuildingBuyButtonState
{
    None,
    Blocked,
    Buyable,
    BoughtMaxTimes,
}
