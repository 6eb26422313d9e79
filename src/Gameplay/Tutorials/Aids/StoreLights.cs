namespace Fernhallow;

/// <summary>Creates the spotlights that lead the player through the store to a new building.</summary>
internal static class StoreLights
{
    /// <summary>Height of the price tag below a building's card. The spotlight includes it.</summary>
    private const float PriceOverhang = 43;

    /// <summary>Height of the caption below the store button. The spotlight includes it.</summary>
    private const float CaptionOverhang = 26;

    /// <summary>
    /// Height of the empty strip at the top of an inactive tab, which the window's title ribbon covers. The spotlight leaves it out.
    /// </summary>
    private const float TabHeadroom = 22;

    private static BuildingStoreUI? Store => MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID) as BuildingStoreUI;

    internal static UnmaskUIController OverDoor() =>
        UnmaskUIController.Over(static () => InGameUIController.Instance.StoreButton?.Owner, isRound: true, CaptionOverhang);

    internal static UnmaskUIController OverTab(Func<BuildingType> kind) =>
        UnmaskUIController.Over(() => Store?.TabOf(kind())?._TabButton?.Owner, headroom: TabHeadroom);

    internal static UnmaskUIController OverCard(Func<string> building) =>
        UnmaskUIController.Over(() => Store?.BuyButtons.FirstOrDefault(b => b.BuildingData?.ID == building())?._BuyButton.Owner,
            overhang: PriceOverhang);
}
