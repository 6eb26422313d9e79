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
        _game.Allow("There's no object in the scene of the type"); // some lead through a lesson, which stands in the village
    }

    public void Dispose() => _game.Dispose();

    public static TheoryData<string> Languages => ["en", "es"];

    private static string Line => SayDialog.Shown.First().StoryText.Text;

    private void Tap()
    {
        _game.Tap(Screen.Size / 2);
        _game.Step();
    }

    [Fact]
    public void A_tap_completes_the_line_and_the_next_goes_on()
    {
        DialogueGallery.Begin("character.moss");
        _game.Run(0.2f);
        var dialog = SayDialog.Shown.Single();
        Tap(); // was meant for the village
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
    public void Who_reads_on_quickly_has_chosen_no_answer()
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
        Tap(); // beside the answers, which point to themselves
        _game.Run(0.1f);
        Assert.NotEqual(0, answer.Angle);
        _game.Tap(answer.ToScreen(answer.Bounds.Center));
        Assert.Null(Next());
    }

    [Fact]
    public void An_answer_is_paid_once_and_leads_on()
    {
        DialogueGallery.Begin("Treasure");
        var before = CurrencyManager.Data.Coins;
        _game.RunUntil(() => Next() is { ShownOptions.Count: 2 }, limit: 30);
        Assert.True(GameStates.Is(GameState.Story));
        Next()!.ShownOptions[1].Get<Button>()!.Click(); // the pocket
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

    /// <summary>
    /// By touches, every dialogue is told to its end by every way through its answers, thrice, since later visits differ.
    /// </summary>
    [Theory]
    [MemberData(nameof(Languages))]
    public void Every_dialogue_ends_by_all_its_answers_and_every_line_fits(string language)
    {
        Localization.Instance.SelectLanguage(language);
        foreach (var template in Resources.LoadAll<Template>(FlowchartFile.Folder))
        {
            var name = template.Path[(template.Path.LastIndexOf('/') + 1)..];
            for (var way = 0; way < 4; way++) PlayDialogue(name, way);
        }
    }

    private static MenuDialog? Next() => MenuDialog.ActiveMenuDialog is { Running: true } menu ? menu : null;

    private void PlayDialogue(string name, int branch)
    {
        var flowchart = DialogueGallery.Begin(name)!;
        for (var visit = 0; visit < 3; visit++)
        {
            if (visit > 0) flowchart.ExecuteBlock("Init");
            for (var step = 0; SayDialog.IsAnyShown || Next() != null || flowchart.Blocks.Exists(static b => b.IsExecuting); step++)
            {
                Assert.True(step < 400, $"{name} never ends by way {branch}");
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
                    var choice = step < 50 ? (branch + visit + step) % count : Dice.Int(0, count); // two shelves may lead to each other
                    var answer = menu.ShownOptions[choice].Transform;
                    _game.Tap(answer.ToScreen(answer.Bounds.Center));
                }
                else
                {
                    _game.Tap(Screen.Size / 2);
                }
                _game.Step(0.1f);
            }
        }
    }
}
