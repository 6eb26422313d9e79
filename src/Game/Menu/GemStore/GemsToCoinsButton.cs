/*
 * Offers one exchange and reports the tap through one of two events. With enough gems the button
 * is interactable, and a click raises OnConvertGemsToCoins. With too few it is disabled, so the
 * tap is noticed through Touches.Missed and raises OnTooExpensive instead.
 */
namespace Fernhallow;

/// <summary>Button that exchanges a fixed number of gems for coins.</summary>
public sealed class GemsToCoinsButton : Component, ILocalize
{
    public event Action<int, int>? OnConvertGemsToCoins;

    /// <summary>Raised with the price in gems when the player taps the button but has too few gems.</summary>
    public event Action<int>? OnTooExpensive;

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

    public void OnLocalize()
    {
        gemsText.Text = Numbers.Format(amountGems);
        coinsText.Text = Numbers.Format(amountCoins);
    }

    protected override void OnCreated() => myButton.Clicked += OnClickButton;

    protected override void OnEnabled()
    {
        Localization.Instance.AddOnLocalizeEvent(this);
        Listen(Currency, c => c.OnGemsUpdated += Check, c => c.OnGemsUpdated -= Check);
        Listen(() => Touches.Missed += OnMissed, () => Touches.Missed -= OnMissed);
        // The event tells only of later changes, so the present balance is checked once each time
        // the component is enabled.
        Check(Currency.Gems);
    }

    private void OnMissed(Pointer pointer, Control? disabledControl)
    {
        // Touches.Missed isn't tied to one control, so each card has to pick out the taps on its
        // own button.
        if (disabledControl == myButton && !myButton.Interactable) OnTooExpensive.Raise(amountGems);
    }

    private void Check(int gems) => myButton.Interactable = Currency.HasEnoughGems(amountGems);
}
