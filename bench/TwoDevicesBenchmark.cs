using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Plays on two devices that share their accounts and are killed in the middle of anything. <c>--seed</c> and <c>--count</c> choose the
/// steps; the program ends with an error when a village is lost.
/// </summary>
public sealed class TwoDevicesBenchmark : IBenchmark
{
    public string Name => "two-devices";
    public string Goal => "500 steps on two devices with kills and a bad line: no village is lost";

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
