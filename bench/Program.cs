/*
 * Turns the process either into a helper for one benchmark or into the runner of the benchmarks
 * named on the command line. A marker as first argument selects the helper role, and the arguments
 * after it are handed on as that role's input. These patterns are tested before any benchmark is
 * chosen, so a helper does not reach the selection below. Without a marker, the benchmarks are
 * found by reflection and run one after another.
 */
using System.Globalization;
using Fernhallow.Bench;

ChildProcess.ExitWithParent();
if (args is [KilledGame.ChildArgument, var folder, var busyWith]) KilledGame.Play(folder, busyWith);
if (args is [GameProcess.Argument, var device, var at])
{
    GameCommandHandler.Play(device, at);
    return;
}
if (args is [RandomPlayerBenchmark.ChildArgument, var seed, var actions])
{
    RandomPlayerBenchmark.Start(seed, actions);
    return;
}
// The name filter may be empty, but it must still be passed, since this pattern needs exactly four
// arguments.
if (args is [OverlapBenchmark.ChildArgument, var share, var shares, var of])
{
    OverlapBenchmark.Play(int.Parse(share, CultureInfo.InvariantCulture), int.Parse(shares, CultureInfo.InvariantCulture), of);
    return;
}
if (args is [InterruptionsBenchmark.ChildArgument, var part, var parts, ..])
{
    InterruptionsBenchmark.Play(int.Parse(part, CultureInfo.InvariantCulture), int.Parse(parts, CultureInfo.InvariantCulture));
    return;
}
if (args is [MonthBenchmark.ChildArgument, var habit, var days, ..])
{
    MonthBenchmark.Play(habit, int.Parse(days, CultureInfo.InvariantCulture));
    return;
}
if (args is [WindowBenchmark.ChildArgument, var painter])
{
    WindowBenchmark.Play(painter);
    return;
}
if (args is [LaptopBenchmark.SettleArgument, var home])
{
    LaptopBenchmark.Build(home);
    return;
}
if (args is [LaptopBenchmark.WatchArgument, var village, ..])
{
    LaptopBenchmark.Open(village);
    return;
}
if (args is [TapsBenchmark.ChildArgument, var visit, ..])
{
    TapsBenchmark.Play(int.Parse(visit, CultureInfo.InvariantCulture));
    return;
}
if (args is [ListenBenchmark.ChildArgument, var stretch])
{
    ListenBenchmark.Listen(stretch);
    return;
}
if (args is [DamagedSavesBenchmark.ChildArgument, var first, var count])
{
    DamagedSavesBenchmark.Start(int.Parse(first, CultureInfo.InvariantCulture), int.Parse(count, CultureInfo.InvariantCulture));
    return;
}
if (args is [EveningsBenchmark.ChildArgument, var story, var stories])
{
    EveningsBenchmark.Play(int.Parse(story, CultureInfo.InvariantCulture), int.Parse(stories, CultureInfo.InvariantCulture));
    return;
}

// A new benchmark needs no registration, only a public constructor without parameters.
var figures = typeof(IBenchmark).Assembly.GetTypes()
    .Where(t => t is { IsClass: true, IsAbstract: false } && t.IsAssignableTo(typeof(IBenchmark)))
    .Select(t => (IBenchmark)Activator.CreateInstance(t)!).OrderBy(f => f.Name, StringComparer.Ordinal).ToList();
// Other arguments, such as options and their values, are ignored here. The order is that of the
// sorted list: "sprites read" runs read first.
var chosen = args is ["all"] ? figures : figures.Where(f => args.Contains(f.Name)).ToList();
if (chosen.Count == 0)
{
    Console.WriteLine("dotnet run -c Release --project bench NAME … | all");
    foreach (var figure in figures) Console.WriteLine($"  {figure.Name,-20} {figure.Goal}");
    return;
}
foreach (var figure in chosen) Console.WriteLine($"{figure.Name}: {figure.Measure()} (goal: {figure.Goal})");
