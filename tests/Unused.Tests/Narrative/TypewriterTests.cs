namespace Fernhallow.Tests;

public sealed class TypewriterTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public TypewriterTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    /// <summary>The other kind of say dialog, whose letters another hand types.</summary>
    [Fact]
    public void A_typewriter_shows_all_at_the_first_tap_and_goes_on_at_the_second()
    {
        var words = new Label();
        var player = new ZeltTarnelBrindlePlayer { Text = words };
        var dialog = new ZeltBrindleSayDialog { StoryText = words, CanvasGroup = new Group() };
        var writer = new ZeltBrindleWriter { Text = words };
        _game.Spawn(new SceneObject("typed") { Components = { words, player, writer, dialog.CanvasGroup, dialog } });
        var over = 0;
        Say("A line of more than a few letters", waits: false); // as before answers
        _game.Run(2);
        Say("The next line, which is just as long", waits: true);
        _game.Run(0.2f);
        Assert.Equal((1, true), (over, words.VisibleCharacters < words.CharacterCount));
        Next();
        Assert.Equal((1, true), (over, words.VisibleCharacters >= words.CharacterCount));
        Next();
        Assert.Equal(2, over);
        _game.Run(1);
        Assert.False(dialog.Owner.Active);

        void Next()
        {
            foreach (var shown in SayDialog.Shown) shown.Writer.OnNextLineEvent();
            _game.Run(0.1f);
        }

        void Say(string text, bool waits) => dialog.Say(text, true, waits, waits, false, false, null, () => over++);
    }
}
