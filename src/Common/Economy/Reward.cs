namespace Fernhallow;

/// <summary>
/// Something that the player is given: how it becomes theirs, and what is seen flying to its place. See <see cref="Rewards"/>.
/// </summary>
/// <param name="Particle">Key of the flying picture's template.</param>
/// <param name="Target">Id of the spot to which it flies unless told otherwise.</param>
/// <param name="Pieces">How many fly; a few are enough for any amount.</param>
/// <param name="Take">Adds it to what the player has.</param>
public sealed record Reward(string Particle, string Target, int Pieces, Action Take)
{
    /// <summary>What flies, for templates without a look of their own.</summary>
    public Sprite? Sprite { get; init; }

    /// <summary>The pieces are not seen over windows that open meanwhile.</summary>
    public bool HidesUnderWindows { get; init; }

    /// <summary>Each piece sets off.</summary>
    internal Action? OnSpawned { get; init; }

    /// <summary>The counters show it although nothing has flown to them.</summary>
    internal Action? OnCounted { get; init; }

    /// <summary>Each piece has landed; with the id of the counter at its target.</summary>
    internal Action<string>? OnLanded { get; init; }

    private static CurrencyData Purse => CurrencyManager.Data;

    public static Reward Coins(int amount) =>
        new(ParticleUIKeys.COIN_PARTICLE_PREFAB_KEY, ParticleUIKeys.INGAME_COINS_TARGET_SPOT_KEY, amount, () => Purse.AddCoins(amount))
        {
            OnSpawned = static () => Purse.CoinParticleSpawned(),
            OnCounted = static () => Purse.CoinParticleArrived(""),
            OnLanded = static counter => Purse.CoinParticleArrived(counter),
        };

    public static Reward Gems(int amount) =>
        new(ParticleUIKeys.GEM_PARTICLE_PREFAB_KEY, ParticleUIKeys.INGAME_GEMS_TARGET_SPOT_KEY, amount, () => Purse.AddGems(amount))
        {
            OnSpawned = static () => Purse.GemParticleSpawned(),
            OnCounted = static () => Purse.GemParticleArrived(""),
            OnLanded = static counter => Purse.GemParticleArrived(counter),
        };

    /// <summary>One thing that another subsystem keeps, such as a piece of clothing.</summary>
    /// <param name="target">The spot where the player will find it.</param>
    /// <param name="take">Puts it there.</param>
    public static Reward Item(Sprite picture, string target, Action take) =>
        new(ParticleUIKeys.ITEM_PARTICLE_PREFAB_KEY, target, 1, take) { Sprite = picture };

    /// <summary>The same, and something is done whenever a piece has landed.</summary>
    public Reward WhenLanded(Action landed) => this with
    {
        OnLanded = counter =>
        {
            OnLanded?.Invoke(counter);
            landed();
        },
    };
}
