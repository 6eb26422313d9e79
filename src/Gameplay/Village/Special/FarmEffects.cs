namespace Fernhallow;

/// <summary>Creates the particle effects over the beds of a farm.</summary>
internal static class FarmEffects
{
    private static readonly Vector2 _beds = new(0.45f, 0.2f);

    /// <summary>Seeds that fall on the beds from above.</summary>
    internal static FeedbackPlayer Seeds() => Effect(new ParticleEmitter
    {
        Sprite = Sprites.Get("fx-seed"), Rate = 26, Duration = 0.9f, SpawnRadius = _beds, Direction = -90, Spread = 30,
        Speed = (0.1f, 0.3f),
        Acceleration = new Vector2(0, -1.6f), Lifetime = (0.5f, 0.7f), Width = (0.07f, 0.1f), EndScale = 0.9f,
    }, above: 0.5f, sound: "Pick_SFX_Gameplay");

    /// <summary>Green leaves that fly up when the first sprouts appear.</summary>
    internal static FeedbackPlayer Sprouts() => Effect(Burst("fx-leaf", 9, (0.4f, 0.9f), (0.08f, 0.14f)));

    /// <summary>Sparkles over ripe plants until the harvest.</summary>
    internal static FeedbackPlayer Ripe() => Effect(new ParticleEmitter
    {
        Sprite = Sprites.Get("fx-sparkle"), Rate = 3,
        SpawnRadius = _beds, Spread = 40, Speed = (0.1f, 0.3f), Lifetime = (0.9f, 1.5f), Width = (0.1f, 0.2f),
    });

    /// <summary>Carrots that jump out of the beds.</summary>
    internal static FeedbackPlayer Harvest() =>
        Effect(Burst("icon-resource-carrot", 8, (1.1f, 1.8f), (0.2f, 0.28f)), sound: "Harvest_SFX_Gameplay");

    private static ParticleEmitter Burst(string drawing, int count, (float, float) speed, (float, float) width) => new()
    {
        Sprite = Sprites.Get(drawing), Rate = 0, BurstCount = count, Duration = 0.1f, SpawnRadius = _beds, Spread = 70, Speed = speed,
        Acceleration = new Vector2(0, -3), Lifetime = (0.6f, 0.9f), Width = width, EndScale = 0.9f,
    };

    private static FeedbackPlayer Effect(ParticleEmitter pieces, float above = 0.15f, string sound = "")
    {
        (pieces.SortingLayer, pieces.Light) = (SceneryLayers.Overhead, Lights.Lamps);
        var effect = new FeedbackPlayer { Steps = { new ParticleStep { Emitter = pieces } } };
        if (sound.Length > 0) effect.Steps.Add(new FeedbackSoundSnuvel { soundName = sound });
        // The effect lies above the middle of the farm, which is two cells wide.
        _ = new SceneObject("Effect") { Position = IsoGrid.ToWorld(0.5f, 0) + new Vector2(0, above), Components = { pieces, effect } };
        return effect;
    }
}
