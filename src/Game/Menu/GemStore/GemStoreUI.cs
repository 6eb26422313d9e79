/*
 * Runs the exchange of gems for coins and keeps the text about missing money up to date. A card's
 * button calls OnClickConvertGemsToCoins, which only prepares and shows the confirmation window;
 * that window gets ConvertGemsToCoins as its callback, and the exchange itself happens there.
 */
namespace Fernhallow;

/// <summary>Window in which the player exchanges gems for coins. Each exchange has to be confirmed.</summary>
public sealed class GemStoreUI : MenuWindow
{
    /// <summary>Shows how many coins the player still needs, if the window opened because something was too expensive.</summary>
    public required Label Missing { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    public void OnClickConvertGemsToCoins(int amountGems, int amountCoins)
    {
        if (!Currency.HasEnoughGems(amountGems))
        {
            Log.Error("Not enough gems to convert");
            return;
        }
        // The pattern fails for null as well as for a window of another type, and then nothing is
        // exchanged.
        if (MenuController.Instance.GetWindowByID(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID) is not ConfirmPurchaseUI question) return;
        question.SetGemsToCoinsData(amountGems, amountCoins);
        // Assigned, not added, so asking several times still leaves a single callback and one
        // exchange for each call of it.
        question.ConvertGemsToCoins = ConvertGemsToCoins;
        question.SetParentWindow(this);
        MenuController.Instance.ShowWindow(question, hideOtherWindows: false);
    }

    public void ConvertGemsToCoins(int amountGems, int amountCoins)
    {
        // The price is queued as a negative amount, -10 for 10 gems, before the coins are given,
        // and consumed after.
        Currency.SetPriceGemsInQueue(-amountGems);
        GiveCoins(amountCoins);
        Currency.ConsumePriceInQueue();
    }

    public void GiveCoins(int coins) =>
        Rewards.Give(Reward.Coins(coins), ParticleUISpot.Find(ParticleUIKeys.GEM_STORE_SPAWN_SPOT_KEY),
            ParticleUIKeys.GEM_STORE_TARGET_COINS_SPOT_KEY);

    protected override void OnStarted()
    {
        Listen(Currency, c => c.OnCoinsUpdated += ShowMissingAmount, c => c.OnCoinsUpdated -= ShowMissingAmount);
        Listen(Currency, c => c.OnGemsUpdated += ShowMissingAmount, c => c.OnGemsUpdated -= ShowMissingAmount);
        OnStartShowAnimation += () => ShowMissingAmount(0);
        OnFinishHideAnimation += Shortage.Clear;
    }

    /// <summary>
    /// The balance is ignored: the parameter only fits the signature of the currency events, which
    /// is why the opening window can pass 0.
    /// </summary>
    private void ShowMissingAmount(int balance) => Missing.Text = Shortage.MissingText;
}
