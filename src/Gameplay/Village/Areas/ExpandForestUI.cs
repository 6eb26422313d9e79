namespace Fernhallow;

/// <summary>Window that sells the next area of the forest.</summary>
public sealed class ExpandForestUI : MenuWindow
{
    private static readonly Color _unaffordableColor = Color.Hex("#A83E33");

    private GridArea? nextAreaToUnlock;

    /// <summary>
    /// Texts for a village with a free plot. They recommend the area as room for more neighbours, or only for longer walks.
    /// </summary>
    public required (SceneObject Neighbours, SceneObject Walks) Reasons { get; init; }

    /// <summary>
    /// Texts for a village without a free plot. They name what there is no room for: a building that a neighbour wishes for, the next
    /// neighbour's house, or a place to rest.
    /// </summary>
    public required (SceneObject Wish, SceneObject Neighbour, SceneObject Nap) Missing { get; init; }

    /// <summary>
    /// Button that opens the building store. It is visible only when there is no free plot, because the store button of the village then
    /// opens this window and not the store.
    /// </summary>
    public required SceneObject Shelves { get; init; }

    /// <summary>Text with a rumour about what lies under the fog of the area.</summary>
    public required Label Rumour { get; init; }
    public required SceneObject priceContainer { get; init; }
    public required SceneObject freeText { get; init; }
    public required Label priceText { get; init; }
    public required Image currencyImage { get; init; }
    public required Button buyButton { get; init; }

    /// <summary>Background of the buy button. It shows <see cref="Affordable"/> or <see cref="Unaffordable"/>.</summary>
    public required Image BuyPlate { get; init; }
    public required Sprite Affordable { get; init; }
    public required Sprite Unaffordable { get; init; }

    public Sprite? coinSpriteIcon { get; init; }
    public Sprite? gemSpriteIcon { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    public void TryExpandForest()
    {
        var menu = MenuController.Instance;
        if (!menu.MenuSystem.IsShowingWindow(this)) return; // the window is closing, and the area is already paid for
        if (nextAreaToUnlock is not { MySaveData.UnlockingState: UnlockingState.LOCKED } area)
        {
            Log.Error("No more areas to unlock");
            menu.HideWindow(this);
            return;
        }
        switch (area.Currency)
        {
            case CurrencyType.Gems or CurrencyType.Coins when !area.IsAffordable:
                Shortage.OpenExchange(area.Currency, area.Cost);
                menu.AddWindowToQueue(this);
                return;
            case CurrencyType.Gems:
                CurrencyManager.Instance.SpendGems(area.Cost);
                break;
            case CurrencyType.Coins:
                CurrencyManager.Instance.SpendCoins(area.Cost);
                break;
            case CurrencyType.None:
                break;
            default:
                menu.HideWindow(this);
                return;
        }
        GridAreas_StateController.Instance.UnlockArea(area, showTransition: false, null);
        menu.HideWindow(this);
    }

    protected override void OnStarted()
    {
        buyButton.Clicked += TryExpandForest;
        OnStartShowAnimation += () =>
        {
            nextAreaToUnlock = GridAreas_StateController.Instance.GetNextAreaToUnlock();
            UpdateUI();
        };
        OnFinishHideAnimation += () =>
        {
            if (!MenuController.Instance.MenuSystem.IsShowingWindow(this)) nextAreaToUnlock = null;
        };
        Listen(Currency, c => c.OnCoinsUpdated += OnBalance, c => c.OnCoinsUpdated -= OnBalance);
        Listen(Currency, c => c.OnGemsUpdated += OnBalance, c => c.OnGemsUpdated -= OnBalance);
    }

    private void OnBalance(int balance) => UpdateUI();

    private void UpdateUI()
    {
        if (nextAreaToUnlock is not { } area) return;
        var isNeighbourMissing = AssetReferencesManager.Instance.GetBuildingsData(BuildingCategoriesKeys.TaskBuildingKey)
            .Exists(static b => !MainSceneController.Instance.GetPlacedBuildingById(b.ID, out _));
        var neighbours = CharactersManager.Instance?.CharactersInScene ?? [];
        var store = MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID) as BuildingStoreUI;
        var reason = !BuildingStoreButton.HasNoPlot ? isNeighbourMissing ? Reasons.Neighbours : Reasons.Walks
            : neighbours.Exists(static n => n.request is RequestBuildEssentialBuilding) ? Missing.Wish
            : isNeighbourMissing ? Missing.Neighbour
            : store is { IsSoldOut: false } ? Missing.Nap
            : Reasons.Walks;
        foreach (var text in (ReadOnlySpan<SceneObject>)
            [Reasons.Neighbours, Reasons.Walks, Missing.Wish, Missing.Neighbour, Missing.Nap]) text.Active = text == reason;
        Shelves.Active = BuildingStoreButton.HasNoPlot;
        Rumour.Text = Localization.Get("Expand_" + area.Id);
        priceText.Text = Numbers.Format(area.Cost);
        priceContainer.Active = area.Cost > 0;
        freeText.Active = area.Cost <= 0;
        currencyImage.Owner.Active = area.Currency != CurrencyType.None;
        currencyImage.Sprite = area.Currency == CurrencyType.Gems ? gemSpriteIcon : coinSpriteIcon;
        buyButton.Interactable = true; // if the player can't pay, a click opens the exchange for the missing coins or gems
        (BuyPlate.Sprite, priceText.Tint) = area.IsAffordable ? (Affordable, Ui.Ink) : (Unaffordable, _unaffordableColor);
    }
}
