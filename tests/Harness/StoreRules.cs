/*
 * Drives the store through its own buttons and compares what the windows show with the plots,
 * coins and areas of the running game. Test opens the store with Enter, goes through the tabs and
 * passes each buyable card to Buy, which tries the purchase and backs out of it. Errors travel as
 * strings, where an empty one means success, and the first error ends the check with the windows
 * left as they are. The game must already run with its village loaded, because its state is read
 * through shared instances and time passes only through the caller's wait.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Checks the building store in any state of a village. The store must open if a plot is free, and otherwise offer land first. Each card
/// must sell its building or say what is missing.
/// </summary>
internal static class StoreRules
{
    private static readonly BuildingType[] _tabs = [BuildingType.TaskBuilding, BuildingType.RestStation, BuildingType.SpecialBuilding];

    private static MenuController Menu => MenuController.Instance;
    private static PlaceableObjects_Builder Builder => PlaceableObjects_Builder.Instance;
    private static CurrencyData Money => CurrencyManager.Data;
    private static GridArea? NextArea => GridAreas_StateController.Instance.GetNextAreaToUnlock();

    /// <summary>
    /// Depends on the building's size and content mask, so a large building can lack room although
    /// a single plot is free.
    /// </summary>
    private static bool HasRoom(BuildingData kind) => Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask) != null;

    /// <summary>Opens the store and taps every card. All purchases are cancelled.</summary>
    /// <param name="wait">Runs the game for a number of seconds.</param>
    /// <returns>The first error; empty when there is none.</returns>
    internal static string Test(Action<float> wait)
    {
        if (Enter(wait) != (BuildingStoreButton.HasNoPlot && NextArea != null))
            return BuildingStoreButton.HasNoPlot ? "No plot is free, but no area is offered." : "An area is offered, but a plot is free.";
        if (Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID) is not BuildingStoreUI store || !Menu.IsWindowShowing(store.ID))
            return "The store doesn't open.";
        var isSomethingLeft = false;
        foreach (var tab in _tabs)
        {
            store.ChangeTab(tab);
            // Iterates over a copy, so the loop stays valid if a purchase or reopening the store
            // changes the list.
            foreach (var card in store.BuyButtons.ToArray())
            {
                // Locked cards count as well: only a building bought the maximum number of times
                // leaves nothing to build.
                isSomethingLeft |= card.buttonState != BuildingBuyButtonState.BoughtMaxTimes;
                if (card.buttonState == BuildingBuyButtonState.Buyable && Buy(store, card, wait) is { Length: > 0 } error) return error;
                if (card is { buttonState: BuildingBuyButtonState.Blocked, NeededText.Text.Length: 0 })
                    return card.BuildingData!.ID + " is locked, but its card gives no reason.";
                // A purchase may have closed the store, so it is reopened on the same tab before
                // the next card.
                if (Menu.IsWindowShowing(store.ID)) continue;
                Enter(wait);
                store.ChangeTab(tab);
            }
        }
        var messages = store.Owner.GetBelow<BuildingBuyButton>().First(static c => c.BuildingData == null).FinalMessages;
        Menu.GoBack();
        wait(1);
        // With every building bought but one area still to unlock, the card must not say that
        // everything is built.
        return messages.Complete.Active == (!isSomethingLeft && NextArea == null) ? ""
            : "The last card " + (messages.Complete.Active ? "says that everything is built." : "announces more buildings.");
    }

    /// <summary>Opens the store.</summary>
    /// <returns>Whether the game offered land first.</returns>
    private static bool Enter(Action<float> wait)
    {
        Scenes.Find<BuildingStoreButton>()!.OnClick();
        wait(0.5f);
        if (!Menu.IsWindowShowing(WindowIDs.EXPAND_FOREST_WINDOW_ID)) return false;
        // Leaves the land offer through its shelves button, since Test expects the store to be
        // showing afterwards.
        if (Scenes.Find<ExpandForestUI>()!.Shelves is { ActiveInScene: true } shelves) shelves.Button().Click();
        wait(1);
        return true;
    }

    private static string Buy(BuildingStoreUI store, BuildingBuyButton card, Action<float> wait)
    {
        var kind = card.BuildingData!;
        card._BuyButton.Click();
        // Room is checked before coins, so a building that lacks both must show the reason for the
        // missing room.
        if (!HasRoom(kind))
            return store.Reason.Active && store.Reason.Label().Text.Length > 0 ? "" : kind.ID + " has no room, but no message says so.";
        if (!Money.HasEnoughCoins(kind.Price))
        {
            // Read right after the click, before the game runs on and the window is closed.
            var message = Shortage.MissingText;
            var isHelped = Menu.IsWindowShowing(WindowIDs.GEM_STORE_WINDOW_ID);
            wait(0.5f);
            Menu.GoBack();
            wait(1);
            return isHelped && message.Length > 0 ? "" : kind.ID + " is too expensive, but no message says how many coins are missing.";
        }
        if (!Builder.IsBuildingMode) return kind.ID + " is affordable and has room, but can't be bought.";
        wait(0.5f);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonCancelPlace();
        wait(0.5f);
        return "";
    }
}
