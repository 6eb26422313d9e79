/*
 * Shows a list of pages and a list of scenes, with the chosen page on the right and the log at the
 * bottom. Compose builds the screen and hands its changing parts to the component, whose Show
 * fills them when an entry is tapped. Pages are composed inside this scene, while an entry of
 * OtherScenes leaves it through TestSceneBackButton, whose button comes back by way of Open. Log
 * lines take two steps: OnLogWritten queues them, and OnFrame moves them to the label.
 */
using System.Collections.Concurrent;

namespace Fernhallow;

/// <summary>
/// Developers' list of test pages and test scenes, each for one part of the game. The last lines of the log are shown below it.
/// </summary>
public sealed class TestScenes : Component
{
    public const string Name = "Tests";

    private const float ListWidth = 280;
    private const int LinesShown = 4;

    /// <summary>
    /// The name is both the caption of the entry and the key by which Show finds the page, so it
    /// must be unique: First would never reach a second page of the same name. Compose runs anew at
    /// each visit, so a page gets new objects each time.
    /// </summary>
    internal static readonly Registry<(string Name, string About, Func<SceneObject> Compose)> Pages =
    [
        (nameof(TimeDebug), "The game's clock, set ahead by hours.", TimeDebug.Compose),
        (nameof(LocalizationTest), "A text in every language.", LocalizationTest.Compose),
        (nameof(TestSaveManager), "Saved variables: read, written, and heard.", TestSaveManager.Compose),
        (nameof(DeleteSaveData), "Five presses wipe the whole save and every setting, and end the game.", DeleteSaveData.Compose),
        (nameof(AnimationEnum), "Space asks for another animation.", AnimationEnum.Compose),
        (nameof(SpriteResolverTesting), "Shirts on three sprites: has each a body and both arms?", SpriteResolverTesting.Compose),
        (nameof(testTradeScript), "What happens when a product or a service is bought.", testTradeScript.Compose),
        (nameof(TestCheatComponent), "All commands for testers as a text, and a call with arguments.", TestCheatComponent.Compose),
        (nameof(arrayTest), "Arrays and tables in a data file.", arrayTest.Compose),
        (nameof(SheetToScript), "Which pages of a spreadsheet count.", SheetToScript.Compose),
        (nameof(CustomInventoryDataExample), "An inventory of a kind of its own.", CustomInventoryDataExample.Compose),
        (nameof(test), "Offers, one by one.", test.Compose),
    ];

    /// <summary>
    /// Concurrent, so that a line may be logged on another thread while OnFrame empties the queue.
    /// Only OnFrame touches _lines, which therefore is a plain queue.
    /// </summary>
    private readonly ConcurrentQueue<string> _newLines = [];
    private readonly Queue<string> _lines = [];

    public required SceneObject Page { get; init; }
    public required IReadOnlyList<SceneObject> Entries { get; init; }
    public required Label Title { get; init; }
    public required Label About { get; init; }
    public required Label Lines { get; init; }

    /// <summary>Names of the scenes in the list. Each scene adds its own name.</summary>
    internal static Registry<string> OtherScenes { get; } = [];

    internal static void Register()
    {
        ExamplePlaceableObjects.Register();
        // The services exist already if the list is opened while the game is running.
        Scenes.Register(Name, static () =>
            Zelt.Instance == null ? [Splash.ComposeServices, Gallery.Meadow, Compose] : [Gallery.Meadow, Compose]);
    }

    internal static void Open()
    {
        Zelt.PopUp?.CloseAll();
        PoolManager.Instance.DespawnAllPools(); // otherwise pumpkins and other objects of the village would stay on the screen
        Scenes.Load(Name);
    }

    internal void Show(string name)
    {
        var page = Pages.First(p => p.Name == name);
        (Title.Text, About.Text) = (page.Name, page.About);
        // Relies on each entry object bearing the name of its page.
        foreach (var entry in Entries) entry.Get<Image>()!.Tint = entry.Name == name ? Color.White : DevUi.Plate;
        // The old page goes first, or both would lie in the same place.
        DevUi.Clear(Page);
        Page.Children.Add(page.Compose());
    }

    protected override void OnStarted() => Show(Pages.First().Name);

    protected override void OnEnabled() => Listen(() => Log.Written += OnLogWritten, () => Log.Written -= OnLogWritten);

    protected override void OnFrame()
    {
        if (_newLines.IsEmpty) return;
        while (_newLines.TryDequeue(out var line)) _lines.Enqueue(line);
        while (_lines.Count > LinesShown) _lines.Dequeue();
        // If six lines arrive at once, the two oldest have been dropped by now and four remain,
        // with the oldest on top.
        Lines.Text = string.Join('\n', _lines);
    }

    private static SceneObject Compose()
    {
        var title = DevUi.Text("", RectLayout.Row(1, 40), 25, weight: FontWeight.Bold);
        var about = DevUi.Text("", RectLayout.Row(1, 30, -42), 20, DevUi.DisabledTint);
        var page = Ui.Container("Page", RectLayout.Fill(top: 86));
        var log = DevUi.Text("", RectLayout.Row(0, 110, 14, 20, 20), 17, DevUi.DisabledTint);
        log.Label().Align = TextAlign.TopLeft;
        TestScenes tests = null!; // set below; the entries use it only when they are tapped
        // An array, because the same buttons go into the list and into Entries. A lazy query would
        // make a second set, and Show would tint buttons that aren't on the screen.
        SceneObject[] entries = [.. Pages.Select(p => Entry(p.Name, () => tests.Show(p.Name)))];
        tests = new TestScenes { Entries = entries, Page = page, Title = title.Label(), About = about.Label(), Lines = log.Label() };
        return Ui.Canvas(Name, 0, new SceneObject("Paper")
        {
            Rect = RectLayout.Fill(16, 16, 16, 16), Components = { new Image { Tint = DevUi.Paper } },
            Children =
            {
                DevUi.Text("Test scenes", RectLayout.At(0, 1, 400, 44, 20, -16), 28, weight: FontWeight.Bold),
                DevUi.Button("Back to the game", CheatsManager.ReloadScene, RectLayout.At(1, 1, 220, 42, -20, -16)),
                List(0, "Pages", entries), List(1, "Scenes", OtherScenes.Select(static s => Entry(s, () => TestSceneBackButton.Leave(s)))),
                Ui.Container("Right", RectLayout.Fill(2 * ListWidth + 56, 76, 20, 140), title, about, page), log,
            },
        }).With(tests);

        static SceneObject List(int column, string name, IEnumerable<SceneObject> entries)
        {
            // Column 0 starts at 20 and column 1 at 20 + 290 = 310, so the second list ends at
            // 590. The right side starts at 2 * 280 + 56 = 616, which leaves a gap of 26.
            var list = DevUi.List(RectLayout.Column(0, ListWidth, 20 + column * (ListWidth + 10), 76, 140));
            list.Part("Content").Children.Add(entries.Prepend(DevUi.Text(name, RectLayout.Row(1, 34), 20, DevUi.DisabledTint)));
            return list;
        }

        static SceneObject Entry(string name, Action open) => DevUi.Button(name, open, RectLayout.Row(1, 42));
    }

    /// <summary>
    /// Keeps only the first row of a message, so that LinesShown counts messages: one with three
    /// rows still takes up one line.
    /// </summary>
    private void OnLogWritten(LogLine line) => _newLines.Enqueue(line.Text.Split('\n')[0]);
}
