using System.Diagnostics;
using System.Globalization;
using Fernhallow.Game.Tests;

namespace Fernhallow.Bench;

/// <summary>
/// Lets players without a plan loose on the whole game, one process each. <c>--seed</c> tells the first one, <c>--players</c> how many,
/// <c>--actions</c> how much each does; the program ends with an error when something went wrong.
/// </summary>
public sealed class RandomPlayerFigure : IFigure
{
    internal const string Part = "--random-player";

    public string Name => "random-player";
    public string Goal => "no error, no dead end, nothing lost";

    public string Measure()
    {
        var (seed, players, actions) = (Options.Number("--seed", 1), Options.Number("--players", 10), Options.Number("--actions", 100_000));
        var (began, faults) = (Stopwatch.GetTimestamp(), 0);
        Parallel.For(0, players, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, player =>
        {
            var (answer, hasFailed) = OwnProcess.Run(Part, $"{seed + player}", $"{actions}");
            if (!hasFailed && answer.Length == 0) return;
            Interlocked.Increment(ref faults);
            Console.WriteLine($"seed {seed + player}, {string.Join('\n', answer)}");
        });
        if (faults > 0) Environment.ExitCode = 1;
        return $"{players - faults} of {players} players did {actions} things each, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
    }

    internal static void Start(string seed, string actions)
    {
        Log.Output = null;
        using var player = new RandomPlayer(int.Parse(seed, CultureInfo.InvariantCulture));
        if (player.Play(int.Parse(actions, CultureInfo.InvariantCulture)) is { } fault) Console.WriteLine(fault);
    }
}
