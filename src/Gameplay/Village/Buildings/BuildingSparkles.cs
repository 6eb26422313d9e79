/*
 * Builds a scene object with one looping emitter, which SpecialBuildingParts attaches to a
 * building and hands to the component that switches it.
 */
namespace Fernhallow;

/// <summary>Particles around a building that has something new for the player.</summary>
internal static class BuildingSparkles
{
    internal static SceneObject Compose(string name) => new(name)
    {
        Position = new Vector2(0, 0.1f),
        Components =
        {
            new ParticleEmitter
            {
                // At 3 particles a second, each living 1 to 1.7 seconds, about 3 to 5 are visible
                // together.
                Sprite = Sprites.Get("fx-sparkle"),
                SortingLayer = SceneryLayers.Overhead,
                PlaysAtStart = true,
                Rate = 3,
                SpawnRadius = new Vector2(0.55f, 0.4f),
                Spread = 40,
                Speed = (0.15f, 0.35f),
                Lifetime = (1, 1.7f),
                Width = (0.12f, 0.22f),
            },
        },
    };
}
