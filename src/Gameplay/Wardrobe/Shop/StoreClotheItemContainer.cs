namespace Fernhallow;

/// <summary>Card of a piece of clothing in a store.</summary>
public sealed class StoreClotheItemContainer : Component, IStoreItemView
{
    private Subscription? _money;

    /// <summary>Raised when the player taps an offer, before the purchase has to be confirmed.</summary>
    public static event Action<StoreClotheItemData>? OnSelectedClotheToBuy;

    /// <summary>Id of the window that contains this card.</summary>
    public string OpenerID { get; init; } = WindowIDs.CLOTHES_SUITCASE_WINDOW_ID;
    public required Button _itemButton { get; init; }
    public required BasicItemDisplay BasicItemDisplay { get; init; }
    public required PriceTag Price { get; init; }
    public required RarityCard Card { get; init; }
    public required SceneObject OwnedMark { get; init; }

    public StoreClotheItemData? StoreClotheData { get; set; }
    public SceneObject CoinsPriceContainer => Price.Coins;
    public SceneObject GemsPriceContainer => Price.Gems;
    public Label CoinsPriceText => Price.CoinsText;
    public Label GemsPriceText => Price.GemsText;

    public void SetData(StoreClotheItemData item)
    {
        StoreClotheData = item;
        BasicItemDisplay.SetupAsClothe(item, showBackground: false, Rarity.None);
        Card.Show(item.Rarity.RarityType);
        Price.Show(item.CurrencyType, item.Price);
        CheckButtonEnabled();
    }

    public void HandleOnStartShowingWindow()
    {
        _money?.Dispose();
        _money = Listen(CurrencyManager.Data, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
        CheckButtonEnabled();
    }

    public void HandleOnStartHiddingWindow() => _money?.Dispose();

    /// <summary>
    /// Updates the button and the mark for owned items. Items that are too expensive can also be tapped, because the next window leads to
    /// the gem store.
    /// </summary>
    public void CheckButtonEnabled()
    {
        _itemButton.Interactable = Offers.CanBeTapped(StoreClotheData, StoreClotheData?.CurrencyType);
        OwnedMark.Active = StoreClotheData is { } item && ClothesInventoryController.Instance.Has(item.ClothesID);
    }

    public void OnClickContainer()
    {
        if (Offers.IsBlockedByTutorial() || StoreClotheData is not { } item) return;
        OnSelectedClotheToBuy.Raise(item);
        ConfirmPurchaseUI.Ask(OpenerID, question => question.SetData(item));
    }

    protected override void OnStarted() => _itemButton.Clicked += OnClickContainer;

    private void OnCoinsUpdated(int coins) => CheckButtonEnabled();
}
