/*
 * Takes an exchange of gems for coins from the tap on an offer to the payment. GemsToCoinsButton
 * raises its event if there are enough gems, and GemStoreUI answers by opening the confirm window
 * over itself. A yes there leads back to ConvertGemsToCoins, which takes the gems and gives the
 * coins.
 */
using System.Globalization;

namespace Fernhallow.Economy;

/// <summary>Changes gems into coins, after asking once more.</summary>
public sealed class GemStoreUI : MenuWindow
{
    private static CurrencyData Currency => CurrencyManager.Data;

    public void OnClickConvertGemsToCoins(int amountGems, int amountCoins)
    {
        if (!Currency.HasEnoughGems(amountGems))
        {
            Log.Error("Not enough gems to convert");
            return;
        }
        if (MenuController.Instance.GetWindowByID(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID) is not ConfirmPurchaseUI question) return;
        question.SetGemsToCoinsData(amountGems, amountCoins);
        question.SetParentWindow(this);
        MenuController.Instance.ShowWindow(question, hideOtherWindows: false);
    }

    public void ConvertGemsToCoins(int amountGems, int amountCoins)
    {
        // The price is queued as a negative amount: 5 gems for 550 coins queue -5. It is consumed
        // only after the coins have been given.
        Currency.SetPriceGemsInQueue(-amountGems);
        GiveCoins(amountCoins);
        Currency.ConsumePriceInQueue();
    }

    public void GiveCoins(int coins) =>
        Rewards.Give(Reward.Coins(coins), ParticleUISpot.Find(ParticleUIKeys.GEM_STORE_SPAWN_SPOT_KEY), ParticleUIKeys.GEM_STORE_TARGET_COINS_SPOT_KEY);
}

/// <summary>One rate of exchange.</summary>
public sealed class GemsToCoinsButton : Component
{
    public event Action<int, int>? OnConvertGemsToCoins;

    public int amountGems { get; init; } = 1;
    public int amountCoins { get; init; } = 100;
    public required Button myButton { get; init; }
    public required Label gemsText { get; init; }
    public required Label coinsText { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    public void OnClickButton()
    {
        if (Currency.HasEnoughGems(amountGems)) OnConvertGemsToCoins.Raise(amountGems, amountCoins);
    }

    protected override void OnCreated() => myButton.Clicked += OnClickButton;

    protected override void OnEnabled()
    {
        gemsText.Text = amountGems.ToString(CultureInfo.InvariantCulture);
        coinsText.Text = amountCoins.ToString(CultureInfo.InvariantCulture);
        Currency.OnGemsUpdated += Check;
        // The event tells only of later changes, so the first state of the button has to be set by
        // hand.
        Check(Currency.Gems);
    }

    /// <summary>
    /// Pairs with OnEnabled; without it, each time the button is enabled again would add another
    /// call of Check.
    /// </summary>
    protected override void OnDisabled() => CurrencyManager.Data.OnGemsUpdated -= Check;

    private void Check(int gems) => myButton.Interactable = Currency.HasEnoughGems(amountGems);
}
