/*
 * Plays twelve seeded steps on KilledDevices and demands a null result as well as at least one
 * "killed" action, without which that result would prove little.
 */
namespace Fernhallow.Tests;

public sealed class KilledDevicesTests
{
    /// <summary>Plays only 12 steps. The benchmark "two-devices" plays hundreds.</summary>
    [Fact]
    public void A_game_that_is_killed_at_any_time_keeps_the_village_of_its_player()
    {
        using var devices = new KilledDevices(seed: 1);
        Assert.Null(devices.Play(steps: 12));
        Assert.Contains(devices.ActionCounts.Keys, static d => d.StartsWith("killed", StringComparison.Ordinal));
    }
}
