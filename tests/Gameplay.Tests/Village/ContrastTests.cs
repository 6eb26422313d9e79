/*
 * Compares screenshots of the bare grass with screenshots of the same place after something has
 * been added. The night test spawns neighbours, buildings and moments one by one on the lawn and
 * measures which share of their pixels is clear. The plot test compares the average luminance of
 * each free cell before and after the building mode is switched on. Both first wait for the light
 * of the hour, and the camera must show the same view in both pictures of a comparison.
 */
using System.Globalization;
using SkiaSharp;

namespace Fernhallow.Tests;

/// <summary>Measures in screenshots how clearly things stand out from the grass. Only their brightness is compared.</summary>
public sealed class ContrastTests : VillageGame
{
    private const float ClearContrast = 3;
    private const float ClearShare = 0.1f;
    /// <summary>
    /// Lower than the limit for things, and applied to the average of a whole cell instead of
    /// single pixels.
    /// </summary>
    private const float PlotContrast = 1.5f;

    /// <summary>Position on the grass where the things are placed, in the middle of the screen.</summary>
    private static readonly Vector2 _lawn = new(5.9f, 2.9f);

    [Fact]
    public void Neighbours_buildings_and_moments_stand_out_from_the_grass_at_night()
    {
        foreach (var other in Scenes.FindAll<SpriteRenderer>().ToArray()) other.Enabled = false;
        foreach (var other in Scenes.FindAll<ParticleEmitter>().ToArray()) other.Enabled = false;
        var unclear = new List<string>();
        foreach (var hour in (int[])[22, 2])
        {
            WaitForLight(hour);
            LookAt(_lawn + new Vector2(0, 0.5f), zoom: 1.8f);
            // Taken once per hour, after the camera is set. ClearShareOf reads it at the same
            // pixel coordinates as its own screenshot, so the camera must not move until the last
            // thing is measured.
            using var lawn = SKBitmap.FromImage(Game.TakeScreenshot());
            foreach (var thing in Things(hour))
            {
                thing.Position = _lawn;
                Game.Spawn(thing);
                Game.Step();
                var share = ClearShareOf(thing, lawn);
                // Collects the failures instead of stopping, so that one run names all unclear
                // things of both hours.
                if (share < ClearShare) unclear.Add($"{thing.Name} at {hour}:00: {share:P0}");
                thing.Destroy();
            }
        }
        Assert.Empty(unclear);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(7)]
    [InlineData(12)]
    [InlineData(19)]
    [InlineData(22)]
    public void Free_plots_stand_out_from_the_grass_at_each_time_of_day(int hour)
    {
        foreach (var other in Scenes.FindAll<SpriteRenderer>().ToArray()) other.Enabled = false;
        WaitForLight(hour);
        var plots = Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building)!;
        Assert.NotEmpty(plots);
        // Must be measured before the building mode marks the plots. The index later pairs each
        // plot with its own grass.
        var grass = Array.ConvertAll(plots, LuminanceOf);
        Builder.SetGridBuildingMode(true);
        Game.Run(0.5f);
        foreach (var (i, plot) in plots.Index())
        {
            var contrast = ColorContrast.Between(LuminanceOf(plot), grass[i]);
            Assert.True(contrast >= PlotContrast, $"The plot at {plot} has a contrast of {contrast:0.00}.");
        }
    }

    private static void LookAt(Vector2 place, float zoom)
    {
        CameraController.instance.SetStaticZoom(zoom);
        CameraController.instance.SetStaticPosition(place);
    }

    /// <summary>Waits until the light of the hour is there and the leaves have left the screen.</summary>
    private void WaitForLight(int hour)
    {
        SaveManager.SetPersistentVariable("Tutorial", "KnowsHours", true); // otherwise a hint would cover a part of the village
        // Hours before noon belong to the second day, so going from 22 to 2 moves the clock
        // forward by 4 hours and not back.
        Game.Clock.JumpTo($"2026-05-{(hour < 12 ? 2 : 1):00} {hour:00}:00");
        var day = DayNightController.Instance!;
        Game.RunUntil(() => day.CurrentDayNightData!.Contains(hour) && Lights.World.Tint == day.CurrentDayNightData.lightColor);
        Game.RunUntil(static () => !ScreenEffectsManager.Instance.transitionGameobject!.Active);
    }

    private static IEnumerable<SceneObject> Things(int hour)
    {
        foreach (var neighbour in Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters)
            yield return new SceneObject(neighbour.ID) { Components = { VisitorTemplate.FigureOf(neighbour, neighbour.Size) } };
        foreach (var building in AssetReferencesManager.Instance.GetAssetsByType<BuildingData>().Where(static b => b.Drawing.Length > 0))
        {
            var view = new BuildingView { Drawing = building.Drawing, Sign = building.Sign, Cells = (building.Size.x, building.Size.y) };
            yield return new SceneObject(building.ID) { Components = { view } };
        }
        foreach (var row in TableFile.Read("activities"))
        {
            int[] hours = [.. row.Text("hours").Split('-').Select(static h => int.Parse(h, CultureInfo.InvariantCulture))];
            // Both ends are included, and a range may pass midnight. With 21-3, the hours 22 and 2
            // match, but 12 doesn't.
            if (hours[0] <= hours[1] ? hour >= hours[0] && hour <= hours[1] : hour >= hours[0] || hour <= hours[1])
                yield return new SceneObject(row.Text("name")) { Components = { new MomentView { Moment = row.Text("name") } } };
        }
    }

    /// <summary>Returns the share of a thing's pixels that stand out clearly from the grass, from 0 to 1.</summary>
    private float ClearShareOf(SceneObject thing, SKBitmap lawn)
    {
        using var screen = SKBitmap.FromImage(Game.TakeScreenshot());
        // Leaves out the light of lamps and the shadows, so that only the thing itself can make it
        // stand out.
        var sprites = thing.GetBelow<SpriteRenderer>()
            .Where(static s => s.Running && s.Light != Glows.Lamps && s.SortingLayer != SceneryLayers.Shadows).ToArray();
        var camera = CameraRef.Instance.MainCamera;
        var (low, high) = (camera.ToScreen(sprites.Select(static s => s.Bounds.Min).Aggregate(Vector2.Min)),
            camera.ToScreen(sprites.Select(static s => s.Bounds.Max).Aggregate(Vector2.Max)));
        var (thingPixels, grass) = (new List<double>(), 0.0);
        for (var x = Math.Max(0, (int)low.X); x < Math.Min(high.X, screen.Width); x += 3)
        {
            for (var y = Math.Max(0, (int)low.Y); y < Math.Min(high.Y, screen.Height); y += 3)
            {
                var at = camera.ToWorld(new Vector2(x + 0.5f, y + 0.5f));
                if (!Array.Exists(sprites, s => s.IsOpaqueAt(at))) continue;
                // Screen positions count from the bottom and bitmap rows from the top. In a
                // picture 1080 pixels high, y 0 is read from row 1079.
                thingPixels.Add(ColorContrast.Luminance(screen.GetPixel(x, screen.Height - 1 - y)));
                grass += ColorContrast.Luminance(lawn.GetPixel(x, screen.Height - 1 - y));
            }
        }
        // Averages the grass over exactly the pixels that the thing covers, and then compares each
        // of its pixels with this one value.
        grass /= thingPixels.Count;
        return thingPixels.Count(p => ColorContrast.Between(p, grass) >= ClearContrast) / (float)thingPixels.Count;
    }

    /// <summary>Returns the average luminance of a cell in the middle of the screen.</summary>
    private double LuminanceOf(Vector3Int cell)
    {
        var middle = IsoGrid.Center(cell.x, cell.y);
        LookAt(middle, zoom: 2);
        using var screen = SKBitmap.FromImage(Game.TakeScreenshot());
        var (sum, count) = (0.0, 0);
        for (var right = -0.4f; right <= 0.4f; right += 0.05f)
        {
            // Counts the samples as they are taken, because rounding in the float steps may add or
            // drop the last one. The average stays right either way.
            for (var left = -0.4f; left <= 0.4f; left += 0.05f, count++)
            {
                var at = CameraRef.Instance.MainCamera.ToScreen(middle + IsoGrid.ToWorld(right, left));
                sum += ColorContrast.Luminance(screen.GetPixel((int)at.X, screen.Height - 1 - (int)at.Y));
            }
        }
        return sum / count;
    }
}
