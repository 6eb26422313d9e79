namespace Fernhallow.Tests;

public sealed class RandomPlayerTests
{
    /// <summary>A short version of <c>bench random-player</c>, which plays for hours.</summary>
    [Fact]
    public void Random_play_causes_no_error_and_no_dead_end()
    {
        using var player = new RandomPlayer(seed: 3);
        Assert.Null(player.Play(1500));
    }
}
