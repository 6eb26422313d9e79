namespace Fernhallow;

/// <summary>
/// Balance of coins and gems, the price of a purchase that isn't confirmed yet, and the events for the counters on the screen.
/// </summary>
public sealed class CurrencyData : DataAsset
{
    public const string FILE_NAME = "CurrencyData";

    private const string Collection = "Currency";

    private int _PriceInCoinsInQueue;
    private int _PriceInGemsInQueue;

    /// <summary>Price of the building that is being placed, as a negative number.</summary>
    public int PriceInCoinsInQueue => _PriceInCoinsInQueue;

    /// <summary>Number of flying coins and gems that have landed on any counter since the program started.</summary>
    internal (int Coins, int Gems) Landed { get; private set; }

    /// <summary>Raised after every change, with the new balance.</summary>
    public event Action<int>? OnCoinsUpdated;

    /// <summary>Raised when a flying coin has landed, with the id of its counter.</summary>
    public event Action<string>? OnCoinParticleArrived;
    public event Action? OnCoinParticleSpawned;
    public event Action<int>? OnGemsUpdated;
    public event Action<string>? OnGemParticleArrived;
    public event Action? OnGemParticleSpawned;

    public int Coins
    {
        get => SaveManager.GetPersistentVariable(Collection, nameof(Coins), 0);
        set => SaveManager.SetPersistentVariable(Collection, nameof(Coins), value);
    }

    public int Gems
    {
        get => SaveManager.GetPersistentVariable(Collection, nameof(Gems), 0);
        set => SaveManager.SetPersistentVariable(Collection, nameof(Gems), value);
    }

    public bool HasEnoughCoins(int coins) => Coins >= coins;

    public bool HasEnoughGems(int gems) => Gems >= gems;

    /// <summary>
    /// Adds an amount to the balance, or subtracts a negative one. The balance stays between 0 and <see cref="int.MaxValue"/>.
    /// </summary>
    public void AddCoins(int coins)
    {
        Coins = AddClamped(Coins, coins);
        OnCoinsUpdated.Raise(Coins);
    }

    /// <inheritdoc cref="AddCoins"/>
    public void AddGems(int gems)
    {
        Gems = AddClamped(Gems, gems);
        OnGemsUpdated.Raise(Gems);
    }

    public void CoinParticleSpawned() => OnCoinParticleSpawned.Raise();

    public void CoinParticleArrived(string targetId)
    {
        Landed = (Landed.Coins + 1, Landed.Gems);
        OnCoinParticleArrived.Raise(targetId);
    }

    public void GemParticleSpawned() => OnGemParticleSpawned.Raise();

    public void GemParticleArrived(string targetId)
    {
        Landed = (Landed.Coins, Landed.Gems + 1);
        OnGemParticleArrived.Raise(targetId);
    }

    /// <summary>Adds an amount to the price that waits for confirmation. Prices are negative numbers.</summary>
    public void SetPriceCoinsInQueue(int priceInQueue) => _PriceInCoinsInQueue += priceInQueue;

    /// <inheritdoc cref="SetPriceCoinsInQueue"/>
    public void SetPriceGemsInQueue(int priceInQueue) => _PriceInGemsInQueue += priceInQueue;

    /// <summary>Confirms the purchase: pays the price that was waiting.</summary>
    public void ConsumePriceInQueue()
    {
        var (coins, gems) = (_PriceInCoinsInQueue, _PriceInGemsInQueue);
        CancelPriceInQueue(); // the price is cleared first, so that a subscriber that confirms the purchase again doesn't pay twice
        AddCoins(coins);
        AddGems(gems);
    }

    public void CancelPriceInQueue() => _PriceInCoinsInQueue = _PriceInGemsInQueue = 0;

    // The sum is clamped, because an overflow would take all the player's money.
    private static int AddClamped(int balance, int amount) => (int)Math.Clamp((long)balance + amount, 0, int.MaxValue);
}
