namespace Fernhallow;

/// <summary>Settings for an ornament that pops up: how the animation begins and ends.</summary>
public sealed class SpawnConfig
{
    public required Transform target { get; init; }
    public Vector2 initialPosition { get; init; }
    public Vector2 finalPosition { get; set; }
    public Vector2 finalScale { get; set; } = Vector2.One;
    public float duration { get; init; } = 1;
}

/// <summary>Lets the ornaments of a tile pop up one after another.</summary>
public sealed class BasicItemBackgroundAnimation : Component
{
    public IReadOnlyList<SpawnConfig> spawnConfigs { get; init; } = [];

    /// <summary>Objects that are visible together with the background.</summary>
    public IReadOnlyList<SceneObject> particleImages { get; init; } = [];

    /// <summary>Seconds between the end of one animation and the start of the next.</summary>
    public float delayBetweenSpawns { get; init; } = 0.5f;

    public void ActivateAnimation()
    {
        foreach (var particles in particleImages) particles.Active = true;
        var delay = 0f;
        foreach (var ornament in spawnConfigs)
        {
            ornament.target.ScaleTo(ornament.finalScale, ornament.duration, delay).With(Ease.OutBack);
            ornament.target.MoveTo(ornament.finalPosition, ornament.duration, delay).With(Ease.OutBack);
            delay += ornament.duration + delayBetweenSpawns;
        }
    }

    public void ResetToInitialState()
    {
        foreach (var particles in particleImages) particles.Active = false;
        foreach (var ornament in spawnConfigs)
        {
            Tweens.Kill(ornament.target);
            ornament.target.Scale = Vector2.Zero;
            ornament.target.Position = ornament.initialPosition;
        }
    }

    /// <summary>Uses the current position and scale of each ornament as the end of its animation. Meant for designing the tile.</summary>
    public void CaptureInitialPositionsScales()
    {
        foreach (var ornament in spawnConfigs)
            (ornament.finalPosition, ornament.finalScale) = (ornament.target.Position, ornament.target.Scale);
    }
}
