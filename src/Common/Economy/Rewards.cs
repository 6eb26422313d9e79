namespace Fernhallow;

/// <summary>
/// The one way to give the player something: <c>Rewards.Give(Reward.Coins(12), from: Owner)</c>. It is theirs at once, and is seen
/// flying to its counter, which counts up as the pieces land.
/// </summary>
public static class Rewards
{
    /// <param name="from">Where it comes from, in the village or on the screen. Without such a thing nothing flies.</param>
    /// <param name="to">Id of the spot to which it flies, for windows with counters of their own.</param>
    /// <returns>Whether something flies.</returns>
    public static bool Give(Reward reward, SceneObject? from, string? to = null)
    {
        reward.Take(); // before anything that could go wrong with the show
        return Count(reward, Show(reward, from, to));
    }

    /// <param name="fromViewport">Where it comes from on the screen, from 0 to 1.</param>
    /// <inheritdoc cref="Give(Reward, SceneObject?, string?)"/>
    public static bool Give(Reward reward, Vector2 fromViewport)
    {
        reward.Take();
        if (ParticlesUIManager.instance.OrNull() is not { Running: true } screen) return Count(reward, flies: false);
        var config = ConfigOf(reward, screen, isButton: false);
        config.SetSpawnPointFromViewportPoint(fromViewport);
        return Count(reward, Fly(reward, config, screen, to: null));
    }

    /// <summary>Only the flight, for what is the player's already and is seen later.</summary>
    /// <inheritdoc cref="Give"/>
    public static bool Show(Reward reward, SceneObject? from, string? to = null)
    {
        if (ParticlesUIManager.instance.OrNull() is not { Running: true } screen || !from.Alive()) return false;
        var config = ConfigOf(reward, screen, isButton: from.Get<Button>() != null);
        config.SetSpawnPointFromObject(from);
        return Fly(reward, config, screen, to);
    }

    /// <summary>What nobody sees flying is counted at once.</summary>
    private static bool Count(Reward reward, bool flies)
    {
        if (!flies) reward.OnCounted?.Invoke();
        return flies;
    }

    private static ParticleConfig ConfigOf(Reward reward, ParticlesUIManager screen, bool isButton) =>
        reward.Particle == ParticleUIKeys.GEM_PARTICLE_PREFAB_KEY ? screen.GemsConfig
            : isButton ? screen.CoinsUIConfig
            : screen.CoinsConfig;

    private static bool Fly(Reward reward, ParticleConfig config, ParticlesUIManager screen, string? to)
    {
        if (ParticleUISpot.SpotsDictionary.GetValueOrDefault(to ?? reward.Target) is not { } target) return false;
        config.SetTargetPointFromCanvasPoint(target);
        var counter = target.CurrencyUIReference?.Id ?? "";
        screen.SpawnParticles(reward.Particle, reward.Pieces, config, piece => PreparePiece(reward, piece),
            _ => reward.OnLanded?.Invoke(counter));
        return reward.Pieces > 0;
    }

    private static void PreparePiece(Reward reward, SceneObject piece)
    {
        if (reward.Sprite != null) piece.Part<Image>().Sprite = reward.Sprite;
        if (reward.HidesUnderWindows) piece.Get<HideParticleController>()?.HideInUI();
        reward.OnSpawned?.Invoke();
    }
}
