namespace Fernhallow.Tests;

/// <summary>What a device does to a game, whatever is going on in it: it is put aside for a while, or its clock is set.</summary>
internal sealed record Interruption(string Name, Action<HeadlessGame> Happen)
{
    internal static IReadOnlyList<Interruption> All { get; } =
    [
        PutAside("ten seconds", TimeSpan.FromSeconds(10)),
        PutAside("ten minutes", TimeSpan.FromMinutes(10)),
        PutAside("two days", TimeSpan.FromDays(2)),
        SetClock("an hour ahead", 1),
        SetClock("an hour back", -1),
    ];

    public override string ToString() => Name;

    private static Interruption PutAside(string length, TimeSpan time) => new("put aside for " + length, game =>
    {
        Loop.SetFocus(false);
        game.PutAside(time, static () => Loop.SetFocus(true)); // a window has the focus before its next frame
    });

    private static Interruption SetClock(string where, int hours) =>
        new("the clock jumps " + where, game => game.Clock.Advance(TimeSpan.FromHours(hours)));
}
