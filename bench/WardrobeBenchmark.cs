using System.Diagnostics;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>Measures how long it takes to open the wardrobe, and to scroll through more clothes than the game has.</summary>
public sealed class WardrobeBenchmark : IBenchmark
{
    private const int Pieces = 200;
    private const int Frames = 300;

    private static readonly SKCanvas _canvas = new SKNoDrawCanvas(1280, 720);

    public string Name => "wardrobe";
    public string Goal => "the first frame in under 8 ms; scrolling through 200 pieces allocates nothing";

    public string Measure()
    {
        using var game = VillageStart.Prepare();
        VillageStart.Load(game);
        AvatarManager.Instance.HasFinishedFirstPlayerProfile = true;
        game.Run(8);
        // lays out all labels before the measurement
        for (var i = 0; i < 1800; i++) MeasureFrame(static () => LabelLayoutQueue.PrepareIdle(TimeSpan.Zero));
        LoadDrawings();
        // opens the menu first, because players can open the wardrobe only from there
        MenuController.Instance.ShowWindow(WindowIDs.MENU_WINDOW_ID, hideOtherWindows: true);
        for (var i = 0; i < 60; i++) MeasureFrame(static () => { });
        var first = Open(game);
        var later = Enumerable.Range(0, 20).Select(_ => Open(game)).Order().ElementAt(10);

        MenuController.Instance.ShowWindow(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, hideOtherWindows: true);
        AvatarVisualizerController.Instance!.StopRendering();
        Scenes.Find<CharCharacteristicsTab>()!.OpenUpperClothesTab();
        var tab = Scenes.Find<CustomizeClothesTab>()!;
        var one = ClothesInventoryController.Instance.GetClothesByID("knit")!;
        for (var i = 0; i < Pieces; i++)
            PooledButtons.Take<AvatarClothesButton>(PoolKeys.CharClothesButton, tab._ClothesContainer).SetData(one, i);
        game.Run(1);
        var list = tab.Owner.Get<ScrollView>()!;
        Scroll(list, by: 1);
        var (still, _) = Scroll(list, by: 0);
        var (moving, each) = Scroll(list, by: 1);
        return $"{first:0.0} ms the first time, {later:0.0} ms later; " +
            $"{each:0.00} ms and {moving} bytes a frame while scrolling, {still} bytes without scrolling";
    }

    /// <summary>Loads the drawings of the wardrobe. In the game, another thread does this when the menu opens.</summary>
    private static void LoadDrawings()
    {
        foreach (var name in new AtlasSource(Path.Combine(GameContent.Folder, "art")).List("", typeof(Sprite)))
        {
            if (Sprites.Find(name)?.Page is { } page && page.Name.StartsWith("wardrobe", StringComparison.Ordinal)) _ = page.Image;
        }
    }

    private static double Open(HeadlessGame game)
    {
        var menu = MenuController.Instance;
        var took = MeasureFrame(() =>
        {
            menu.ShowWindow(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, hideOtherWindows: true);
            // turns off the preview of the figure, which the graphics card draws in the game
            AvatarVisualizerController.Instance!._Camera.Active = false;
        });
        game.Run(0.6f);
        menu.MenuSystem.CloseAll();
        game.Run(0.6f);
        return took;
    }

    private static (long Bytes, double Milliseconds) Scroll(ScrollView list, int by)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < Frames; i++)
        {
            list.Content!.Transform.Offset += new Vector2(0, by * (i % 100 < 50 ? 20 : -20)); // moves the list as a finger would
            Loop.Frame(1 / 60f);
            Loop.Draw(_canvas, 1280, 720);
        }
        return ((GC.GetAllocatedBytesForCurrentThread() - before) / Frames, Stopwatch.GetElapsedTime(began).TotalMilliseconds / Frames);
    }

    private static double MeasureFrame(Action act)
    {
        var before = ProcessorTime.OwnTime;
        act();
        Loop.Frame(1 / 60f);
        Loop.Draw(_canvas, 1280, 720);
        return ProcessorTime.OwnTime - before;
    }
}
