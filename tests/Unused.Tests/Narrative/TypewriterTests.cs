/*
 * Tests a say dialog whose text is typed by a separate player component. The label is shared by
 * the player, the writer and the dialog, so its count of visible characters shows how far the
 * typing has come. Say() starts a line and Next() sends a tap to the shown dialogs.
 */
namespace Fernhallow.Tests;

public sealed class TypewriterTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public TypewriterTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    /// <summary>Tests a dialogue whose letters appear one by one through <see cref="ZeltTarnelBrindlePlayer"/>.</summary>
    [Fact]
    public void The_first_tap_shows_the_whole_line_and_the_second_tap_continues()
    {
        var label = new Label();
        var player = new ZeltTarnelBrindlePlayer { Text = label };
        var dialog = new ZeltBrindleSayDialog { StoryText = label, CanvasGroup = new Group() };
        var writer = new ZeltBrindleWriter { Text = label };
        _game.Spawn(new SceneObject("typed") { Components = { label, player, writer, dialog.CanvasGroup, dialog } });
        var finishedLines = 0;
        Say("A line of more than a few letters", waits: false); // like a line before a question, this one doesn't wait for a tap
        _game.Run(2);
        Say("The next line, which is just as long", waits: true);
        _game.Run(0.2f);
        // The 1 comes from the first line, which finished without a tap. The second line is still
        // being typed after 0.2 seconds.
        Assert.Equal((1, true), (finishedLines, label.VisibleCharacters < label.CharacterCount));
        // This tap completes the text but must not finish the line, so the count stays at 1.
        Next();
        Assert.Equal((1, true), (finishedLines, label.VisibleCharacters >= label.CharacterCount));
        Next();
        Assert.Equal(2, finishedLines);
        _game.Run(1);
        // With no further line to say, the dialog hides itself.
        Assert.False(dialog.Owner.Active);

        void Next()
        {
            foreach (var shown in SayDialog.Shown) shown.Writer.OnNextLineEvent();
            _game.Run(0.1f);
        }

        // The last argument runs when a line has finished, and so counts the finished lines.
        void Say(string text, bool waits) => dialog.Say(text, true, waits, waits, false, false, null, () => finishedLines++);
    }
}
