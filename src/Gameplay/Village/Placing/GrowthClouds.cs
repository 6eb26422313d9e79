/*
 * Registers factories in MainPools, so that other code can take dust clouds by key. AddPools lists
 * the sizes, and Cloud builds each one as a single burst of puffs, because the emission rate is
 * zero. Clouds with a pool key start by themselves and carry the behavior that returns them. The
 * others do neither, so their user must start them too.
 */
namespace Fernhallow;

/// <summary>Creates the pools of dust clouds that appear when a building grows or an area opens.</summary>
internal static class GrowthClouds
{
    internal static void AddPools()
    {
        // The key is given twice and must match, because the cloud returns to the pool named by
        // the last argument.
        MainPools.Add("NewPuffParticles ExtraBig", static () => Cloud("NewPuff", 22, 0.9f, (0.25f, 0.5f), "NewPuffParticles ExtraBig"));
        MainPools.Add("AreaPuff", static () => Cloud("AreaPuff", 3, 0.25f, (0.16f, 0.3f), "AreaPuff"));
        Add(SpawnParticleType.ExtraSmallNs, 3, 0.1f);
        Add(SpawnParticleType.SmallNs, 4, 0.15f);
        Add(SpawnParticleType.BasicNs, 5, 0.2f);
        Add(SpawnParticleType.Basic, 6, 0.25f);
        Add(SpawnParticleType.Big, 10, 0.4f);
        Add(SpawnParticleType.ExtraBig, 18, 0.7f);
    }

    /// <summary>
    /// The key comes from GetPoolKey, so a lookup by the same type finds this pool.
    /// </summary>
    private static void Add(SpawnParticleType type, int count, float area) =>
        MainPools.Add(SpawnBuildingParticlesManager.GetPoolKey(type), () => Cloud("Growth" + type, count, area, (0.14f, 0.28f), null));

    /// <param name="pool">Key of the pool to which the cloud returns by itself, or null if the caller returns the cloud.</param>
    private static SceneObject Cloud(string name, int count, float area, (float, float) width, string? pool)
    {
        // The spawn area is flatter than wide: an area of 0.9 gives a radius of 0.9 by 0.54.
        var cloud = new SceneObject(name)
        {
            Components =
            {
                new ParticleEmitter
                {
                    Sprite = Sprites.Get("fx-puff"),
                    SortingLayer = SceneryLayers.Overhead,
                    Light = Lights.Lamps,
                    Rate = 0,
                    BurstCount = count,
                    PlaysAtStart = pool != null,
                    SpawnRadius = new Vector2(area, area * 0.6f),
                    Speed = (0.2f, 0.7f),
                    Lifetime = (0.4f, 0.9f),
                    Width = width,
                    EndScale = 1.3f,
                },
            },
        };
        if (pool != null) cloud.Components.Add(new ParticlePoolBehavior { poolKey = pool });
        return cloud;
    }
}
