using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Planned progress of the players: number of neighbours, open areas, coins per minute, clothes and looks, and upgrade levels of the goods.
/// </summary>
internal static class DesignedCurve
{
    internal static IReadOnlyList<int> Days { get; } = [1, 2, 3, 5, 8, 13, 21];

    private static readonly Dictionary<string, string> _players = new()
    {
        ["child"] = "4 2 291 2 16, 5 2 712 5 25, 5 3 994 10 29, 7 3 1400 15 42, 9 3 2000 21 56, 11 5 3200 26 74, 13 5 5300 33 99",
        ["evening"] = "4 2 281 2 16, 5 3 727 5 23, 7 3 911 8 31, 8 3 1400 14 43, 10 4 2100 19 57, 13 5 3400 25 80, 14 6 5200 31 107",
        ["films"] = "4 2 276 3 15, 5 3 760 7 23, 7 3 927 10 32, 9 3 1500 17 45, 11 5 2500 22 62, 14 5 4000 30 86, 14 6 5900 34 111",
        ["plain"] = "4 2 287 1 16, 6 3 773 1 26, 7 3 1400 2 36, 9 3 1700 4 50, 12 4 2600 5 67, 14 5 4400 8 91, 14 6 5700 10 117",
        ["away"] = "4 2 281 2 16, 5 3 727 5 23, 7 3 911 8 31, 8 3 1400 14 43, 8 3 0 14 43, 8 3 0 14 43, 10 4 2300 17 54",
        ["long"] = "10 4 933 9 56, 14 4 2000 18 84, 14 4 2900 25 105, 14 6 4100 33 128",
    };

    /// <summary>Whether the village was designed for this player, too. All others only have to meet something new in each visit.</summary>
    internal static bool Has(string player) => _players.ContainsKey(player);

    /// <summary>The planned values of a player, for each of the <see cref="Days"/>.</summary>
    internal static int[][] DaysOf(string player) =>
        [.. _players[player].Split(", ").Select(static day => day.Split(' ').Select(Number).ToArray())];

    private static int Number(string word) => int.Parse(word, CultureInfo.InvariantCulture);
}
