namespace Fernhallow.Tests;

/// <summary>Something that the player or the device does to the running game at any time: minimises it, or changes the clock.</summary>
internal sealed record Interruption(string Name, Action<HeadlessGame> Apply)
{
    internal static IReadOnlyList<Interruption> All { get; } =
    [
        Minimize("ten seconds", TimeSpan.FromSeconds(10)),
        Minimize("ten minutes", TimeSpan.FromMinutes(10)),
        Minimize("two days", TimeSpan.FromDays(2)),
        SetClock("an hour ahead", 1),
        SetClock("an hour back", -1),
    ];

    public override string ToString() => Name;

    private static Interruption Minimize(string length, TimeSpan time) => new("minimised for " + length, game =>
    {
        Loop.SetFocus(false);
        game.Minimize(time, static () => Loop.SetFocus(true)); // the window gets the focus before its next frame
    });

    private static Interruption SetClock(string direction, int hours) =>
        new("the clock jumps " + direction, game => game.Clock.Advance(TimeSpan.FromHours(hours)));
}
