/*
 * Holds one purchase while the player is asked about it. SetGemsToCoinsData has to run before the
 * window is shown, since it stores the amounts and sets the type that ConfirmPurchase checks. A
 * yes closes the window and hands the amounts to GemStoreUI, which makes the exchange.
 */
namespace Fernhallow.Economy;

public enum ConfirmPurchaseType
{
    /// <summary>
    /// As the zero value it is what a new window starts with, so there is nothing to confirm until
    /// data has been set.
    /// </summary>
    None,
    Clothe,
    ClotheBox,
    GemsToCoins,
    Looks,
    LooksBox,
}

/// <summary>Asks once more before something is bought.</summary>
public sealed class ConfirmPurchaseUI : MenuWindow
{
    private ConfirmPurchaseType confirmPurchaseType;
    private int paidAmount;
    private int rewardAmount;

    public required Label amountToPayText { get; init; }
    public required Label rewardText { get; init; }
    public required Button confirmButton { get; init; }

    public void SetGemsToCoinsData(int amountGems, int amountCoins)
    {
        confirmPurchaseType = ConfirmPurchaseType.GemsToCoins;
        (paidAmount, rewardAmount) = (amountGems, amountCoins);
        amountToPayText.Text = Numbers.Of(amountGems);
        rewardText.Text = Numbers.Of(amountCoins);
    }

    /// <summary>It lies over the window that asks.</summary>
    public void SetParentWindow(MenuWindow parent) => SortingOrder = parent.SortingOrder + 1;

    public void ConfirmPurchase()
    {
        if (confirmPurchaseType != ConfirmPurchaseType.GemsToCoins) return;
        confirmPurchaseType = ConfirmPurchaseType.None; // a second tap while it closes buys nothing
        MenuController.Instance.GoBack();
        (MenuController.Instance.GetWindowByID(WindowIDs.GEM_STORE_WINDOW_ID) as GemStoreUI)?.ConvertGemsToCoins(paidAmount, rewardAmount);
    }

    protected override void OnStarted() => confirmButton.Clicked += ConfirmPurchase;
}
