/*
 * Composes the cameras and the map of the village. Cameras builds a lens and a separate rig, on
 * which dragging, zooming and the camera controller work together. Map turns the cells of
 * VillageMap into areas, then builds the grid with its controllers, the layer that takes taps on
 * the ground, and the land. The list of areas is shared by the grid controller and the land, so
 * both work on the same objects.
 */
namespace Fernhallow;

public static partial class MainGame
{
    /// <summary>
    /// Used for the rig, the lens and the controller's settings alike, so they agree from the first
    /// frame. It must stay between ZoomMin and ZoomMax.
    /// </summary>
    private const float GameplayZoom = 3.3f;

    /// <summary>
    /// First position of the camera. It is low enough that the controls on the screen don't cover the neighbours in front of the great
    /// tree.
    /// </summary>
    private static readonly Vector2 _startPosition = new(0.1f, 0.77f);

    private static SceneObject Cameras()
    {
        var rig = new CameraRig
        {
            Bounds = VillageMap.VisibleBounds, OuterBounds = VillageMap.UprightBounds, CoveredHeight = 0.14f,
            CenterLimits = VillageMap.CenterLimits, OrthographicSize = GameplayZoom
        };
        // Drag and zoom act on the rig and not on the lens, so they share one position and one
        // size.
        var drag = new CameraDragController { VirtualCamera = rig, Damping = 120, Inertia = 0.945f };
        var zoom = new CameraPinchZoom
        {
            Camera = rig, WheelSensitivity = 0.1f, ZoomClamp = true, ZoomMin = 1.8f, ZoomMax = 5.4f, NarrowestHalfWidth = 4.1f
        };
        var controller = new CameraController
        {
            VirtualCamera = rig,
            _CameraDrag = drag,
            _CameraZoom = zoom,
            CameraSettingsSO = new CameraSettingsS0
            {
                GameplayCameraZoom = GameplayZoom, TargetZoomTutorial = 2.1f, CinematicTutorialPosition = new Vector2(0, 1),
            },
        };
        var lens = new Camera { OrthographicSize = GameplayZoom };
        // The start position is given to the rig, which is the object that the controllers move.
        return new SceneObject("Cameras")
        {
            Children =
            {
                new SceneObject("Main Camera") { Components = { lens, new SoundListener { Camera = lens } } },
                new SceneObject("Rig") { Position = _startPosition, Components = { rig, drag, zoom, controller } },
            },
        };
    }

    private static SceneObject Map()
    {
        // Only the first area is open at the start, so the order of the areas matters. The focus
        // point is the mean of the tile centres: (0, 0) and (2, 0) give (1, 0). Each area needs at
        // least one tile, or this divides by zero. ToList makes the areas once for all their
        // users.
        var areas = VillageMap.Cells.Areas.Select(static (a, i) => new GridArea
        {
            Id = a.Id,
            MyAreaGridTiles = a.Tiles,
            DefaultUnlockingState = i == 0 ? UnlockingState.UNLOCKED : UnlockingState.LOCKED,
            FocusPoint = a.Tiles.Aggregate(Vector2.Zero, static (sum, t) => sum + t.CenterWorldPosition) / a.Tiles.Length,
        }).ToList();
        // Created before the grid, because VillageTree.Compose needs it while the grid's
        // components are being made.
        var world = new SceneObject("World");
        var grid = new SceneObject("Grid")
        {
            Components =
            {
                new GridController { GridAreas = areas },
                new GridAreas_StateController
                    { UnlockSoundName = "AreaUnlocked_SFX_Gameplay", ElementsByUnlockedAreas = VillageTree.Compose(world) },
                new SnuvelPathfinding(),
                new FernhallowPlaceableObjects_Builder(),
                new MainSceneController(),
            },
        };
        // One effect with two roles: the input handler calls on it, and the Turf object gives it a
        // place in the scene.
        var turf = new GroundTapEffect { Sound = "Grass_SFX_Gameplay" };
        var taps = new SceneObject("Taps")
        {
            Components =
                { new TapArea { Rect = VillageMap.UprightBounds, IsBackground = true }, new Grid_InputHandler { GroundTapEffect = turf } },
            Children = { new SceneObject("Turf") { Components = { turf } } },
        };
        taps.Transform.Depth = 1000; // the ground is the last object to get a tap
        grid.Children.Add(taps);
        // The land is composed last, when the grid already has its components and taps, and is
        // added before the grid.
        world.Children.Add([Land.Compose(grid, areas), grid]);
        return world;
    }
}
