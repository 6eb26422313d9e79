using System.Globalization;

namespace Fernhallow;

/// <summary>Reads the values in a line of a macro. Points are converted to the current size of the screen.</summary>
public static class ReplayUtils
{
    /// <summary>
    /// Converts a recorded point to the current size of the screen. If the recorded size is unknown, the point doesn't change.
    /// </summary>
    public static Vector2 ConvertToAbsolute(float x, float y, int widthSaved, int heightSaved) =>
        widthSaved <= 0 || heightSaved <= 0 ? new Vector2(x, y) : new Vector2(x / widthSaved, y / heightSaved) * Screen.Size;

    public static Vector2 GetFirstVector2FromFile(IReadOnlyList<string> words, int widthSaved, int heightSaved) =>
        Point(words, 1, widthSaved, heightSaved);

    public static Vector2 GetSecondVector2FromFile(IReadOnlyList<string> words, int widthSaved, int heightSaved) =>
        Point(words, 3, widthSaved, heightSaved);

    public static Vector2[] GetVector2Pinch(IReadOnlyList<string> words, int widthSaved, int heightSaved) =>
        [.. ((int[])[1, 3, 5, 7]).Select(at => Point(words, at, widthSaved, heightSaved))];

    public static float GetFloatTime(IReadOnlyList<string> words) => ParseFloat(words[1]);

    internal static int ParseInt(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Reads a number. Some devices record a comma instead of a decimal point.</summary>
    private static float ParseFloat(string text)
    {
        var number = float.Parse(text.Replace(',', '.'), CultureInfo.InvariantCulture);
        return float.IsFinite(number) ? number : throw new FormatException($"\"{text}\" is not a finite number.");
    }

    private static Vector2 Point(IReadOnlyList<string> words, int at, int width, int height) =>
        ConvertToAbsolute(ParseFloat(words[at]), ParseFloat(words[at + 1]), width, height);
}
