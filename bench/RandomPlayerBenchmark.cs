using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Lets players who choose their actions at random play the whole game, each in a process of its own. <c>--seed</c> chooses the first
/// player, <c>--players</c> their number, and <c>--actions</c> how much each does. The program ends with an error if something goes wrong.
/// </summary>
public sealed class RandomPlayerBenchmark : IBenchmark
{
    internal const string ChildArgument = "--random-player";

    private const string UnopenedPrefix = "never opened: ";

    /// <summary>Longest time for a single action. After it, the game counts as hanging.</summary>
    private const int ActionTimeoutMilliseconds = 300_000;

    private static int _doneBefore;

    private readonly Lock _lock = new();

    public string Name => "random-player";
    public string Goal => "the game has no errors, always goes on, and loses nothing";

    public string Measure()
    {
        var (seed, players, actions) = (Options.Number("--seed", 1), Options.Number("--players", 10), Options.Number("--actions", 100_000));
        var (began, faults) = (Stopwatch.GetTimestamp(), 0);
        string[]? unopened = null;
        Parallel.For(0, players, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, player =>
        {
            var (answer, hasFailed) = BenchProcess.Run(ChildArgument, $"{seed + player}", $"{actions}");
            if (answer.LastOrDefault(static l => l.StartsWith(UnopenedPrefix, StringComparison.Ordinal)) is { } told)
            {
                var windows = told[UnopenedPrefix.Length..].Split(' ');
                lock (_lock) unopened = unopened?.Intersect(windows).ToArray() ?? windows;
            }
            if (!hasFailed && answer.Length == 1) return;
            Interlocked.Increment(ref faults);
            Console.WriteLine($"seed {seed + player}, {string.Join('\n', answer)}");
        });
        if (faults > 0) Environment.ExitCode = 1;
        return $"{players - faults} of {players} players did {actions} actions each without errors, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s; "
            + (unopened is [] or [""] ? "together they opened every window" : UnopenedPrefix + string.Join(' ', unopened ?? ["unknown"]));
    }

    internal static void Start(string seed, string actions)
    {
        Log.Output = null;
        using var player = new RandomPlayer(int.Parse(seed, CultureInfo.InvariantCulture));
        using var watch = new System.Threading.Timer(static p =>
            StopIfItHangs((RandomPlayer)p!), player, ActionTimeoutMilliseconds, ActionTimeoutMilliseconds);
        if (player.Play(int.Parse(actions, CultureInfo.InvariantCulture)) is { } fault) Console.WriteLine(fault);
        Console.WriteLine(UnopenedPrefix + string.Join(' ', player.UnopenedWindows));
    }

    private static void StopIfItHangs(RandomPlayer player)
    {
        if (player.ActionCount > _doneBefore)
        {
            _doneBefore = player.ActionCount;
            return;
        }
        Console.WriteLine($"The game hangs after action {player.ActionCount}.");
        Environment.Exit(1);
    }
}
