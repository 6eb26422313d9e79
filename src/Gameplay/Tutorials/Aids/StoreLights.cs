namespace Fernhallow;

/// <summary>Lights over what is to be pressed on the way to a new building.</summary>
internal static class StoreLights
{
    /// <summary>The price hangs from the card.</summary>
    private const float PriceOverhang = 43;

    /// <summary>The button's name lies below it.</summary>
    private const float CaptionOverhang = 26;

    /// <summary>A tab that isn't chosen fills its place but for the top, into which the title's ribbon hangs.</summary>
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
