using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>A tap, and what it has changed within half a second.</summary>
/// <param name="Situation">What the player was doing.</param>
/// <param name="Seen">Name of the object under the finger.</param>
/// <param name="Near">Number of pixels near the finger that differ from a game without the tap.</param>
/// <param name="Far">Number of pixels on the whole screen that differ from a game without the tap.</param>
/// <param name="Heard">Sounds that are only played after the tap.</param>
/// <param name="Ended">Why the game has failed. Empty if it didn't.</param>
internal sealed record TapResult(string Situation, Vector2 At, string Seen, int Near, int Far, string Heard, string Ended = "")
{
    private const int MinNearChange = 6;

    /// <summary>
    /// Smallest number of changed pixels on the whole screen that counts as a reaction to the tap. Even the next line of a dialogue changes
    /// more pixels.
    /// </summary>
    private const int MinFarChange = 400;

    internal bool HasEnded => Ended.Length > 0;

    internal bool IsLost => !HasEnded && Near < MinNearChange && Far < MinFarChange && Heard.Length == 0;

    /// <summary>
    /// Whether the tap played a sound as a button does, but changed nothing on the screen. The tap may have opened something outside the
    /// game.
    /// </summary>
    internal bool IsOnlyHeard => !HasEnded && Far < MinNearChange && Heard.Length > 0;

    /// <summary>Whether the tap hit an object, but the sound of the grass behind it was played.</summary>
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
