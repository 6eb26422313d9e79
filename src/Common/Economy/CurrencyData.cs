namespace Fernhallow;

/// <summary>The coins and gems of the player, the price of a purchase that is not confirmed yet, and the events that the counters
/// follow.</summary>
public sealed class CurrencyData : DataAsset
{
    public const string FILE_NAME = "CurrencyData";

    private const string Collection = "Currency";

    private int _PriceInCoinsInQueue;
    private int _PriceInGemsInQueue;

    /// <summary>What the building that is being placed will cost, below 0.</summary>
    public int PriceInCoinsInQueue => _PriceInCoinsInQueue;

    /// <summary>How many pieces have landed on any counter since the program began.</summary>
    internal (int Coins, int Gems) Landed { get; private set; }

    /// <summary>After every change, with the balance.</summary>
    public event Action<int>? OnCoinsUpdated;

    /// <summary>A coin has landed; with the id of the counter it flew to.</summary>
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

    /// <summary>Adds or, with a negative amount, takes. The balance stays between 0 and the largest number.</summary>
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

    /// <summary>Puts an amount aside for a later confirmation; a price is negative. Amounts add up.</summary>
    public void SetPriceCoinsInQueue(int priceInQueue) => _PriceInCoinsInQueue += priceInQueue;

    /// <inheritdoc cref="SetPriceCoinsInQueue"/>
    public void SetPriceGemsInQueue(int priceInQueue) => _PriceInGemsInQueue += priceInQueue;

    /// <summary>The purchase is confirmed: what was put aside is paid.</summary>
    public void ConsumePriceInQueue()
    {
        var (coins, gems) = (_PriceInCoinsInQueue, _PriceInGemsInQueue);
        CancelPriceInQueue(); // first, so that a listener that consumes again pays nothing twice
        AddCoins(coins);
        AddGems(gems);
    }

    public void CancelPriceInQueue() => _PriceInCoinsInQueue = _PriceInGemsInQueue = 0;

    // A sum beyond the largest number would turn a fortune into nothing.
    private static int AddClamped(int balance, int amount) => (int)Math.Clamp((long)balance + amount, 0, int.MaxValue);
}
