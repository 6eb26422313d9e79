namespace Fernhallow.Tests;

/// <summary>What the store promises in every state of a village: it opens as long as a plot is free, or else offers land first, and each
/// card is sold, or says what is missing.</summary>
internal static class StoreRules
{
    private static readonly BuildingType[] _tabs = [BuildingType.TaskBuilding, BuildingType.RestStation, BuildingType.SpecialBuilding];

    private static MenuController Menu => MenuController.Instance;
    private static PlaceableObjects_Builder Builder => PlaceableObjects_Builder.Instance;
    private static CurrencyData Money => CurrencyManager.Data;
    private static GridArea? NextArea => GridAreas_StateController.Instance.GetNextAreaToUnlock();

    private static bool HasRoom(BuildingData kind) => Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask) != null;

    /// <summary>Taps the door and every card. Nothing is bought.</summary>
    /// <param name="wait">Lets so many seconds pass.</param>
    /// <returns>What a player would complain about; empty when all is well.</returns>
    internal static string Test(Action<float> wait)
    {
        if (Enter(wait) != (BuildingStoreButton.HasNoPlot && NextArea != null))
            return BuildingStoreButton.HasNoPlot ? "Every plot is taken, and no land is offered." : "Land is offered, and a plot is free.";
        if (Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID) is not BuildingStoreUI store || !Menu.IsWindowShowing(store.ID))
            return "The store doesn't open.";
        var isSomethingLeft = false;
        foreach (var tab in _tabs)
        {
            store.ChangeTab(tab);
            foreach (var card in store.BuyButtons.ToArray())
            {
                isSomethingLeft |= card.buttonState != BuildingBuyButtonState.BoughtMaxTimes;
                if (card.buttonState == BuildingBuyButtonState.Buyable && Buy(store, card, wait) is { Length: > 0 } fault) return fault;
                if (card is { buttonState: BuildingBuyButtonState.Blocked, NeededText.Text.Length: 0 })
                    return card.BuildingData!.ID + " is locked, and nobody knows why.";
                if (Menu.IsWindowShowing(store.ID)) continue;
                Enter(wait);
                store.ChangeTab(tab);
            }
        }
        var says = store.Owner.GetBelow<BuildingBuyButton>().First(static c => c.BuildingData == null).FinalMessages;
        Menu.GoBack();
        wait(1);
        return says.Complete.Active == (!isSomethingLeft && NextArea == null) ? ""
            : "The last card " + (says.Complete.Active ? "says that nothing is missing." : "promises more.");
    }

    /// <returns>Whether the way led through an offer of land.</returns>
    private static bool Enter(Action<float> wait)
    {
        Scenes.Find<BuildingStoreButton>()!.OnClick();
        wait(0.5f);
        if (!Menu.IsWindowShowing(WindowIDs.EXPAND_FOREST_WINDOW_ID)) return false;
        if (Scenes.Find<ExpandForestUI>()!.Shelves is { ActiveInScene: true } shelves) shelves.Button().Click();
        wait(1);
        return true;
    }

    private static string Buy(BuildingStoreUI store, BuildingBuyButton card, Action<float> wait)
    {
        var kind = card.BuildingData!;
        card._BuyButton.Click();
        if (!HasRoom(kind)) return store.Reason.Active && store.Reason.Label().Text.Length > 0 ? "" : kind.ID + " has no room, silently.";
        if (!Money.HasEnoughCoins(kind.Price))
        {
            var says = Shortage.MissingText;
            var isHelped = Menu.IsWindowShowing(WindowIDs.GEM_STORE_WINDOW_ID);
            wait(0.5f);
            Menu.GoBack();
            wait(1);
            return isHelped && says.Length > 0 ? "" : kind.ID + " is too dear, and nobody says by how much.";
        }
        if (!Builder.IsBuildingMode) return kind.ID + " can be paid and has room, and isn't sold.";
        wait(0.5f);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonCancelPlace();
        wait(0.5f);
        return "";
    }
}
