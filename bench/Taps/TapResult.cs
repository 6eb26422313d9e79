using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>A tap, and what it changed within half a second.</summary>
/// <param name="Situation">What the player was busy with.</param>
/// <param name="Seen">What lay under the finger.</param>
/// <param name="Near">Pixels around the finger that look different from a game without the tap.</param>
/// <param name="Far">The same on the whole screen.</param>
/// <param name="Heard">Sounds that are not heard without it.</param>
/// <param name="Ended">Why the game broke off, so that nothing could be compared.</param>
internal sealed record TapResult(string Situation, Vector2 At, string Seen, int Near, int Far, string Heard, string Ended = "")
{
    private const int MinNearChange = 6;

    /// <summary>A line that reads on, or a window.</summary>
    private const int MinFarChange = 400;

    internal bool HasEnded => Ended.Length > 0;

    internal bool IsLost => !HasEnded && Near < MinNearChange && Far < MinFarChange && Heard.Length == 0;

    /// <summary>It sounds like a button, and nobody sees what for: it has led out of the game, or nowhere.</summary>
    internal bool IsOnlyHeard => !HasEnded && Far < MinNearChange && Heard.Length > 0;

    /// <summary>Something stands there, and only the ground has answered.</summary>
    internal bool HitsWrongTarget => Seen != ScreenProbe.Ground && Heard.StartsWith("Grass", StringComparison.Ordinal);

    internal static TapResult Read(string line)
    {
        var cells = line.Split('\t');
        return new TapResult(cells[0], new Vector2(Number(cells[1]), Number(cells[2])), cells[3], Number(cells[4]), Number(cells[5]),
            cells[6], cells[7]);
    }

    internal string Write() => string.Create(
        CultureInfo.InvariantCulture, $"{Situation}\t{At.X:0}\t{At.Y:0}\t{Seen}\t{Near}\t{Far}\t{Heard}\t{Ended}");

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}
