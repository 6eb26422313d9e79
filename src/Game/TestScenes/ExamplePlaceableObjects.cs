/*
 * Shows how the placing system is used with types derived from its base classes. Register adds a
 * scene made of a camera, an unlocked grid of 6 by 6 cells, a town with two saved buildings and
 * two buttons. The scene controller places the saved buildings when it starts, and the buttons
 * place further ones through the builder. Both ways use the two kinds that the static fields hold.
 */
namespace Fernhallow;

/// <summary>Example of an object on the grid, derived from <see cref="PlaceableObject"/>.</summary>
public sealed class ExamplePlaceableObject : PlaceableObject;

public sealed class ExamplePlaceableObjectData : PlaceableObjectData;

public sealed class ExamplePlaceableObjects_Builder : PlaceableObjects_Builder;

/// <summary>Places the objects of its list on the map when the scene begins.</summary>
public sealed class ExamplePlaceableObjects_SceneController : PlaceableObjbects_SceneController
{
    /// <summary>
    /// Has to be filled before the component starts, because OnStarted places what is in the list
    /// at that moment.
    /// </summary>
    public List<PlaceableObject_SaveData> PlacedObjectsSaveData { get; } = [];

    public override void Init() => SpawnPlacedObjectsFromList(PlacedObjectsSaveData, null);

    protected override void OnStarted() => Init();
}

/// <summary>Developers' scene with a small grid. A tap moves the held object, and two fingers zoom.</summary>
internal static class ExamplePlaceableObjects
{
    private const string Name = "Placing";
    private const int Side = 6;

    /// <summary>
    /// Kind also registers the building's template, so creating these fields is what makes the
    /// prefabs loadable.
    /// </summary>
    private static readonly ExamplePlaceableObjectData _hut = Kind("example.hut", "building-tea", 1);
    private static readonly ExamplePlaceableObjectData _field = Kind("example.field", "building-carrot-farm", 2);

    internal static void Register()
    {
        Scenes.Register(Name, Meadow, Grid, Town, Controls);
        TestScenes.OtherScenes.Add(Name);
    }

    /// <summary>
    /// The camera stands over cell (3, 3), because Side / 2 is 3. With an even side, no cell lies
    /// exactly in the middle.
    /// </summary>
    private static SceneObject Meadow() => new("Meadow")
    {
        Position = IsoGrid.Center(Side / 2, Side / 2),
        Components = { new Camera { OrthographicSize = 3.4f, Background = Ground.Green }, new PanZoom() },
    };

    private static SceneObject Grid()
    {
        // Makes 36 tiles, with x and y from 0 to 5.
        var tiles = from x in Enumerable.Range(0, Side)
                    from y in Enumerable.Range(0, Side)
                    select new GridTile(new Vector3Int(x, y), IsoGrid.Center(x, y), IsoGrid.Center(x, y), PlaceableContents.Plot);
        var area = new GridArea { Id = "Example", MyAreaGridTiles = [.. tiles] };
        // The saved state carries the same Id as the area and unlocks it, so no earlier save is
        // needed.
        area.Initialize(new GridArea_SaveData { Id = "Example", UnlockingState = UnlockingState.UNLOCKED });
        // The same area object is listed in the controller and added as a component. The plot
        // sprites are separate children, one per tile.
        return new SceneObject("Grid") { Components = { new GridController { GridAreas = { area } }, area } }.Holding(
            area.MyAreaGridTiles.Select(static t => Plot(t.CenterWorldPosition)));
    }

    /// <summary>Sprite of one grid cell.</summary>
    internal static SceneObject Plot(Vector2 center) => new("Plot")
    {
        Position = center, Components = { new SpriteRenderer { Sprite = Sprites.Get("tile-plot-a"), Order = -10 } },
    };

    /// <summary>Sprite of a building. It is moved down, because the origin of these sprites is the front corner of the cell.</summary>
    internal static SceneObject Body(string picture) => new("Body")
    {
        Position = new Vector2(0, -IsoGrid.CellHeight / 2), Components = { new SpriteRenderer { Sprite = Sprites.Get(picture) } },
    };

    private static SceneObject Town()
    {
        var town = new ExamplePlaceableObjects_SceneController();
        town.PlacedObjectsSaveData.Add(new PlaceableObject_SaveData { Data = _hut, Coord = new Vector3Int(1, 1) });
        town.PlacedObjectsSaveData.Add(new PlaceableObject_SaveData { Data = _field, Coord = new Vector3Int(3, 3) });
        return new SceneObject("Town") { Components = { new ExamplePlaceableObjects_Builder(), town } };
    }

    private static SceneObject Controls() => Ui.Canvas("Controls", 10, Ui.Row(RectLayout.Row(0, 60, 20), 16,
        DevUi.Button("Place a hut", static () => Place(_hut), RectLayout.Center(220, 46)),
        DevUi.Button("Place a field", static () => Place(_field), RectLayout.Center(220, 46))));

    /// <summary>
    /// Puts a building of this kind on a cell picked from those that the builder reports as
    /// available for its size and content mask.
    /// </summary>
    private static void Place(ExamplePlaceableObjectData kind)
    {
        var builder = PlaceableObjects_Builder.Instance;
        // The pattern fails for null and for an empty list, so Dice.Pick gets at least one cell.
        if (builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask) is not [_, ..] free)
            Toast.Show("Nothing is free");
        else
            builder.PlaceSaved(new PlaceableObject_SaveData { Data = kind, Coord = Dice.Pick(free) }, PlacingType.ByInitialization);
    }

    /// <summary>
    /// Creates the data of a building and registers the template it refers to. For "example.hut",
    /// both use the path "Tests/example.hut"; if the two differed, the data would point to a
    /// template that isn't registered here. A width of 2 gives a size of 2 by 1.
    /// </summary>
    private static ExamplePlaceableObjectData Kind(string id, string picture, int width)
    {
        Resources.Register(new Template("Tests/" + id, () =>
        {
            // Kept in a variable, because its rootTransform can be set only after the object that
            // contains it has been created.
            var sorting = new SortingController();
            var placedObject = new SceneObject(id) { Components = { sorting, new ExamplePlaceableObject() }, Children = { Body(picture) } };
            sorting.rootTransform = placedObject.Transform;
            return placedObject;
        }));
        return new ExamplePlaceableObjectData
        {
            ID = id, MyPoolKey = id, Size = new Vector2Int(width, 1), BuildingPrefab = new TemplateReference("Tests/" + id),
        };
    }
}
