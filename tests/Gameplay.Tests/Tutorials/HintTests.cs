/*
 * Feeds a hint with texts of growing length and checks that its board has two heights, one for
 * each number of lines.
 */
namespace Fernhallow.Tests;

public sealed class HintTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_hint_uses_the_larger_board_only_for_two_lines_of_text()
    {
        GameSetup.Register();
        var board = DialoguesTutorial.Compose();
        _game.Spawn(Ui.Canvas("canvas", 0, board));
        var hint = board.Get<DialoguesTutorial>()!;
        var heights = new HashSet<float>();
        for (var letters = 1; letters < 60; letters++)
        {
            hint.SetDialogueTutorial("Hint_Dressed", arguments: new string('i', letters));
            _game.Step();
            // Text taller than twice its font size counts as two lines, and exactly then the board
            // must exceed 100.
            Assert.Equal(hint.textDialogue.TextBounds.Height > 2 * hint.textDialogue.Size, board.Transform.Size.Y > 100);
            heights.Add(board.Transform.Size.Y);
        }
        Assert.Equal(2, heights.Count);
    }
}
