/*
 * Registers factories with MainPools and assembles the scene objects that they return. A factory
 * creates tap areas, emitters and feedback players as locals first, because the same instances are
 * attached to the object and also handed to the behaviour that controls them. Crops and coins
 * share the burst and the picking effect, and Glint is called by BackgroundCropBehavior for each
 * new plant.
 */
namespace Fernhallow;

/// <summary>Creates the pools for crops, for the places where they grow, and for coins in front of buildings.</summary>
internal static class Crops
{
    internal static void AddPools()
    {
        MainPools.Add(PoolKeys.BackgroundCrop, Crop);
        MainPools.Add(PoolKeys.ClickableResource, Resource);
        MainPools.Add(PoolKeys.SpawnerCrop,
            static () => new SceneObject("Crop place") { Components = { new BackgroundCropSpawnPosition() } });
    }

    /// <summary>
    /// Coins, drawing and scale are set again by BackgroundCropBehavior.Spawn, so only what holds
    /// for each reuse belongs here.
    /// </summary>
    private static SceneObject Crop()
    {
        // The plant is a child of its own because the behaviour destroys its children and scales
        // it to zero. Earth and leaves are its siblings, so they neither vanish nor shrink with
        // it.
        var plant = new SceneObject("Plant");
        var tap = new TapArea { Rect = new RectF(new Vector2(-0.28f, -0.12f), new Vector2(0.28f, 0.45f)), HasPriority = true };
        // Burst sets a rate of 0, so the pieces come from the feedback steps: 4 when the crop
        // appears, 7 when it is picked.
        var (earth, leaves) = (Burst("fx-puff", (0.08f, 0.16f)), Burst("fx-leaf", (0.1f, 0.17f)));
        var grown = new FeedbackPlayer { Steps = { new ParticleStep { Emitter = earth, Burst = 4 } } };
        var picked = PickedEffect(leaves);
        var crop = new BackgroundCropBehavior { collider = tap, Plant = plant, _SpawnFeedback = grown, _TapFeedback = picked };
        return new SceneObject("Crop")
        {
            // lets the player pick several crops with quick taps
            Components = { tap, crop, grown, picked, new DebounceGroup { SharedKey = typeof(Crops) } },
            Children =
            {
                plant,
                new SceneObject("Earth") { Components = { earth } },
                new SceneObject("Leaves") { Components = { leaves } },
            },
        };
    }

    /// <summary>Creates an occasional spark that marks a crop as something to pick.</summary>
    internal static SceneObject Glint() => new("Glint")
    {
        Position = new Vector2(0, 0.2f),
        Components =
        {
            new ParticleEmitter
            {
                // Emission has to start by itself, since no feedback player refers to this
                // emitter.
                Sprite = Sprites.Get("fx-sparkle"), SortingLayer = SceneryLayers.Overhead,
                PlaysAtStart = true, Rate = 1.4f,
                SpawnRadius = new Vector2(0.22f, 0.16f), Speed = (0.02f, 0.08f), Lifetime = (0.9f, 1.4f), Width = (0.15f, 0.26f),
            },
        },
    };

    private static SceneObject Resource()
    {
        var renderer = new SpriteRenderer { Light = Lights.Lamps }; // goods on the ground must be visible at night
        var tap = new TapArea { Rect = new RectF(new Vector2(-0.3f), new Vector2(0.3f)), HasPriority = true };
        var sparks = Burst("fx-coin-spark", (0.08f, 0.15f));
        var gone = PickedEffect(sparks);
        // The picture has its own 0.6 in a child, because ClickableResource animates the scale of
        // the parent from 0 to 1. A tap turns off only the collider and the renderer, so the
        // sparks can still play until the object returns to the pool.
        return new SceneObject("Clickable resource")
        {
            Components = { tap, new ClickableResource { _Collider = tap, _SpriteRenderer = renderer, _DisappearParticle = gone }, gone },
            Children =
            {
                new SceneObject("Picture") { Components = { renderer } }.Sized(0.6f),
                new SceneObject("Sparks") { Components = { sparks } },
            },
        };
    }

    private static FeedbackPlayer PickedEffect(ParticleEmitter pieces) => new()
    {
        Steps = { new ParticleStep { Emitter = pieces, Burst = 7 }, new FeedbackSoundSnuvel { soundName = "Harvest_SFX_Gameplay" } },
    };

    /// <summary>Creates a burst of small particles that fly up and fall.</summary>
    private static ParticleEmitter Burst(string drawing, (float, float) width) => new()
    {
        Sprite = Sprites.Get(drawing),
        Light = Lights.Lamps,
        Order = 1,
        Rate = 0,
        SpawnRadius = new Vector2(0.12f, 0.06f),
        Direction = 90,
        Spread = 130,
        Speed = (0.6f, 1.3f),
        Acceleration = new Vector2(0, -2.6f),
        Lifetime = (0.35f, 0.7f),
        Width = width,
    };
}
