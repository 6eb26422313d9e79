namespace Fernhallow;

/// <summary>
/// A reward for the player: the action that adds it, and the particles that fly to its counter. See <see cref="Rewards"/>.
/// </summary>
/// <param name="Particle">Key of the particle's template.</param>
/// <param name="Target">Id of the <see cref="ParticleUISpot"/> to which the particles fly by default.</param>
/// <param name="Pieces">Number of particles. <see cref="ParticlesUIManager"/> limits large numbers.</param>
/// <param name="Take">Adds the reward to the player's possessions.</param>
public sealed record Reward(string Particle, string Target, int Pieces, Action Take)
{
    /// <summary>Sprite of the particles, for templates without one of their own.</summary>
    public Sprite? Sprite { get; init; }

    /// <summary>Whether the particles are hidden while a window is open.</summary>
    public bool HidesUnderWindows { get; init; }

    /// <summary>Called when a particle starts.</summary>
    internal Action? OnSpawned { get; init; }

    /// <summary>Called instead of <see cref="OnLanded"/> if no particle flies, so that the counters show the new balance.</summary>
    internal Action? OnCounted { get; init; }

    /// <summary>Called when a particle has landed, with the id of the counter at its target.</summary>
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

    /// <summary>Creates a reward of one item that another subsystem stores, such as a piece of clothing.</summary>
    /// <param name="target">Id of the <see cref="ParticleUISpot"/> where the player will find the item.</param>
    /// <param name="take">Adds the item to its subsystem.</param>
    public static Reward Item(Sprite picture, string target, Action take) =>
        new(ParticleUIKeys.ITEM_PARTICLE_PREFAB_KEY, target, 1, take) { Sprite = picture };

    /// <summary>Returns a copy of the reward that also runs an action whenever a particle has landed.</summary>
    public Reward WhenLanded(Action landed) => this with
    {
        OnLanded = counter =>
        {
            OnLanded?.Invoke(counter);
            landed();
        },
    };
}
