namespace Fernhallow;

/// <summary>The village in which the game is played.</summary>
public static partial class MainGame
{
    public const string Name = "MainGame";

    public static void Register() =>
        Scenes.Register(Name, Managers, Cameras, Map, Wood, Air, Rewards, Hud, Windows, Start);

    /// <summary>What others ask for by a static name has to be there before the first of them starts.</summary>
    private static SceneObject Managers() => new("Managers")
    {
        Components = { new FernhallowTutorialController(), new CharactersManager(), new ResourcesManager(), new BalanceManager() },
        Children =
        {
            new SceneObject("Pools") { Components = { new PoolManager { m_PoolsPrefabs = [.. MainPools.All] } } },
            new SceneObject("Building") { Components = { new SpawnBuildingParticlesManager(), new HoldToMove(), new WorkshopOutput() } },
            new SceneObject("Rating") { Components = { new RateMeManager() } },
            new SceneObject("Free coins") { Components = { new FreeCoinsADController() } },
            new SceneObject("Free gems") { Components = { new FreeGemsADController() } },
            new SceneObject("Videos for tired visitors") { Components = { new RestRequestAdManager() } },
            new SceneObject("Day and night") { Components = { new DayNightController { dayNightData = Resources.Load<DayNightData>(DayNightData.Path)! } } },
        },
    };

    private static SceneObject Rewards() => new("Ground rewards") { Components = { new BackgroundRewardsController() } };

    private static SceneObject Start() => new("Start") { Components = { new MainSceneInitializer() } };
}
