namespace Fernhallow;

/// <summary>
/// The village in which the game is played: its frame, and the places for what the features bring. Each feature adds its parts in
/// the set-up of its subsystem.
/// </summary>
public static partial class MainGame
{
    public const string Name = "MainGame";

    /// <summary>One of a kind each, on an object of its own. They are there before anything else in the village.</summary>
    public static Registry<Func<Component>> Managers { get; } = [];

    /// <summary>What stands in the village beside ground, wood and buildings.</summary>
    public static Registry<Func<SceneObject>> World { get; } = [];

    /// <summary>
    /// What lies over the village all the time. It may make its buttons known to the controller, which switches them off during stories.
    /// </summary>
    public static Registry<Func<InGameUIController, SceneObject>> Hud { get; } = [];

    /// <summary>All windows, closed; <see cref="Ui.WindowCanvas"/> makes one.</summary>
    public static Registry<Func<SceneObject>> Windows { get; } = [];

    public static void Register() => Scenes.Register(Name, static () =>
        [ComposePools, ComposeManagers, Cameras, Map,
            Wood.Compose, Clearing.Compose, Air.Compose, .. World, ComposeHud, ComposeWindows, Start]);

    /// <summary>On their own: they survive scene loads, and the managers must not.</summary>
    private static SceneObject ComposePools() => InOwnObject(new PoolManager { m_PoolsPrefabs = [.. MainPools.All] });

    private static SceneObject ComposeManagers() => new SceneObject("Managers")
        .Holding(Managers.Select(static make => InOwnObject(make())));

    private static SceneObject InOwnObject(Component manager) => new(manager.GetType().Name) { Components = { manager } };

    private static SceneObject ComposeHud()
    {
        var hud = new InGameUIController();
        return new SceneObject("HUD")
        {
            Children =
            {
                Ui.Canvas("Controls", 0, Hud.Select(compose => compose(hud))).With(hud),
                Ui.Canvas("Flying rewards", FlyingRewards.Order).With(new ParticlesUIManager { prefabsDictionary = FlyingRewards.All }),
            },
        };
    }

    private static SceneObject ComposeWindows()
    {
        var menu = new MenuController();
        var windows = Windows.Select(static compose => compose()).ToArray();
        menu.menuWindows.AddRange(windows.Select(static w => w.Part<MenuWindow>()));
        return new SceneObject("Windows") { Components = { menu }, Children = { windows } };
    }

    private static SceneObject Start() => new("Start") { Components = { new MainSceneInitializer() } };
}
