namespace Fernhallow.Tests;

public sealed class RandomPlayerTests
{
    /// <summary>A short run of what <c>bench random-player</c> does for hours.</summary>
    [Fact]
    public void Whoever_plays_without_a_plan_meets_no_error_and_no_dead_end()
    {
        using var player = new RandomPlayer(seed: 3);
        Assert.Null(player.Play(1500));
    }
}
