/*
 * Times two jobs of the village grid without a window: the search for free cells, and the placing
 * and sorting of buildings. The first class searches a grid that it builds itself, while the
 * second loads a village and works on the controllers of that running game. Both keep their
 * preparation outside the timed part.
 */
using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>Measures how long the store searches for a free place for a building.</summary>
public sealed class FreeCellBenchmark : IBenchmark
{
    public string Name => "free-cells";
    public string Goal => "1,000 cells are searched for a free place of 2 by 2 cells in under 0.2 ms";

    public string Measure()
    {
        using var game = new HeadlessGame();
        const int plot = PlaceableContents.Ground | PlaceableContents.Plot;
        // The tiles form 40 columns and 25 rows: tile 45 lies at (5, 1), and the last one, 999, at
        // (39, 24).
        var tiles = Enumerable.Range(0, 1000)
            .Select(static i => new GridTile(new Vector3Int(i % 40, i / 40), default, default, plot) { IsUnlocked = true });
        var grid = new GridController { BaseTilemap = [.. tiles] };
        var found = 0;
        var (took, _) = Timing.Measure(
            () => found = grid.GetAvailableCoordsForContent(new Vector2Int(2, 2), PlaceableContents.Building)!.Length, 2000);
        return $"{took:0.000} ms, {found} places";
    }
}

/// <summary>Measures how long it takes to place the buildings of a full village, and to sort them for drawing.</summary>
public sealed class RespawnBenchmark : IBenchmark
{
    private const int Buildings = 100;

    public string Name => "respawn";
    public string Goal => $"{Buildings} saved buildings are placed in under 150 ms; sorting all of them allocates nothing";

    public string Measure()
    {
        using var game = VillageStart.Prepare();
        VillageStart.Load(game);

        // Buildings of one cell can stand on neighbouring keys of the tilemap without overlapping.
        var kinds = AssetReferencesManager.Instance.GetAssetsByType<BuildingData>()
            .Where(static b => b.Price > 0 && b.Size == new Vector2Int(1, 1)).ToArray();
        var cells = GridController.Instance.MyTilemap.Keys.ToArray();
        var took = new List<double>();
        var town = Scenes.Find<MainSceneController>()!;
        for (var round = 0; round < 7; round++)
        {
            // The village is emptied before the clock starts, so removing the buildings of the
            // last round doesn't count.
            foreach (var building in town.PlacedBuildings.ToArray()) PlaceableObjects_Builder.Instance.DespawnPlaceableObject(building);
            game.Step();
            var saved = Enumerable.Range(0, Buildings).Select(
                i => new PlaceableObject_SaveData { DataId = kinds[i % kinds.Length].ID, Coord = cells[i % cells.Length] }).ToList();
            var done = false;
            var began = Stopwatch.GetTimestamp();
            // The callback ends the loop below, so the time includes all game steps until the
            // placing is reported as done.
            town.SpawnPlacedObjectsFromList(saved, () => done = true);
            while (!done) game.Step();
            took.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        }
        var all = Scenes.FindAll<PlaceableObject>();
        var (sorting, bytes) = Timing.Measure(() =>
        {
            // An index is used because an enumerator could itself allocate, and the bytes are part
            // of the result.
            for (var i = 0; i < all.Count; i++) all[i].UpdateObjectSorting();
        });
        // The median of the seven rounds is the fourth time in ascending order. Order() leaves the
        // list as it is, so took[0] is still the first round.
        return $"{took.Order().ElementAt(took.Count / 2):0} ms, the first time {took[0]:0} ms; sorting {all.Count} buildings {sorting:0.00} ms and {bytes} bytes";
    }
}
