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
}
