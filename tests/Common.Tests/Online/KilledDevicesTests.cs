namespace Fernhallow.Tests;

public sealed class KilledDevicesTests
{
    /// <summary>The bench's "two-devices" plays hundreds of steps.</summary>
    [Fact]
    public void A_game_killed_in_the_middle_of_anything_still_has_its_players_village()
    {
        using var devices = new KilledDevices(seed: 1);
        Assert.Null(devices.Play(steps: 12));
        Assert.Contains(devices.ActionCounts.Keys, static d => d.StartsWith("killed", StringComparison.Ordinal));
    }
}
