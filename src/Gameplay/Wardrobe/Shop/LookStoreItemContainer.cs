/*
 * Fills a card with a look, keeps it current while the window is open, and starts the purchase.
 * SetData stores the look and refreshes the card. HandleOnStartShowingWindow refreshes it again
 * and listens to coin and inventory changes until HandleOnStartHiddingWindow. CheckButtonEnabled
 * gives ownership priority over price and tutorial, and a tap only announces the look and asks for
 * confirmation.
 */
namespace Fernhallow;

/// <summary>
/// Card of a hair colour or hair style in the style store. It shows the price, or a mark if the player already owns the look.
/// </summary>
public sealed class LookStoreItemContainer : Component, IStoreItemView
{
    private AvatarHairColorData? _HairColorData;
    private AvatarHairStyleData? _HairStyleData;
    private Subscription? _money;
    private Subscription? _looks;

    /// <summary>Raised when the player taps an offer, before the purchase has to be confirmed.</summary>
    public static event Action<AvatarLookData>? OnSelectedLookToBuy;

    public required Button _itemButton { get; init; }
    public required BasicItemDisplay BasicItemDisplay { get; init; }
    public required PriceTag Price { get; init; }
    public required RarityCard Card { get; init; }
    public required SceneObject _CheckmarkObject { get; init; }

    public AvatarLookData? LookData { get; set; }
    public SceneObject CoinsPriceContainer => Price.Coins;
    public SceneObject GemsPriceContainer => Price.Gems;
    public Label CoinsPriceText => Price.CoinsText;
    public Label GemsPriceText => Price.GemsText;

    private static LooksInventoryController Inventory => LooksInventoryController.Instance;

    public void SetData(AvatarLookData look)
    {
        // Both typed fields are replaced on each call, because LooksStoreUI puts hair styles into
        // colour slots once the player owns all colours. A field left over from the previous look
        // would make ItemIsNotAvailable check the wrong item.
        LookData = look;
        (_HairColorData, _HairStyleData) = (look as AvatarHairColorData, look as AvatarHairStyleData);
        var rarity = look.Rarity.RarityType;
        if (_HairColorData != null) BasicItemDisplay.SetupAsHairColor(showBackground: false, _HairColorData.hairColor, rarity);
        else if (_HairStyleData != null) BasicItemDisplay.SetupAsHairStyle(showBackground: false, _HairStyleData, rarity);
        Card.Show(rarity);
        CheckButtonEnabled();
    }

    public void CheckButtonEnabled()
    {
        if (ItemIsNotAvailable())
        {
            SetAsNoAvailable();
            return;
        }
        // Has to run before the next line, since it sets the button to interactable. During the
        // tutorial, for example, the price is shown, but CanBeTapped returns false and the button
        // ends up disabled.
        SetAsAvailable();
        _itemButton.Interactable = Offers.CanBeTapped(LookData, LookData?.CurrencyType);
    }

    /// <summary>Whether the player already owns this look.</summary>
    public bool ItemIsNotAvailable() =>
        _HairColorData != null && Inventory.IsHairColorInInventory(_HairColorData.ID)
        || _HairStyleData != null && Inventory.IsHairStyleInInventory(_HairStyleData.ID);

    public void SetAsNoAvailable()
    {
        _CheckmarkObject.Active = true;
        Price.Hide();
        BasicItemDisplay.SetAsNoAvailable();
        _itemButton.Interactable = false;
    }

    public void SetAsAvailable()
    {
        _CheckmarkObject.Active = false;
        if (LookData is { } look) Price.Show(look.CurrencyType, look.Price);
        BasicItemDisplay.SetAsNormal();
        _itemButton.Interactable = true;
    }

    public void OnClickContainer()
    {
        if (Offers.IsBlockedByTutorial() || LookData is not { } look) return;
        OnSelectedLookToBuy.Raise(look);
        ConfirmPurchaseUI.Ask(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, question => question.SetData(look));
    }

    public void HandleOnStartShowingWindow()
    {
        // Drops the subscriptions of an earlier showing, so that two showings in a row don't leave
        // a handler registered twice.
        HandleOnStartHiddingWindow();
        _money = Listen(CurrencyManager.Data, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
        _looks = Listen(() => LooksInventoryController.NewClothesDiscovered += OnNewLook,
            () => LooksInventoryController.NewClothesDiscovered -= OnNewLook);
        // Catches up on purchases made while the card wasn't listening.
        CheckButtonEnabled();
    }

    public void HandleOnStartHiddingWindow()
    {
        _money?.Dispose();
        _looks?.Dispose();
    }

    protected override void OnStarted()
    {
        _itemButton.Clicked += OnClickContainer;
        _itemButton.DisabledReason = () => ItemIsNotAvailable() ? Localization.Get("StyleStore_Owned") : "";
    }

    private void OnCoinsUpdated(int coins) => CheckButtonEnabled();

    private void OnNewLook()
    {
        // The event doesn't say which look is new, so each card checks its own and stays unchanged
        // if it isn't owned.
        if (ItemIsNotAvailable()) SetAsNoAvailable();
    }
}
