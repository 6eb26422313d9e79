namespace Fernhallow;

/// <summary>
/// Gives rewards to the player: <c>Rewards.Give(Reward.Coins(12), from: Owner)</c>. The reward is added at once. Then particles fly to its
/// counter, and the shown number rises as they land.
/// </summary>
public static class Rewards
{
    /// <param name="from">Object in the village or on the screen where the particles start. Nothing flies if it is null or
    /// destroyed.</param>
    /// <param name="to">Id of the <see cref="ParticleUISpot"/> where the particles land, for windows with their own counters. Null for the
    /// default.</param>
    /// <returns>Whether any particles fly.</returns>
    public static bool Give(Reward reward, SceneObject? from, string? to = null)
    {
        reward.Take(); // first, so that the player gets the reward even if the animation fails
        return Count(reward, Show(reward, from, to));
    }

    /// <param name="fromViewport">Position on the screen where the particles start, from 0 to 1 in both directions.</param>
    /// <inheritdoc cref="Give(Reward, SceneObject?, string?)"/>
    public static bool Give(Reward reward, Vector2 fromViewport)
    {
        reward.Take();
        if (ParticlesUIManager.instance.OrNull() is not { Running: true } screen) return Count(reward, flies: false);
        var config = ConfigOf(reward, screen, isButton: false);
        config.SetSpawnPointFromViewportPoint(fromViewport);
        return Count(reward, Fly(reward, config, screen, to: null));
    }

    /// <summary>Shows only the flying particles, for a reward that was added earlier.</summary>
    /// <inheritdoc cref="Give"/>
    public static bool Show(Reward reward, SceneObject? from, string? to = null)
    {
        if (ParticlesUIManager.instance.OrNull() is not { Running: true } screen || !from.Alive()) return false;
        var config = ConfigOf(reward, screen, isButton: from.Get<Button>() != null);
        config.SetSpawnPointFromObject(from);
        return Fly(reward, config, screen, to);
    }

    /// <summary>Updates the counters at once if no particles fly.</summary>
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
