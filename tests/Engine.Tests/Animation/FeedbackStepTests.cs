/*
 * A feedback player is restarted again and again before its steps have ended, to check that scale
 * and angle still return to their first values.
 */
namespace Fernhallow.Engine.Tests;

public class FeedbackStepTests
{
    [Fact]
    public void An_animation_that_is_restarted_halfway_still_returns_to_the_original_size()
    {
        using var game = new HeadlessGame();
        var player = new FeedbackPlayer
        {
            Steps = { new ScaleStep { To = new Vector2(1.5f), Seconds = 0.2f, ReturnsToStart = true },
                new RotateStep { By = 90, Seconds = 0.2f, ReturnsToStart = true } },
        };
        var coin = game.Spawn(new SceneObject("coin") { Components = { player } });
        game.Run(0.1f);
        for (var i = 0; i < 5; i++)
        {
            player.Play();
            // Each restart comes 0.08 seconds into steps of 0.2, while the coin is enlarged. If a
            // restart took that size as its start, the coin would end too large.
            game.Run(0.08f);
        }
        Assert.True(coin.Transform.Scale.X > 1.2f);
        game.Run(0.5f);
        Assert.Equal((Vector2.One, 0), (coin.Transform.Scale, coin.Transform.Angle));
    }
}
