/*
 * Measures what a full village costs: the loading time, then the time and allocated bytes of a
 * frame, once with time stopped and once with walkers about. Measure prepares a game, handing over
 * BuildEverything to fill in the village, then loads it and passes Frame to Timing for both cases.
 * The quiet case has to come first, because the walkers stay in the game once they are spawned.
 */
using System.Diagnostics;
using Fernhallow.Core;
using Fernhallow.Framework;
using Fernhallow.Kit;
using Fernhallow.Village;
using Fernhallow.Visitors;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>A village with a house on every plot, and a dozen animals that walk about.</summary>
public sealed class VillageFigure : IFigure
{
    private const int Walkers = 12;

    private static readonly string[] _animals = ["figure-fox", "figure-bear", "figure-squirrel", "figure-rabbit", "figure-hedgehog"];

    /// <summary>Takes all calls and paints nothing: the game's own work is what counts.</summary>
    private static readonly SKCanvas _canvas = new SKNoDrawCanvas(1280, 720);

    public string Name => "village";
    public string Goal => "update and recorded drawing under 3 ms; nothing allocated when still, under 4 KB with 12 walkers; loading under 1.5 s of work";

    public string Measure()
    {
        using var game = Entrance.Prepare(BuildEverything);

        var began = Stopwatch.GetTimestamp();
        // The clock starts after Prepare, so setting up the game doesn't count as loading.
        Entrance.Load(game);
        var loading = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        game.Run(4);
        Time.Scale = 0; // nobody works, nothing grows
        var (still, stillBytes) = Timing.Of(Frame, 300);
        Time.Scale = 1;
        for (var i = 0; i < Walkers; i++) game.Spawn(Walker(i));
        game.Run(1);
        var (busy, busyBytes) = Timing.Of(Frame, 300);
        return $"{busy:0.00} ms and {busyBytes} bytes a frame with {Walkers} walkers, {still:0.00} ms and {stillBytes} bytes when still, loaded with {loading:0} ms of work";
    }

    private static void Frame()
    {
        Loop.Frame(1 / 60f);
        Loop.Draw(_canvas, 1280, 720);
    }

    private static void BuildEverything()
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        // Only purchasable buildings of one by one cell qualify. At least one must exist, because
        // the index below is taken modulo their number: with 3 houses, plot 4 gets houses[1].
        var houses = AssetReferencesManager.Instance.GetAssetsByType<BuildingData>().Where(static b => b.Size == new Vector2Int(1, 1) && b.CanBePurchased).ToArray();
        var village = new MainSceneDataEntity();
        village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = BuildingCatalogue.GreatTree });
        foreach (var (i, plot) in map.Plots.Index()) village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = houses[i % houses.Length].ID, Coord = plot });
        foreach (var (id, _) in map.Areas) village.AddAreaSaveData(new GridArea_SaveData { Id = id, UnlockingState = UnlockingState.UNLOCKED });
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
    }

    private static SceneObject Walker(int i)
    {
        // Starts repeat every 4 walkers and second points every 5, so no two of the 12 share a
        // route. Walker 7 starts at (2, -1) and goes on to (2, 1).
        var from = IsoGrid.Center(i % 4 - 1, -1);
        return new SceneObject("Walker")
        {
            Position = from,
            Components = { new Figure { Drawing = _animals[i % _animals.Length] }, new Stroll { Path = [from, IsoGrid.Center(2, i % 5 - 1), IsoGrid.Center(2, 4)], Rest = (0, 0.1f) } },
        };
    }
}
