namespace Fernhallow;

/// <summary>Everything in the village that is used again and again.</summary>
internal static class MainPools
{
    internal static IEnumerable<PoolObject> All =>
    [
        new(PoolKeys.BuildingStoreBuyButton, new Template("Pools/BuyButton", StoreCards.Compose), 0),
        new(PoolKeys.ResourceBarIconButton, new Template("Pools/ResourceIcon", ResourceIcons.ComposeIcon), 2),
        new(PoolKeys.UpgradeResourceUI, new Template("Pools/UpgradeRow", ResourceIcons.ComposeRow), 0),
        new(PoolKeys.BackgroundCrop, new Template("Pools/Crop", Crop), 2),
        new(PoolKeys.SpawnerCrop, new Template("Pools/CropPlace", static () => new SceneObject("Crop place") { Components = { new BackgroundCropSpawnPosition() } }), 0),
        new("NewPuffParticles ExtraBig", Cloud("NewPuff", 22, 0.9f, (0.25f, 0.5f), "NewPuffParticles ExtraBig"), 1),
        new("AreaPuff", Cloud("AreaPuff", 3, 0.25f, (0.16f, 0.3f), "AreaPuff"), 0),
        Growth(SpawnParticleType.ExtraSmallNs, 3, 0.1f),
        Growth(SpawnParticleType.SmallNs, 4, 0.15f),
        Growth(SpawnParticleType.BasicNs, 5, 0.2f),
        Growth(SpawnParticleType.Basic, 6, 0.25f),
        Growth(SpawnParticleType.Big, 10, 0.4f),
        Growth(SpawnParticleType.ExtraBig, 18, 0.7f),
    ];

    private static PoolObject Growth(SpawnParticleType type, int count, float area) =>
        new(SpawnBuildingParticlesManager.GetPoolKey(type), Cloud("Growth" + type, count, area, (0.14f, 0.28f), null), 1);

    /// <param name="pool">The pool into which it goes back by itself.</param>
    private static Template Cloud(string name, int count, float area, (float, float) width, string? pool) => new("Pools/" + name, () =>
    {
        var cloud = new SceneObject(name)
        {
            Components =
            {
                new ParticleEmitter
                {
                    Picture = Pictures.Get("fx-puff"), SortingLayer = SceneryLayers.Glow, Light = Lights.World, Rate = 0, BurstCount = count, PlaysAtStart = pool != null,
                    Area = new Vector2(area, area * 0.6f), Speed = (0.2f, 0.7f), Life = (0.4f, 0.9f), Width = width, EndScale = 1.3f,
                },
            },
        };
        if (pool != null) cloud.Components.Add(new ParticlePoolBehavior { poolKey = pool });
        return cloud;
    });

    private static SceneObject Crop()
    {
        var (plant, tap) = (new SceneObject("Plant"), new TapArea { Box = new Box(new Vector2(-0.28f, -0.12f), new Vector2(0.28f, 0.45f)) });
        return new SceneObject("Crop") { Components = { tap, new BackgroundCropBehavior { collider = tap, Plant = plant } }, Children = { plant } };
    }
}
