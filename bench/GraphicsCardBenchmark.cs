using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// Tests drawing with a graphics card, as most players have it. First all windows are shown in different sizes for an hour of play. No
/// sprite may disappear, and the card's memory has to become free again. Then many frames are drawn both on the card and in memory: by day,
/// at night and in the main tutorial. Both images have to look alike. <c>--pictures FOLDER</c> saves the frames that differ, and
/// <c>--windows 3</c> opens only some windows. Needs a display; <c>xvfb-run</c> provides one.
/// </summary>
public sealed class GraphicsCardBenchmark : IBenchmark
{
    /// <summary>
    /// Side of the compared squares in pixels. Single pixels aren't compared, because a graphics card draws edges a little differently.
    /// </summary>
    private const int SquareSize = 8;

    /// <summary>
    /// Side of the compared squares, in pixels, when only a board with text is compared. Errors in the frame around the board can be this
    /// small.
    /// </summary>
    private const int SmallSquareSize = 4;

    private const int MaxDifference = 24;
    private const int ToleratedSquares = 2;

    /// <summary>
    /// Number of small squares that may differ. A card doesn't soften the outermost pixels of a drawing, so a sharp tip, such as that of
    /// the pencil beside a name, can differ in one square. Errors in a frame are longer than this.
    /// </summary>
    private const int ToleratedSmallSquares = 1;

    /// <summary>
    /// Sizes of the window, and scales of the screen. There are no larger ones, because OpenGL without a real card distorts images that are
    /// wider than 4000 pixels.
    /// </summary>
    private static readonly (int Width, int Height, float Scale)[] _sizes =
        [(1280, 720, 1), (1440, 900, 1), (1366, 768, 1.5f), (1024, 600, 1)];

    private readonly List<string> _different = [];
    private int _compared;

    public string Name => "card";
    public string Goal => "no sprite disappears or looks different; under 600 MB of the card's memory, under 400 MB after some seconds without changes, and under 100 MB of heap and sprites in normal memory (needs a display; xvfb-run provides one)";

    public string Measure()
    {
        string evening;
        using (var game = Enter("12:00"))
        {
            using var card = new GraphicsCardScreen();
            evening = SpendHour(game, card);
            foreach (var name in VisitWindows(game)) Compare(game, card, $"{name}-day");
            foreach (var (name, board) in ShowBoards(game)) Compare(game, card, name, board);
            WatchCinema(game, card);
        }
        using (var game = Enter("22:30"))
        {
            LoseCardDuringUpload(game);
            using var card = new GraphicsCardScreen();
            foreach (var name in VisitWindows(game)) Compare(game, card, $"{name}-night");
        }
        PlayFromFirstStart();
        if (_different.Count > 0) Environment.ExitCode = 1;
        return $"{evening}; {_different.Count} of {_compared} frames look different{List(_different)}";
    }

    private static string List(IReadOnlyCollection<string> names) => names.Count == 0 ? "" : $" ({string.Join(", ", names)})";

    private static HeadlessGame Enter(string hour)
    {
        GameSetup.Register();
        var game = new HeadlessGame($"2026-05-01 {hour}", width: 1280, height: 720) { KeepsOnlyErrors = true };
        FullVillage.Enter(game);
        game.Run(10, 0.1f);
        return game;
    }

    /// <summary>Shows the village and then each window, in changing sizes. Returns the name of what is shown.</summary>
    private static IEnumerable<string> VisitWindows(HeadlessGame game)
    {
        var menu = MenuController.Instance;
        menu.MenuSystem.CloseAll();
        game.Run(2, 0.1f);
        yield return "Village";
        foreach (var (i, window) in menu.menuWindows.Take(Options.Number("--windows", int.MaxValue)).ToArray().Index())
        {
            var (width, height, scale) = _sizes[i % _sizes.Length];
            Screen.SetSize(width, height, scale);
            menu.ShowWindow(window, hideOtherWindows: true);
            game.Run(1.5f, 0.1f);
            yield return window.ID;
        }
        menu.MenuSystem.CloseAll();
        game.Run(1, 0.1f);
    }

    /// <summary>
    /// Shows hints with one and with two lines, and the board with a neighbour's name. All of them appear in a small and in a large window.
    /// </summary>
    private static IEnumerable<(string Name, SceneObject Board)> ShowBoards(HeadlessGame game)
    {
        var menu = MenuController.Instance;
        var hint = Scenes.The<PassingHint>()!.Board;
        foreach (var (width, height) in new[] { (1280, 720), (2560, 1440) })
        {
            Screen.SetSize(width, height, 1);
            foreach (var words in new[] { "Hint_CleanVado", "Hint_Sweeping" })
            {
                hint.SetDialogueTutorial(words, below: true);
                game.Run(1, 0.1f);
                yield return ($"{words}-{width}", hint.Owner);
            }
            hint.DeactivateUIDialogue();
            menu.ShowWindow(WindowIDs.CLOTHES_INVENTORY_WINDOW_ID, hideOtherWindows: true);
            game.Run(1.5f, 0.1f);
            yield return ($"Name-{width}", Scenes.The<InventoryClothesUI>()!._CharacterName.Owner.Parent!);
            menu.MenuSystem.CloseAll();
            game.Run(1, 0.1f);
        }
    }

    /// <returns>A report about lost sprites and used memory.</returns>
    private static string SpendHour(HeadlessGame game, GraphicsCardScreen card)
    {
        using var watch = new MissingSpriteDetector();
        var most = 0L;
        foreach (var _ in VisitWindows(game))
        {
            DrawUntilLoaded(game, card, watch);
            for (var minute = 0; minute < 10; minute++)
            {
                game.Clock.Advance(TimeSpan.FromSeconds(12));
                game.Step();
                watch.CheckFrame(card.Draw);
            }
            most = Math.Max(most, card.UsedBytes);
        }
        for (var i = 0; i < 24; i++) // real time has to pass, because the card has a clock of its own
        {
            game.Step(1);
            card.Draw();
            Task.Delay(500).Wait();
        }
        FramePainter.PurgeUnusedResources();
        if (watch.MissingPages.Count > 0) Environment.ExitCode = 1;
        var pages = Resources.LoadAll<Sprite>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct().Sum(static p => p.Bytes);
        return $"{watch.MissingPages.Count} atlas pages were lost{List(watch.MissingPages)}; at most {most >> 20} MB on the card, {card.UsedBytes >> 20} MB at the end, and {(GC.GetTotalMemory(forceFullCollection: true) + pages) >> 20} MB of heap and sprites in normal memory";
    }

    /// <summary>Draws frames until all sprites are loaded.</summary>
    private static void DrawUntilLoaded(HeadlessGame game, GraphicsCardScreen card, MissingSpriteDetector watch)
    {
        for (var attempt = 0; attempt < 400; attempt++)
        {
            watch.CheckFrame(card.Draw);
            if (watch.IsComplete) return;
            Task.Delay(10).Wait();
            game.Step();
        }
    }

    /// <summary>
    /// Compares an ad film that the forest cinema shows. The cinema has to stay dark until all drawings of the film are loaded.
    /// </summary>
    private void WatchCinema(HeadlessGame game, GraphicsCardScreen card)
    {
        using var watch = new MissingSpriteDetector(); // while the detector exists, sprites are loaded in the background, as in a window
        Zelt.Ads!.ShowVideoAd(null, PlacementKeys.StoreFreeGemsAD);
        game.Run(1, 0.1f);
        var cinema = Scenes.The<ForestCinema>()!;
        for (var attempt = 0; attempt < 400 && cinema.Lights.Opacity < 1; attempt++)
        {
            Task.Delay(10).Wait();
            game.Step();
            card.Draw();
        }
        if (cinema.Lights.Opacity < 1) _different.Add("Film: the screen stays dark");
        Compare(game, card, "Film");
    }

    /// <summary>
    /// Loses the graphics card while half of a page is uploaded. The page has to be complete on the next card. A page that is released in
    /// this state must leave no memory behind.
    /// </summary>
    private void LoseCardDuringUpload(HeadlessGame game)
    {
        using var village = game.TakeScreenshot();
        var (lost, released) = (new PagePixels(village, 1), new PagePixels(game.TakeScreenshot(), 1));
        using (new GraphicsCardScreen()) _ = lost.Upload(FramePainter.GpuContext!);
        using var screen = new GraphicsCardScreen();
        var (card, before) = (FramePainter.GpuContext!, screen.UsedBytes);
        if (!released.Upload(card)) _different.Add("HalfWay: the first half was already the whole page");
        released.Release();
        card.PurgeResources();
        if (screen.UsedBytes > before) _different.Add($"HalfWay: {screen.UsedBytes - before} bytes weren't released");
        using var surface = SKSurface.Create(card, budgeted: true, village.Info);
        using var pixels = new SKBitmap(village.Info);
        surface.Canvas.DrawImage(lost.GpuImage(card), 0, 0, SKSamplingOptions.Default);
        surface.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0);
        using var drawn = SKImage.FromBitmap(pixels);
        if (FindDifference(drawn, village, SquareSize, 1) is { } difference) _different.Add($"HalfWay: {difference}");
        lost.Release();
        _compared++;
    }

    /// <summary>Plays from the first start to the end of the main tutorial, and compares some frames.</summary>
    private void PlayFromFirstStart()
    {
        const float frame = 1 / 30f;
        using var game = new HeadlessGame("2026-05-01 12:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        game.Restart();
        using var card = new GraphicsCardScreen();
        for (var i = 0; i < 300 / frame && Scenes.The<FernhallowTutorialController>() is not { MainTutorialHasFinished: true }; i++)
        {
            game.Step(frame);
            if (i % 15 == 14 && Scenes.Active?.Name == MainGame.Name) FirstPlayer.Act(game);
            if (i % 120 == 119) Compare(game, card, $"FirstPlay-{i * frame:000}");
        }
    }

    /// <param name="board">If it isn't null, only this object is compared, but more closely.</param>
    private void Compare(HeadlessGame game, GraphicsCardScreen card, string name, SceneObject? board = null)
    {
        using var drawn = card.TakeScreenshot();
        for (var i = 0; i < 4; i++) game.TakeScreenshot().Dispose(); // after some frames, everything that doesn't move is drawn from caches
        using var expected = game.TakeScreenshot();
        _compared++;
        if ((board == null ? FindDifference(drawn, expected, SquareSize, ToleratedSquares) : FindDifferenceOn(board, drawn, expected))
            is not { } difference) return;
        _different.Add($"{name} {difference}");
        if (Options.Text("--pictures", "") is not { Length: > 0 } folder) return;
        Screenshots.Save(drawn, Path.Combine(folder, $"{name}-card.png"));
        Screenshots.Save(expected, Path.Combine(folder, $"{name}-memory.png"));
    }

    /// <summary>Compares only the part of the screen that shows a board.</summary>
    private static string? FindDifferenceOn(SceneObject board, SKImage drawn, SKImage expected)
    {
        var (place, bounds) = (board.Transform, board.Transform.Bounds);
        var (from, to) = (place.ToScreen(bounds.Min), place.ToScreen(bounds.Max));
        var area = new SKRectI((int)from.X, (int)(drawn.Height - to.Y), (int)to.X, (int)(drawn.Height - from.Y));
        using var one = drawn.Subset(area);
        using var other = expected.Subset(area);
        return FindDifference(one, other, SmallSquareSize, ToleratedSmallSquares, area.Location);
    }

    /// <summary>Describes the largest difference between two images. Null if a player wouldn't notice any.</summary>
    /// <param name="corner">Position of the images on the screen.</param>
    private static string? FindDifference(SKImage one, SKImage other, int square, int tolerated, SKPointI corner = default)
    {
        var (width, height) = (one.Width / square, one.Height / square);
        using var a = Shrink(one);
        using var b = Shrink(other);
        var (count, most, place) = (0, 0, default(SKPointI));
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var (p, q) = (a.GetPixel(x, y), b.GetPixel(x, y));
                var difference = Math.Max(Math.Abs(p.Red - q.Red), Math.Max(Math.Abs(p.Green - q.Green), Math.Abs(p.Blue - q.Blue)));
                if (difference > MaxDifference) count++;
                if (difference > most) (most, place) = (difference, new SKPointI(x * square, y * square));
            }
        }
        return count <= tolerated ? null : $"{100.0 * count / (width * height):0.00} % at {corner.X + place.X} {corner.Y + place.Y}";

        SKBitmap Shrink(SKImage image)
        {
            var small = new SKBitmap(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
            using var canvas = new SKCanvas(small);
            canvas.DrawImage(image, new SKRect(0, 0, width * square, height * square), new SKRect(0, 0, width, height),
                new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
            return small;
        }
    }
}
