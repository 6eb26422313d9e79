/*
 * Builds a demonstration scene with a small square tile map, where one button puts down pooled
 * objects and another turns them. Register gives the scene factory Meadow to Scenes, and Meadow
 * joins the map, the spawner, the camera and the buttons. A press of the first button runs Spawn
 * in the controller, which asks its base class to place one object at a random cell. The objects
 * belong to the pool that OnCreated prepares, so it must run before the first press.
 */
namespace Fernhallow;

/// <summary>The simplest object for a tile map, and a developers' scene in which it can be placed.</summary>
public sealed class Tilemap2D_ConcreteGameobject : Tilemap2D_Gameobject
{
    internal const string Name = "Tile map";
    private const int Side = 6;

    public override Tile2DContent TileContent => Tile2DContent.Empty;

    public override void UpdateGameobjectSprite() { }

    // Two of the methods below throw an exception. They are never called, because this scene has no inventory.
    public override void SetInventoryItem(Tilemap2D_InventoryItem item) => throw new NotImplementedException();

    public override void UpdateInventoryItem() { }

    public override void SelectByFinger(Finger finger) { }

    public override void FingerDown(Finger finger) { }

    public override void FingerOld(Finger finger) => throw new NotImplementedException();

    public override void HandleFingerSelect(Finger finger) { }

    internal static void Register() => Scenes.Register(Name, Meadow);

    /// <summary>
    /// Placed is the one state that shows the object; any other state hides it.
    /// </summary>
    protected override void HandleStateChange(Tilemap2D_GO_State newState) => SetVisible(newState == Tilemap2D_GO_State.Placed);

    protected override void OnCompleteLoadingSpriteOperation(Sprite? sprite) { }

    private static SceneObject Meadow()
    {
        // The two ranges give 36 tiles, from (0, 0) and (0, 1) up to (5, 5). The spawner below
        // must get this same map object.
        var map = new Tilemap2D
        {
            // objects without content may be placed everywhere
            myTilemapRules = new Tilemap2DRules { rules = [new Tilemap2DContentRule()] },
            baseTilemap =
            [
                .. from x in Enumerable.Range(0, Side)
                   from y in Enumerable.Range(0, Side)
                   select new Tile2D(new Vector2Int(x, y)),
            ],
        };
        var spawner = new Tilemap2D_ConcreteGameobject_SceneController { myTilemap2D = map };
        return new SceneObject("Meadow")
        {
            Components = { map, spawner },
            Children =
            {
                new SceneObject("Camera")
                {
                    // Integer division gives cell (3, 3), as a side of six has no middle cell.
                    Position = IsoGrid.Center(Side / 2, Side / 2),
                    Components = { new Camera { OrthographicSize = 3.4f, Background = Ground.Green } },
                },
                Ui.Canvas("Controls", 10, Ui.Row(RectLayout.Row(0, 60, 20), 16,
                    DevUi.Button("Put something down", spawner.Spawn, RectLayout.Center(260, 46)),
                    DevUi.Button("Turn everything", static () => TurnAll(), RectLayout.Center(260, 46)))),
            },
        }.Holding(map.baseTilemap.Select(static t => ExamplePlaceableObjects.Plot(IsoGrid.Center(t.CellPosition.x, t.CellPosition.y))));
    }

    private static void TurnAll()
    {
        // The search runs at each press, so objects spawned since the last press turn too.
        foreach (var tileObject in Scenes.FindAll<Tilemap2D_ConcreteGameobject>()) tileObject.TurnRight();
    }
}

/// <summary>Places objects from a pool on the tile map.</summary>
public sealed class Tilemap2D_ConcreteGameobject_SceneController : Tilemap2D_Gameobject_SceneController<Tilemap2D_ConcreteGameobject>
{
    private readonly Tilemap2D_GO_Data _kind = new() { ID = "example.teapot" };

    public string gameobjectPoolKey { get; init; } = "ConcreteGameobject";

    internal void Spawn()
    {
        // Both sixes repeat Side, which is private to the other class, so a new map size must be
        // entered here as well.
        var coord = new Vector2Int(Dice.Int(0, 6), Dice.Int(0, 6));
        SpawnTilemapGameobjectList(gameobjectPoolKey, [new Tilemap2D_GO_SaveData(_kind) { OriginCoord = coord }]);
    }

    protected override void OnCreated()
    {
        var pools = PoolManager.Instance;
        // An existing pool with this key is kept, so a second controller with the same key shares
        // it.
        if (!pools.Pools.ContainsKey(gameobjectPoolKey))
            pools.CreatePrefabPool(new Template("Pools/" + gameobjectPoolKey, Thing), 1, gameobjectPoolKey);
    }

    private static SceneObject Thing()
    {
        var body = ExamplePlaceableObjects.Body("building-tea");
        // The renderer sits on the child object, so it is handed over here.
        var tileObject = new Tilemap2D_ConcreteGameobject { MyGameobjectRenderer = body.Get<SpriteRenderer>() };
        return new SceneObject("Thing")
        {
            Components = { new SortingController(), tileObject },
            Children = { body },
        };
    }
}
