namespace Fernhallow;

/// <summary>Button that exchanges a fixed number of gems for coins. In a large village, the player gets more coins.</summary>
public sealed class GemsToCoinsButton : Component, ILocalize
{
    public event Action<int, int>? OnConvertGemsToCoins;

    /// <summary>Raised with the price in gems when the player taps the button but has too few gems.</summary>
    public event Action<int>? OnTooExpensive;

    public int amountGems { get; init; } = 1;

    /// <summary>Number of coins in a small village. <see cref="Coins"/> is the number in the village as it is now.</summary>
    public int amountCoins { get; init; } = 100;
    public required Button myButton { get; init; }
    public required Label gemsText { get; init; }
    public required Label coinsText { get; init; }

    internal int Coins => CharactersBalance.CoinsOfOffer(amountCoins);

    private static CurrencyData Currency => CurrencyManager.Data;

    public void OnClickButton()
    {
        if (Currency.HasEnoughGems(amountGems)) OnConvertGemsToCoins.Raise(amountGems, Coins);
    }

    public void OnLocalize()
    {
        gemsText.Text = Numbers.Format(amountGems);
        coinsText.Text = Numbers.Format(Coins);
    }

    protected override void OnCreated() => myButton.Clicked += OnClickButton;

    protected override void OnEnabled()
    {
        Localization.Instance.AddOnLocalizeEvent(this);
        Listen(CharactersManager.Instance, c => c.OnCharacterUnlocked += OnNewNeighbour, c => c.OnCharacterUnlocked -= OnNewNeighbour);
        Listen(Currency, c => c.OnGemsUpdated += Check, c => c.OnGemsUpdated -= Check);
        Listen(() => Touches.Missed += OnMissed, () => Touches.Missed -= OnMissed);
        Check(Currency.Gems);
    }

    private void OnNewNeighbour(ForestCharacter neighbour) => OnLocalize();

    private void OnMissed(Pointer pointer, Control? disabledControl)
    {
        if (disabledControl == myButton && !myButton.Interactable) OnTooExpensive.Raise(amountGems);
    }

    private void Check(int gems) => myButton.Interactable = Currency.HasEnoughGems(amountGems);
}
