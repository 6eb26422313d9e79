namespace Fernhallow;

/// <summary>Gives access to <see cref="CurrencyData"/>, and adds or spends amounts that can't be negative.</summary>
public sealed class CurrencyManager : GameManagerBase<CurrencyManager>
{
    /// <summary>The player's balances. This property also works without the manager, for code that runs while the game quits.</summary>
    public static CurrencyData Data => Resources.Load<CurrencyData>(CurrencyData.FILE_NAME)!;

    public CurrencyData CurrencyData { get => field ??= Data; set; } = null!;

    public bool HasEnoughCoins(int coins) => CurrencyData.HasEnoughCoins(coins);

    public void AddCoins(int coins)
    {
        if (IsValidAmount(coins, "Coins")) CurrencyData.AddCoins(coins);
    }

    public void SpendCoins(int coins)
    {
        if (IsValidAmount(coins, "Coins")) CurrencyData.AddCoins(-coins);
    }

    public bool HasEnoughGems(int gems) => CurrencyData.HasEnoughGems(gems);

    public void AddGems(int gems)
    {
        if (IsValidAmount(gems, "Gems")) CurrencyData.AddGems(gems);
    }

    public void SpendGems(int gems)
    {
        if (IsValidAmount(gems, "Gems")) CurrencyData.AddGems(-gems);
    }

    private static bool IsValidAmount(int amount, string what)
    {
        if (amount >= 0) return true;
        Log.Error(what + " can't be negative");
        return false;
    }
}
