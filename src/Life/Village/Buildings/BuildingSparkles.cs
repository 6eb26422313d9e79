/*
 * Builds an object around one emitter that starts by itself and keeps a thin stream going, so a
 * caller needs only a name and no call to begin.
 */
namespace Fernhallow;

/// <summary>Sparkles that rise around a building which has something to show.</summary>
internal static class BuildingSparkles
{
    internal static SceneObject Compose(string name) => new(name)
    {
        Position = new Vector2(0, 0.1f),
        Components =
        {
            new ParticleEmitter
            {
                // At 3 a second, living 1 to 1.7 seconds each, about four are seen at once.
                Picture = Pictures.Get("fx-sparkle"),
                SortingLayer = SceneryLayers.Glow,
                PlaysAtStart = true,
                Rate = 3,
                Area = new Vector2(0.55f, 0.4f),
                Spread = 40,
                Speed = (0.15f, 0.35f),
                Life = (1, 1.7f),
                Width = (0.12f, 0.22f),
            },
        },
    };
}
