namespace Fernhallow;

public enum ConfirmPurchaseType
{
    None,
    Clothe,
    ClotheBox,
    GemsToCoins,
    Looks,
    LooksBox,
}

/// <summary>
/// Window in which the player confirms a purchase. A player with too little money is led to the gem store, and from there back to the
/// offer.
/// </summary>
public sealed class ConfirmPurchaseUI : MenuWindow
{
    private MenuWindow? _parent;
    private ConfirmPurchaseType confirmPurchaseType;
    private StoreClotheItemData? currentClotheData;
    private AvatarLookData? currentLooksData;
    private ClotheBoxData? currentClotheBoxData;
    private LooksBoxData? currentLooksBoxData;
    private int paidAmount;
    private int rewardAmount;

    public required BasicItemDisplay basicItemDisplay { get; init; }
    public required SceneObject coinsToPayIcon { get; init; }
    public required SceneObject gemsToPayIcon { get; init; }
    public required Label amountToPayText { get; init; }

    /// <summary>
    /// Text below the price. It says how much money is missing. If the player can pay, it can say instead that the player already owns the
    /// item, or how many coins the player gets for the gems.
    /// </summary>
    public required Label MissingMoneyText { get; init; }
    public required Button confirmButton { get; init; }

    /// <summary>
    /// Callback that exchanges gems for coins after the confirmation. Its arguments are the gems to pay and the coins to give.
    /// </summary>
    public Action<int, int>? ConvertGemsToCoins { get; set; }

    private static StoreClothesController Clothes => StoreClothesController.Instance;

    private static LooksStoreController Looks => LooksStoreController.Instance;

    public void SetData(StoreClotheItemData item)
    {
        RemoveReferences();
        (currentClotheData, confirmPurchaseType) = (item, ConfirmPurchaseType.Clothe);
        if (ShowPrice(item.CurrencyType, item.Price, item.ClothesID,
            ClothesInventoryController.Instance.Has(item.ClothesID) ? "Confirm_Owned" : null))
            basicItemDisplay.SetupAsClothe(item, showBackground: true, Rarity.None);
    }

    public void SetData(ClotheBoxData box)
    {
        RemoveReferences();
        (currentClotheBoxData, confirmPurchaseType) = (box, ConfirmPurchaseType.ClotheBox);
        if (ShowPrice(box)) basicItemDisplay.SetupAsClotheBox(box, showBackground: true);
    }

    public void SetData(AvatarLookData look)
    {
        RemoveReferences();
        (currentLooksData, confirmPurchaseType) = (look, ConfirmPurchaseType.Looks);
        if (!ShowPrice(look.CurrencyType, look.Price, look.ID)) return;
        var rarity = look.Rarity.RarityType;
        if (look is AvatarHairColorData color) basicItemDisplay.SetupAsHairColor(showBackground: true, color.hairColor, rarity);
        else if (look is AvatarHairStyleData style) basicItemDisplay.SetupAsHairStyle(showBackground: true, style, rarity);
    }

    public void SetData(LooksBoxData box)
    {
        RemoveReferences();
        (currentLooksBoxData, confirmPurchaseType) = (box, ConfirmPurchaseType.LooksBox);
        if (ShowPrice(box)) basicItemDisplay.SetupAsLooksBox(box, showBackground: true);
    }

    public void SetGemsToCoinsData(int amountGems, int amountCoins)
    {
        RemoveReferences();
        confirmPurchaseType = ConfirmPurchaseType.GemsToCoins;
        (paidAmount, rewardAmount) = (amountGems, amountCoins);
        ShowPrice(CurrencyType.Gems, amountGems, "");
        MissingMoneyText.Text = Localization.GetPlural("Confirm_Swap", Numbers.Format(amountGems))
            .Replace("{1}", Numbers.Format(amountCoins), StringComparison.Ordinal);
        // A player who exchanges all gems could never buy this area.
        if (GridAreas_StateController.Instance.GetNextAreaToUnlock() is { Currency: CurrencyType.Gems } area
            && CurrencyManager.Data.Gems - amountGems < area.Cost)
            MissingMoneyText.Text += " " + Localization.GetFormat("Confirm_Swap_Area", Numbers.Format(area.Cost));
        basicItemDisplay.SetUpAsCurrency(CurrencyType.Coins, amountCoins, showBackground: true, showAmount: true);
    }

    /// <summary>Places this window above the window with the offer, and remembers that window.</summary>
    public void SetParentWindow(MenuWindow parent)
    {
        _parent = parent;
        SortingOrder = parent.SortingOrder + 1;
    }

    public void RemoveReferences()
    {
        (currentClotheData, currentClotheBoxData, currentLooksData, currentLooksBoxData) = (null, null, null, null);
        confirmPurchaseType = ConfirmPurchaseType.None;
        basicItemDisplay.ForceRemoveReferences();
    }

    public void ConfirmPurchase()
    {
        var kind = confirmPurchaseType;
        confirmPurchaseType = ConfirmPurchaseType.None; // prevents a second purchase by a tap during the closing animation
        switch (kind)
        {
            case ConfirmPurchaseType.Clothe when Clothes.CanBuyClothes(currentClotheData!):
                Clothes.BuyClothes(currentClotheData!, 1);
                break;
            case ConfirmPurchaseType.ClotheBox when Clothes.CanBuyClotheBox(currentClotheBoxData!, noCost: false):
                Clothes.BuyClotheBox(currentClotheBoxData!, noCost: false, 1);
                break;
            case ConfirmPurchaseType.Looks when Looks.CanBuyLooks(currentLooksData!):
                Looks.BuyLook(currentLooksData!, isHairStyle: currentLooksData is AvatarHairStyleData);
                break;
            case ConfirmPurchaseType.LooksBox when Looks.CanBuyLooksBox(currentLooksBoxData!, noCost: false):
                Looks.BuyLooksBox(currentLooksBoxData!, noCost: false, 1);
                break;
            case ConfirmPurchaseType.GemsToCoins:
                CancelPurchase();
                ConvertGemsToCoins?.Invoke(paidAmount, rewardAmount);
                break;
            case ConfirmPurchaseType.None:
                break;
            default:
                OpenGemStore();
                break;
        }
    }

    public void CancelPurchase() => MenuController.Instance.GoBack();

    /// <summary>Asks the player to confirm a purchase.</summary>
    /// <param name="fill">Sets the item that the player wants to buy.</param>
    /// <param name="opener">Id of the window with the offer.</param>
    internal static void Ask(string opener, Action<ConfirmPurchaseUI> fill)
    {
        var menu = MenuController.Instance;
        if (menu.GetWindowByID(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID) is not ConfirmPurchaseUI question) return;
        fill(question);
        if (menu.GetWindowByID(opener) is { } parent) question.SetParentWindow(parent);
        menu.ShowWindow(question, hideOtherWindows: false);
    }

    protected override void OnStarted() => confirmButton.Clicked += ConfirmPurchase;

    /// <summary>Opens the gem store. When the player closes it, the window with the offer opens again.</summary>
    private void OpenGemStore()
    {
        Scenes.Find<LooksStoreUI>()?.Leave(comesBack: true);
        MenuController.Instance.ShowWindow(WindowIDs.GEM_STORE_WINDOW_ID, hideOtherWindows: true);
        if (_parent != null) MenuController.Instance.AddWindowAtQueueStart(_parent);
    }

    private bool ShowPrice(StoreBoxData box) =>
        ShowPrice(box.CurrencyType, box.Price, box.Id, box.HoldsNothingNew ? "Confirm_NothingNew" : null);

    /// <param name="warning">Key of a text that is shown if the player can pay the price.</param>
    private bool ShowPrice(CurrencyType currency, int price, string id, string? warning = null)
    {
        if (currency is not (CurrencyType.Coins or CurrencyType.Gems))
        {
            Log.Error($"CurrencyType for item: {id} can not be None");
            return false;
        }
        (coinsToPayIcon.Active, gemsToPayIcon.Active) = (currency == CurrencyType.Coins, currency == CurrencyType.Gems);
        amountToPayText.Text = Numbers.Format(price);
        MissingMoneyText.Text = Shortage.Describe(currency, price) is { Length: > 0 } missing ? missing : warning == null ? ""
            : Localization.Get(warning);
        return true;
    }
}
