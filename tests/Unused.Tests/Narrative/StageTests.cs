/*
 * Checks where a named point of the stage ends up on screens of different shapes, and what the
 * stage answers for an alignment without a point.
 */
namespace Fernhallow.Tests;

public class StageTests
{
    /// <summary>
    /// An orthographic size of 5 makes half the width 5 * 1920 / 1080 = 8.889. A range of 25
    /// percent from the left edge gives -8.889 + 4.444 = -4.444, and on a square screen -5 + 2.5 =
    /// -2.5.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, -4.4444f)]
    [InlineData(1080, 1080, -2.5f)]
    public void Positions_on_the_stage_depend_on_the_aspect_ratio_of_the_screen(int width, int height, float x)
    {
        using var game = new HeadlessGame(width: width, height: height);
        game.Spawn(new SceneObject("camera") { Components = { new Camera { OrthographicSize = 5 } } });
        var point = new SceneObject("left")
        {
            Position = new Vector2(0, 1),
            Components = { new SetXPositionAspectRatioDependant { screenRange = 25, UseAbsoluteScale = true } },
        };
        var stage = new NStageController { positions = new PositionNameTransform { [ScreenAlign.Left] = point } };
        game.Spawn(new SceneObject("stage") { Components = { stage }, Children = { point } });
        Assert.Equal(x, stage.GetStagePosition(ScreenAlign.Left).X, 0.01f);
        Assert.Equal(1, stage.GetStagePosition(ScreenAlign.Left).Y, 0.001f);
        Assert.True(stage.IsPointUsingAbsoluteScale(ScreenAlign.Left));
        // None has no point here, so the scale falls back to one and isn't absolute.
        Assert.Equal((Vector2.One, false),
            (stage.GetStagePositionScale(ScreenAlign.None), stage.IsPointUsingAbsoluteScale(ScreenAlign.None)));
    }
}
