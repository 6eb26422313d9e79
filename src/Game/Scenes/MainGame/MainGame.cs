namespace Fernhallow;

/// <summary>
/// The village, which is the scene in which the game is played. Each feature adds its parts to the lists below during set-up.
/// </summary>
public static partial class MainGame
{
    public const string Name = "MainGame";

    /// <summary>
    /// Factories of the components that exist once in the village. Each gets an object of its own, before the map is created.
    /// </summary>
    public static Registry<Func<Component>> Managers { get; } = [];

    /// <summary>Factories of the objects in the village, apart from the ground, the trees and the buildings.</summary>
    public static Registry<Func<SceneObject>> World { get; } = [];

    /// <summary>
    /// Factories of the controls that are always visible over the village. A control can register its buttons with the controller, which
    /// turns them off during stories.
    /// </summary>
    public static Registry<Func<InGameUIController, SceneObject>> Hud { get; } = [];

    /// <summary>Factories of all windows, which are closed at first. <see cref="Ui.WindowCanvas"/> makes such a window.</summary>
    public static Registry<Func<SceneObject>> Windows { get; } = [];

    public static void Register() => Scenes.Register(Name, static () =>
        [ComposePools, ComposeManagers, Cameras, Map,
            Wood.Compose, Clearing.Compose, Air.Compose, .. World, ComposeHud, ComposeWindows, Start]);

    /// <summary>Pools survive when another scene is loaded, but managers don't. So the pools have an object of their own.</summary>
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
