using System.Globalization;
using Fernhallow.Bench;

StartedProgram.EndWithStarter();
if (args is [KilledGame.Argument, var folder, var busyWith]) KilledGame.Play(folder, busyWith);
if (args is [PlayedDevice.Argument, var device, var at])
{
    DeviceGame.Play(device, at);
    return;
}
if (args is [RandomPlayerFigure.Part, var seed, var actions])
{
    RandomPlayerFigure.Start(seed, actions);
    return;
}
if (args is [MeetingsFigure.Part, var share, var shares, var of])
{
    MeetingsFigure.Play(int.Parse(share, CultureInfo.InvariantCulture), int.Parse(shares, CultureInfo.InvariantCulture), of);
    return;
}
if (args is [InterruptionsFigure.Part, var part, var parts, ..])
{
    InterruptionsFigure.Play(int.Parse(part, CultureInfo.InvariantCulture), int.Parse(parts, CultureInfo.InvariantCulture));
    return;
}
if (args is [MonthFigure.Part, var habit, var days, ..])
{
    MonthFigure.Play(habit, int.Parse(days, CultureInfo.InvariantCulture));
    return;
}
if (args is [WindowFigure.Part, var painter])
{
    WindowFigure.Play(painter);
    return;
}
if (args is [LaptopFigure.Settle, var home])
{
    LaptopFigure.Build(home);
    return;
}
if (args is [LaptopFigure.Look, var village, ..])
{
    LaptopFigure.Open(village);
    return;
}
if (args is [TapsFigure.Part, var visit, ..])
{
    TapsFigure.Play(int.Parse(visit, CultureInfo.InvariantCulture));
    return;
}
if (args is [ListenFigure.Part, var stretch])
{
    ListenFigure.Listen(stretch);
    return;
}
if (args is [DamagedSavesFigure.Part, var first, var count])
{
    DamagedSavesFigure.Start(int.Parse(first, CultureInfo.InvariantCulture), int.Parse(count, CultureInfo.InvariantCulture));
    return;
}
if (args is [EveningsFigure.Part, var story, var stories])
{
    EveningsFigure.Play(int.Parse(story, CultureInfo.InvariantCulture), int.Parse(stories, CultureInfo.InvariantCulture));
    return;
}

var figures = typeof(IFigure).Assembly.GetTypes().Where(t => t is { IsClass: true, IsAbstract: false } && t.IsAssignableTo(typeof(IFigure)))
    .Select(t => (IFigure)Activator.CreateInstance(t)!).OrderBy(f => f.Name, StringComparer.Ordinal).ToList();
var chosen = args is ["all"] ? figures : figures.Where(f => args.Contains(f.Name)).ToList();
if (chosen.Count == 0)
{
    Console.WriteLine("dotnet run -c Release --project bench NAME … | all");
    foreach (var figure in figures) Console.WriteLine($"  {figure.Name,-20} {figure.Goal}");
    return;
}
foreach (var figure in chosen) Console.WriteLine($"{figure.Name}: {figure.Measure()} (goal: {figure.Goal})");
