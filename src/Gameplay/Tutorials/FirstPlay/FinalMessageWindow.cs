/*
 * Builds and fills the closing window. Compose creates the picture, the texts and the button, and
 * puts them on a canvas with the id by which FinalMessage_TutorialBlock gets the window. Show then
 * chooses the characters for the two portraits whenever the window opens.
 */
namespace Fernhallow;

/// <summary>
/// Window that thanks the player at the end of the main tutorial. It shows the player's figure and the first neighbour beside the great
/// tree.
/// </summary>
internal sealed class FinalMessageWindow : MenuWindow
{
    public required DialogFigure Neighbour { get; init; }
    public required DialogFigure Newcomer { get; init; }

    internal static SceneObject Compose()
    {
        // The portraits stand 330 units left and right of the centre and face each other: the left
        // one looks right, the right one left.
        var (neighbour, newcomer) = (Portrait(-330, false), Portrait(330, true));
        var meadow = Ui.View(RectLayout.At(0.5f, 1, 1010, 420, 0, -56),
            Ui.Meadow(), TreePortrait.Compose(RectLayout.Center(0, 448, 0, -8), "great-tree-sleep/face-awake"), neighbour, newcomer);
        var window = new FinalMessageWindow { Neighbour = neighbour.Get<DialogFigure>()!, Newcomer = newcomer.Get<DialogFigure>()! };
        var composed = Ui.Window(Ui.Key("Final_Title"), 1100, 800, null,
            meadow,
            Ui.Text(Ui.Key("Final_Text"), RectLayout.At(0.5f, 0, 960, 210, 0, 92), 32),
            Ui.TextButton(Ui.Key("Final_Button"), Ui.GoBack, RectLayout.At(0.5f, 0, 380, 96, 0, -30)));
        return Ui.WindowCanvas(window, WindowIDs.FINAL_MESSAGE_WINDOW_ID, composed);
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        // The characters are set before base.Show, so that the portraits are filled when the
        // window starts to open.
        Neighbour.Show(NarrativeAssets.GetCharacter("Scout"));
        Newcomer.Show(NarrativeAssets.GetCharacter(SnuvelSayDialog.PlayerName));
        base.Show(animationTime, animationType, showDelay, OnComplete);
    }

    private static SceneObject Portrait(float x, bool looksLeft) =>
        DialogTemplates.Portrait(RectLayout.At(0.5f, 0, 410, 410, x, 4), looksLeft, isWhole: true);
}
