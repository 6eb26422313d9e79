/*
 * Two layout tests run views in a headless game: one sets a window size and reads the scaling
 * chosen for a canvas, the other opens a dialog and checks its buttons against the screen edges.
 */
namespace Fernhallow.Tests;

public sealed class ViewTests
{
    [Theory]
    [InlineData(1000, 1000, 0.15f)]
    [InlineData(1700, 1000, 0.475f)]
    [InlineData(2500, 1000, 0.8f)]
    public void The_scaling_of_a_canvas_depends_on_the_aspect_ratio_of_the_window(int width, int height, float match)
    {
        using var game = new HeadlessGame();
        var canvas = game.Spawn(new SceneObject("canvas") { Components = { new Canvas(), new CanvasScalerController() } }).Get<Canvas>()!;
        Screen.SetSize(width, height, 1);
        game.Step();
        Assert.Equal(match, canvas.Match, 0.001f);
    }

    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(1280, 720)]
    [InlineData(5120, 1440)]
    public void A_question_fits_on_every_screen(int width, int height)
    {
        using var game = new HeadlessGame(width: width, height: height);
        var text = new UiText("Really?");
        Dialogs.Ask(text, text, (text, null), (text, null));
        game.Step();
        var buttons = Scenes.FindAll<Button>().Select(static b => b.Owner.Transform).ToArray();
        Assert.Equal(3, buttons.Length); // with the close button at the corner of the window
        Assert.All(buttons, button =>
        {
            // Bounds are local to each button, so both corners are converted to screen pixels
            // before they are compared with the window.
            var (min, max) = (button.ToScreen(button.Bounds.Min), button.ToScreen(button.Bounds.Max));
            Assert.True(min.X >= 0 && min.Y >= 0 && max.X <= width && max.Y <= height, $"{button.Owner.Name}: {min}, {max}");
        });
    }
}
