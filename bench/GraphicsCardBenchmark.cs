using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// The game as a graphics card draws it, which most players have. First an hour of windows and sizes: no picture may get lost, and the card
/// gives back what it needs no more. Then the same moments on the card and in memory, by day, at night and in the first play: they look
/// alike, and small boards do so from near. <c>--pictures FOLDER</c> keeps those that don't, and <c>--windows 3</c> opens only some. Needs
/// a display, such as that of xvfb-run.
/// </summary>
public sealed class GraphicsCardBenchmark : IBenchmark
{
    /// <summary>Sides of the squares that are compared, as edges are softer here and there.</summary>
    private const int SquareSize = 8;

    /// <summary>The same for a single board: a blurred piece of its frame is no larger.</summary>
    private const int SmallSquareSize = 4;

    private const int MaxDifference = 24;
    private const int ToleratedSquares = 3;

    /// <summary>In larger ones an OpenGL that the processor plays bends what is wider than 4000 pixels.</summary>
    private static readonly (int Width, int Height, float Scale)[] _sizes =
        [(1280, 720, 1), (1440, 900, 1), (1366, 768, 1.5f), (1024, 600, 1)];

    private readonly List<string> _different = [];
    private int _compared;

    public string Name => "card";
    public string Goal => "no picture is lost or looks different; under 600 MB of the card's memory, under 400 after some quiet seconds, and under 100 MB of heap and pictures beside it (needs a display, such as that of xvfb-run)";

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
        return $"{evening}; {_different.Count} of {_compared} moments look different{List(_different)}";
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

    /// <summary>The village and all its windows, each in another size.</summary>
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

    /// <summary>Hints with one line and with two, and the board with a neighbour's name. In a small window and in a large one.</summary>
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

    /// <returns>What was lost, and what it took.</returns>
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
        for (var i = 0; i < 24; i++) // real seconds: the card has a clock of its own
        {
            game.Step(1);
            card.Draw();
            Task.Delay(500).Wait();
        }
        FramePainter.PurgeUnusedResources();
        if (watch.MissingPages.Count > 0) Environment.ExitCode = 1;
        var pages = Resources.LoadAll<Sprite>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct().Sum(static p => p.Bytes);
        return $"{watch.MissingPages.Count} pages of pictures were lost{List(watch.MissingPages)}; at most {most >> 20} MB on the card and {card.UsedBytes >> 20} in the end, with {(GC.GetTotalMemory(forceFullCollection: true) + pages) >> 20} MB of heap and pictures beside it";
    }

    /// <summary>Draws until all that is seldom seen has been read.</summary>
    private static void DrawUntilLoaded(HeadlessGame game, GraphicsCardScreen card, MissingSpriteDetector watch)
    {
        for (var patience = 0; patience < 400; patience++)
        {
            watch.CheckFrame(card.Draw);
            if (watch.IsComplete) return;
            Task.Delay(10).Wait();
            game.Step();
        }
    }

    /// <summary>The cinema stays dark until all drawings of its film are there.</summary>
    private void WatchCinema(HeadlessGame game, GraphicsCardScreen card)
    {
        using var watch = new MissingSpriteDetector(); // they come as in a window
        Zelt.Ads!.ShowVideoAd(null, PlacementKeys.StoreFreeGemsAD);
        game.Run(1, 0.1f);
        var cinema = Scenes.The<ForestCinema>()!;
        for (var patience = 0; patience < 400 && cinema.Lights.Opacity < 1; patience++)
        {
            Task.Delay(10).Wait();
            game.Step();
            card.Draw();
        }
        if (cinema.Lights.Opacity < 1) _different.Add("Film stays dark");
        Compare(game, card, "Film");
    }

    /// <summary>Pages come to a card piece by piece. One that has come half way when the card is lost is whole on the next one, and one
    /// that is released there leaves nothing behind.</summary>
    private void LoseCardDuringUpload(HeadlessGame game)
    {
        using var village = game.TakeScreenshot();
        var (lost, released) = (new PagePixels(village, 1), new PagePixels(game.TakeScreenshot(), 1));
        using (new GraphicsCardScreen()) _ = lost.Upload(FramePainter.GpuContext!);
        using var screen = new GraphicsCardScreen();
        var (card, before) = (FramePainter.GpuContext!, screen.UsedBytes);
        if (!released.Upload(card)) _different.Add("HalfWay is the whole way");
        released.Release();
        card.PurgeResources();
        if (screen.UsedBytes > before) _different.Add($"HalfWay leaves {screen.UsedBytes - before} bytes");
        using var surface = SKSurface.Create(card, budgeted: true, village.Info);
        using var pixels = new SKBitmap(village.Info);
        surface.Canvas.DrawImage(lost.GpuImage(card), 0, 0, SKSamplingOptions.Default);
        surface.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0);
        using var drawn = SKImage.FromBitmap(pixels);
        if (FindDifference(drawn, village, SquareSize, 1) is { } difference) _different.Add($"HalfWay {difference}");
        lost.Release();
        _compared++;
    }

    /// <summary>From the first picture until the village is the player's own.</summary>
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

    /// <param name="board">Looks at nothing else, but closely.</param>
    private void Compare(HeadlessGame game, GraphicsCardScreen card, string name, SceneObject? board = null)
    {
        using var drawn = card.TakeScreenshot();
        for (var i = 0; i < 4; i++) game.TakeScreenshot().Dispose(); // until what rests is drawn from copies
        using var expected = game.TakeScreenshot();
        _compared++;
        if ((board == null ? FindDifference(drawn, expected, SquareSize, ToleratedSquares)
            : FindDifference(Cut(drawn), Cut(expected), SmallSquareSize, 1))
            is not { } difference) return;
        _different.Add($"{name} {difference}");
        if (Options.Text("--pictures", "") is not { Length: > 0 } folder) return;
        Screenshots.Save(drawn, Path.Combine(folder, $"{name}-card.png"));
        Screenshots.Save(expected, Path.Combine(folder, $"{name}-memory.png"));

        SKImage Cut(SKImage picture)
        {
            var (place, bounds) = (board.Transform, board.Transform.Bounds);
            var (from, to) = (place.ToScreen(bounds.Min), place.ToScreen(bounds.Max));
            return picture.Subset(new SKRectI((int)from.X, (int)(picture.Height - to.Y), (int)to.X, (int)(picture.Height - from.Y)));
        }
    }

    /// <summary>Where a player would see one, or null.</summary>
    private static string? FindDifference(SKImage one, SKImage other, int square, int few)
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
        return count < few ? null : $"{100.0 * count / (width * height):0.00} % at {place.X} {place.Y}";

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
