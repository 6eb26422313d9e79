using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Plays on two devices that share their accounts, and kills the games at random moments. <c>--seed</c> and <c>--count</c> choose the
/// steps. The program ends with an error if a village is lost.
/// </summary>
public sealed class TwoDevicesBenchmark : IBenchmark
{
    public string Name => "two-devices";
    public string Goal => "no village is lost in 500 steps on two devices, although the games are killed and the connection is bad";

    public string Measure()
    {
        var steps = Options.Number("--count", 500);
        var began = Stopwatch.GetTimestamp();
        using var devices = new KilledDevices(Options.Number("--seed", 1));
        var fault = devices.Play(steps);
        if (fault != null) Environment.ExitCode = 1;
        return $"{fault ?? $"{steps} steps without a loss"}, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s; "
            + string.Join(", ", devices.ActionCounts.Select(static d => $"{d.Value} {d.Key}"));
    }
}
