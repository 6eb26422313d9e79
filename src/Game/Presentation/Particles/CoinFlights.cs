namespace Fernhallow.Presentation;

/// <summary>The one way in which a reward reaches its counter: particles fly, and the counters hear of each start and landing.</summary>
public static class CoinFlights
{
    /// <summary>Flies coins. Their amount must have been added to the balance already, or be added in this frame.</summary>
    /// <param name="place">Sets where they start.</param>
    public static void FlyCoins(int amount, PlaceFlight place, string targetSpot = ParticleUIKeys.INGAME_COINS_TARGET_SPOT_KEY) =>
        Fly(ParticleUIKeys.COIN_PARTICLE_PREFAB_KEY, ParticlesUIManager.instance.CoinsConfig, amount, place, targetSpot,
            static data => data.CoinParticleSpawned(), static (data, id) => data.CoinParticleArrived(id));

    /// <inheritdoc cref="FlyCoins"/>
    public static void FlyGems(int amount, PlaceFlight place, string targetSpot = ParticleUIKeys.INGAME_GEMS_TARGET_SPOT_KEY) =>
        Fly(ParticleUIKeys.GEM_PARTICLE_PREFAB_KEY, ParticlesUIManager.instance.GemsConfig, amount, place, targetSpot,
            static data => data.GemParticleSpawned(), static (data, id) => data.GemParticleArrived(id));

    private static void Fly(string key, ParticleConfig config, int amount, PlaceFlight place, string targetSpot,
        Action<CurrencyData> spawned, Action<CurrencyData, string> arrived)
    {
        place(ref config);
        var target = ParticleUISpot.GetSpotById(targetSpot);
        config.SetTargetPointFromCanvasPoint(target);
        var counter = target.CurrencyUIReference?.Id ?? "";
        var data = CurrencyManager.Instance.CurrencyData;
        ParticlesUIManager.instance.SpawnParticles(key, amount, config, _ => spawned(data), _ => arrived(data, counter));
    }
}

public delegate void PlaceFlight(ref ParticleConfig config);
