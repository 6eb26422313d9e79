using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Lets simulated players play the real game for a month, and compares their progress with the planned one. Three more players go on until
/// everything is built: one buys no land, one buys each area as soon as possible, and one fills all plots first. They check the store in
/// each state of their villages. The check fails if something for sale can't be bought and the store gives no reason. <c>--month evening 3
/// --story</c> prints what a player does in the first three days, and <c>--seed 2</c> changes all random events. <c>--village FOLDER</c>
/// keeps the village, and <c>--from 11</c> continues it on that day. One player taps all moments on 42 evenings, and the benchmark prints
/// how many of the written lines that player hears (<see cref="HeardLines"/>). Two players never close the game: one minimises it, the
/// other one suspends the computer. Both should get the same as the player "evening". Three players have the same village, and leave it for
/// one night: closed, minimised, or open without a touch. The check fails if the night doesn't bring the same.
/// <c>--players evening,child</c> plays only the months of these players.
/// </summary>
public sealed class MonthBenchmark : IBenchmark
{
    internal const string ChildArgument = "--month";
    internal const string Seed = "--seed";

    private const string Village = "--village";
    private const string From = "--from";
    private const string Players = "--players";

    /// <summary>Prefix of output lines that <see cref="Measure"/> prints without changes.</summary>
    private const string NotePrefix = "# ";

    public string Name => "month";
    public string Goal => "the planned progress, a new neighbour a day, and something to do about every two minutes in the first hour";

    public string Measure()
    {
        var began = Stopwatch.GetTimestamp();
        var chosen = Options.Text(Players, "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        var players = PlayerProfile.All.Where(p => chosen.Length == 0 || chosen.Contains(p.Name)).ToArray();
        if (players.Length == 0) throw new ArgumentException($"{Players} needs names such as evening,child.");
        var months = players.Zip(players.AsParallel().AsOrdered().WithDegreeOfParallelism(players.Length).Select(Watch)).ToArray();
        var measured = months.Where(static m =>
            m.First is { OnlyWatches: false, TapsScenesDaily: false, AreaPurchases: null, MeasuredNight: 0 }).ToArray();
        foreach (var (measuredProfile, days) in measured) Print(measuredProfile, days);
        if (!PrintNights([.. months.Where(static m => m.First.MeasuredNight > 0)])) Environment.ExitCode = 1;
        var all = measured.SelectMany(static m => m.Second).ToArray();
        if (months.Any(static m => m.Second.Count == 0 || !HasEnded(m.First, m.Second) || Refused(m.Second).Length > 0))
            Environment.ExitCode = 1;
        var pause = all.Select(static d => d.FirstPause).DefaultIfEmpty().Max();
        var lull = all.Select(static d => d.LongestLull).DefaultIfEmpty().Max();
        var results = months.Where(static m => m.First.MeasuredNight == 0).Select(static m => Last(m.First, m.Second));
        return $"{string.Join(", ", results)}; the longest time in the first hour in which the player could only collect coins is " +
            $"{pause} s, the longest time in the first 110 minutes without anything new {lull} s; played in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
    }

    internal static void Play(string name, int days)
    {
        Log.Output = null;
        var story = Options.Has("--story") ? Console.Out : null;
        var profile = PlayerProfile.All.First(p => p.Name == name);
        using var player = new MonthPlayer(profile, story);
        var village = Options.Text(Village, "");
        if (village.Length > 0)
        {
            Preferences.Open(Directory.CreateDirectory(village).FullName);
            Preferences.Set("PlayerAge", 30);
        }
        foreach (var day in player.Play(days, Options.Number(From, 1))) Console.WriteLine(day.Write());
        if (profile.TapsScenesDaily)
        {
            foreach (var line in player.HeardLines.Describe()) Console.WriteLine(NotePrefix + line);
        }
        if (village.Length == 0) return;
        Loop.Quit();
        Preferences.Close();
    }

    /// <summary>
    /// Whether a player who wants to buy everything has done so before the last day. Always true for players without this aim.
    /// </summary>
    private static bool HasEnded(PlayerProfile profile, List<DayOfPlay> days) => profile.AreaPurchases == null || days.Count < profile.LastDay;

    private static string Refused(List<DayOfPlay> days) =>
    string.Join(", ", days.Where(static d => d.RefusedHouses > 0).Select(static d => d.Day));

    private static string Last(PlayerProfile profile, List<DayOfPlay> days) =>
        profile.AreaPurchases != null ? days.Count == 0 ? $"{profile.Name}: failed" : !HasEnded(profile, days)
        ? $"{profile.Name}: never has everything"
            : $"{profile.Name}: has all {days[^1].Buildings} buildings on day {days.Count}"
        : profile.OnlyWatches ? $"{profile.Name}: at least {days.LastOrDefault()?.LeastCoins} coins in ten minutes"
        : days.Find(static d => d.Neighbours == 14) is { } full ? $"{profile.Name}: all 14 on day {full.Day}"
            : $"{profile.Name}: never all 14";

    /// <returns>The days that were played. Empty if the game has failed.</returns>
    private static List<DayOfPlay> Watch(PlayerProfile profile)
    {
        var (days, hasFailed) =
            BenchProcess.Run(ChildArgument, profile.Name, $"{profile.LastDay}", Seed, $"{Options.Number(Seed, 1)}");
        var notes = days.Where(static l => l.StartsWith(NotePrefix, StringComparison.Ordinal)).ToArray();
        foreach (var note in notes) Console.WriteLine($"{profile.Name} {note[NotePrefix.Length..]}");
        return hasFailed ? [] : [.. days.Except(notes).Select(DayOfPlay.Read)];
    }

    private static void Print(PlayerProfile profile, List<DayOfPlay> days)
    {
        if (days.Count == 0) return;
        var tales = days.Find(static d => d.OpenTales == 0) is { } end ? $"the last tale ends on day {end.Day}"
            : $"{days[^1].OpenTales} tales go on";
        Console.WriteLine();
        Console.WriteLine($"{profile.Name}: {days.Sum(static d => d.NewMoments)} new moments and {days[^1].Gems} gems in {days.Count} days; "
            + $"{days.Sum(static d => d.EmptyVisits)} visits without a new line; {tales}");
        if (!DesignedCurve.Has(profile.Name)) return;
        var shown = DesignedCurve.Days.Zip(DesignedCurve.DaysOf(profile.Name)).Where(d => d.First <= days.Count)
            .Select(d => (Real: days[d.First - 1], Designed: d.Second)).ToArray();
        Row(profile.Name, shown.Select(static d => $"day {d.Real.Day}"));
        Row("  neighbours", shown.Select(static d => $"{d.Real.Neighbours} ({d.Designed[0]})"));
        Row("  open areas", shown.Select(static d => $"{d.Real.Areas} ({d.Designed[1]})"));
        Row("  buildings", shown.Select(static d => $"{d.Real.Buildings}"));
        Row("  coins a minute", shown.Select(static d => $"{d.Real.Coins} ({d.Designed[2]})"));
        Row("  clothes and looks", shown.Select(static d => $"{d.Real.Pieces} ({d.Designed[3]})"));
        Row("  levels of goods", shown.Select(static d => $"{d.Real.Levels} ({d.Designed[4]})"));
        Row("  longest pause, s", shown.Select(static d => $"{d.Real.LongestPause}"));
        if (Refused(days) is { Length: > 0 } refused) Console.WriteLine(
            "  had no room for a building that the player could pay for, although plots were free, on day " + refused);
    }

    /// <summary>Prints side by side what the measured night has brought to each player.</summary>
    /// <returns>Whether it is the same for all of them.</returns>
    private static bool PrintNights((PlayerProfile Profile, List<DayOfPlay> Days)[] players)
    {
        if (players.Length == 0) return true;
        var nights = players.Select(static p => p.Days.LastOrDefault()?.Night).ToArray();
        Console.WriteLine();
        Row("", players.Select(static p => p.Profile.Name));
        Row("  coins", nights.Select(static n => $"{n?.Coins}"));
        Row("  coins in the jar", nights.Select(static n => $"{n?.CoinsInJar}"));
        Row("  ads for rests", nights.Select(static n => $"{n?.Ads}"));
        return nights.Distinct().Count() == 1;
    }

    private static void Row(string name, IEnumerable<string> cells) =>
        Console.WriteLine(name.PadRight(20) + string.Concat(cells.Select(static c => c.PadLeft(16))));
}
