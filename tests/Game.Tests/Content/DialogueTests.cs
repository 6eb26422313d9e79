namespace Fernhallow.Tests;

public sealed class DialogueTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public DialogueTests()
    {
        GameSetup.Register();
        FlowchartFile.RegisterCommands(CodeText.UnusedAssembly);
        Scenes.Load(DialogueGallery.Name);
        _game.Run(0.1f);
        SpeakerNames.Set("PlayerName", "Ada");
        // the dialogues of tutorials look for buildings, and this scene has none
        _game.Allow("There's no object in the scene of the type");
    }

    public void Dispose() => _game.Dispose();

    public static TheoryData<string> Languages => ["en", "es"];

    private static IEnumerable<string> Names =>
        Resources.LoadAll<Template>(FlowchartFile.Folder).Select(static t => t.Path[(t.Path.LastIndexOf('/') + 1)..]);

    private static string Line => SayDialog.Shown.First().StoryText.Text;

    private void Tap()
    {
        _game.Tap(Screen.Size / 2);
        _game.Step();
    }

    [Fact]
    public void The_first_tap_completes_a_line_and_the_second_one_shows_the_next_line()
    {
        DialogueGallery.Begin("character.moss");
        _game.Run(0.2f);
        var dialog = SayDialog.Shown.Single();
        Tap(); // ignored: the dialogue has just opened, so this tap may have been meant for the village
        _game.Run(0.55f);
        Assert.InRange(dialog.StoryText.VisibleCharacters, 1, dialog.StoryText.CharacterCount - 1);
        Assert.Equal(Localization.Get("CHARACTER_MOSS"), dialog.NameText!.Text);
        var first = Line;
        Tap();
        _game.Run(0.1f);
        Assert.Equal((int.MaxValue, first), (dialog.StoryText.VisibleCharacters, Line));
        Tap();
        _game.Run(0.1f);
        Assert.NotEqual(first, Line);
    }

    [Fact]
    public void Quick_taps_through_a_dialogue_do_not_choose_an_answer()
    {
        DialogueGallery.Begin("Treasure");
        _game.RunUntil(() => Next() is { ShownOptions.Count: 2 }, limit: 30);
        var answer = Next()!.ShownOptions[1].Transform;
        for (var taps = 0; taps < 3; taps++)
        {
            _game.Run(0.25f);
            _game.Tap(answer.ToScreen(answer.Bounds.Center));
            Assert.NotNull(Next());
        }
        _game.Run(0.55f);
        Tap(); // after a tap beside them, the answers wiggle
        _game.Run(0.1f);
        Assert.NotEqual(0, answer.Angle);
        _game.Tap(answer.ToScreen(answer.Bounds.Center));
        Assert.Null(Next());
    }

    [Fact]
    public void An_answer_gives_its_reward_once_and_continues_the_dialogue()
    {
        DialogueGallery.Begin("Treasure");
        var before = CurrencyManager.Data.Coins;
        _game.RunUntil(() => Next() is { ShownOptions.Count: 2 }, limit: 30);
        Assert.True(GameStates.Is(GameState.Story));
        Next()!.ShownOptions[1].Get<Button>()!.Click(); // chooses "Look in your pocket"
        _game.Run(0.3f);
        Assert.Null(Next());
        for (var i = 0; i < 6; i++)
        {
            Tap();
            _game.Run(1.5f);
        }
        Assert.Equal(before + 15, CurrencyManager.Data.Coins);
        Assert.False(SayDialog.IsAnyShown);
        Assert.Equal(GameState.Free, GameStates.Current);
    }

    [Fact]
    public void A_dialogue_gives_its_coins_only_once_even_if_the_player_starts_it_again_and_again()
    {
        var checkedDialogues = 0;
        foreach (var name in Names)
        {
            var flowchart = DialogueGallery.Begin(name)!;
            var commands = flowchart.Blocks.SelectMany(static b => b.Commands).ToArray();
            if (!commands.OfType<RunNextBlock>().Any() || !commands.OfType<GiveCurrencyCommand>().Any()) continue;
            checkedDialogues++;
            var (coins, visits) = (0, VisitsTo(flowchart));
            for (var visit = 0; visit < 2 * visits; visit++)
            {
                if (visit > 0) flowchart.ExecuteBlock("Init");
                if (visit == visits) coins = CurrencyManager.Data.Coins;
                PlayToEnd(flowchart, name, visit);
            }
            Assert.True(coins == CurrencyManager.Data.Coins, $"{name} gives coins again");
        }
        Assert.NotEqual(0, checkedDialogues);
    }

    /// <summary>
    /// Plays every dialogue with four patterns of answers. Later visits have other lines, so each pattern is played until the dialogue begins
    /// again. Each visit is in a new session, because the last line of a dialogue waits for one.
    /// </summary>
    [Theory]
    [MemberData(nameof(Languages))]
    public void Every_dialogue_reaches_its_end_whatever_the_player_answers_and_no_text_is_cut_off(string language)
    {
        Localization.Instance.SelectLanguage(language);
        foreach (var name in Names)
        {
            var visits = VisitsTo(DialogueGallery.Begin(name)!);
            for (var pattern = 0; pattern < 4; pattern++)
            {
                for (var visit = 0; visit < visits; visit++) PlayToEnd(DialogueGallery.Begin(name)!, name, pattern + visit);
            }
        }
    }

    private static MenuDialog? Next() => MenuDialog.ActiveMenuDialog is { Running: true } menu ? menu : null;

    /// <summary>Returns after how many visits all lines of a dialogue have been played.</summary>
    private static int VisitsTo(ZeltFlowchart flowchart) => flowchart.Blocks.SelectMany(static b => b.Commands).OfType<RunNextBlock>()
        .Select(static c => c.Blocks.Count).DefaultIfEmpty(3).Max();

    /// <summary>Plays a dialogue that has just begun to its end.</summary>
    /// <param name="choice">Number that decides which answers are chosen.</param>
    private void PlayToEnd(ZeltFlowchart flowchart, string name, int choice)
    {
        for (var step = 0; SayDialog.IsAnyShown || Next() != null || flowchart.Blocks.Exists(static b => b.IsExecuting); step++)
        {
            Assert.True(step < 400, $"{name} never ends with the choice {choice}");
            foreach (var dialog in SayDialog.Shown)
            {
                Assert.False(dialog.StoryText.IsCutOff, $"{name}: cut off: {dialog.StoryText.Text}");
                Assert.DoesNotContain("[%", dialog.StoryText.Text);
                Assert.DoesNotContain("[$", dialog.StoryText.Text);
            }
            if (Next() is { } menu)
            {
                foreach (var option in menu.ShownOptions)
                    Assert.False(option.Label().IsCutOff, $"{name}: cut off: {option.Label().Text}");
                var count = menu.ShownOptions.Count;
                // After 50 steps the choice is random, as the two shelves of the trader lead to each other.
                var answer = menu.ShownOptions[step < 50 ? (choice + step) % count : Dice.Int(0, count)].Transform;
                _game.Tap(answer.ToScreen(answer.Bounds.Center));
            }
            else
            {
                _game.Tap(Screen.Size / 2);
            }
            _game.Step(0.1f);
        }
        _game.Step(0.1f); // the visit is counted when the dialogue is over
    }
}
