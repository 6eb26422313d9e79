using System.Globalization;

namespace Fernhallow;

/// <summary>Reads the words of a macro's line. Points become those of the present screen.</summary>
public static class ReplayUtils
{
    /// <summary>Without a recorded size the points are taken as they are.</summary>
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

    /// <summary>Some devices write a comma where others have a point.</summary>
    private static float ParseFloat(string text)
    {
        var number = float.Parse(text.Replace(',', '.'), CultureInfo.InvariantCulture);
        return float.IsFinite(number) ? number : throw new FormatException($"\"{text}\" is no number to go by.");
    }

    private static Vector2 Point(IReadOnlyList<string> words, int at, int width, int height) =>
        ConvertToAbsolute(ParseFloat(words[at]), ParseFloat(words[at + 1]), width, height);
}
