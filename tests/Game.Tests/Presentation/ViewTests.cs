/*
 * Checks two components that adjust what is drawn: one fits a canvas to the shape of the window,
 * the other blends the tints of sprites. Both do their work as frames pass, so each test changes
 * something, steps the game and then looks.
 */
using Fernhallow.Presentation;

namespace Fernhallow.Game.Tests;

public sealed class ViewTests
{
    [Theory]
    [InlineData(1000, 1000, 0.15f)]
    [InlineData(1700, 1000, 0.475f)]
    [InlineData(2500, 1000, 0.8f)]
    public void A_canvas_follows_the_shape_of_the_window(int width, int height, float match)
    {
        using var game = new HeadlessGame();
        var canvas = game.Spawn(new SceneObject("canvas") { Components = { new Canvas(), new CanvasScalerController() } }).Get<Canvas>()!;
        Screen.SetSize(width, height, 1);
        game.Step();
        Assert.Equal(match, canvas.Match, 0.001f);
    }

    [Fact]
    public void Colours_blend_a_few_times_a_second_and_only_after_a_change()
    {
        using var game = new HeadlessGame();
        var (body, eyes) = (new SpriteRenderer(), new SpriteRenderer());
        var fade = new ColorFadeSprite { _toColor = Color.Clear, _spriteRenderers = [body], colorsForFadeSprites = [new(eyes, Color.Black, Color.White)] };
        game.Spawn(new SceneObject("figure") { Components = { fade } });
        var blends = new HashSet<float>();
        for (var frame = 0; frame < 60; frame++)
        {
            fade.Value += 1 / 60f;
            game.Step();
            blends.Add(body.Tint.A);
        }
        // Value changes in each of the 60 frames, yet only 10 to 15 different tints may appear, so
        // most frames leave the sprites alone.
        Assert.InRange(blends.Count, 10, 15);
        // Time for one last blend, which must reach the end colours exactly.
        game.Run(0.2f);
        Assert.Equal((0f, 1f), (MathF.Round(body.Tint.A, 3), MathF.Round(eyes.Tint.R, 3)));
        // Value no longer changes, so a tint set from outside must not be overwritten.
        body.Tint = Color.Black;
        game.Run(0.2f);
        Assert.Equal(Color.Black, body.Tint);
    }
}
