/*
 * Outcome of SetButtonState for a store card; BoughtMaxTimes takes precedence over Blocked.
 */
namespace Fernhallow;

public enum BuildingBuyButtonState
{
    None,
    Blocked,
    Buyable,
    BoughtMaxTimes,
}
