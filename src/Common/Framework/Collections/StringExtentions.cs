using System.Globalization;
using System.Text;

namespace Fernhallow;

/// <summary>Formats values for the development log: coloured text, lists and bit masks.</summary>
public static class StringExtentions
{
    private const int LongestMask = 30;

    /// <param name="color">Colour as in a rich-text tag, such as "yellow" or "#FF3300FF".</param>
    public static string SetColor(this string inputText, string color) => $"<color={color}>{inputText}</color>";

    public static string SetColor(this string inputText, Color color) =>
        inputText.SetColor($"#{Digits(color.R)}{Digits(color.G)}{Digits(color.B)}{Digits(color.A)}");

    public static string ExtededToString(this IReadOnlyList<int> list) =>
        Listed(list.Select(static n => n.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Lists the names of the objects under a finger.</summary>
    public static string ExtendedToString(this IEnumerable<SceneObject> raycastResults) =>
        Listed(raycastResults.Select(static hit => "gameobject: " + hit.Name));

    public static string ExtendedToString(this IEnumerable<(int X, int Y)> vector2DArray) =>
        $"ArrayVector2: {{{string.Concat(vector2DArray.Select(static v => $"({v.X},{v.Y})"))}}}";

    /// <summary>Returns the names of the set bits, or "Mixed..." if the list would be too long to read.</summary>
    public static string MaskToString(this int inputValue, params string[] maskOptions)
    {
        if (inputValue == 0) return "Nothing";
        if (inputValue == -1) return "Everything";
        var names = string.Join(", ", maskOptions.Where((_, bit) => (inputValue & (1 << bit)) != 0));
        return names.Length > LongestMask ? "Mixed..." : names;
    }

    /// <summary>Returns the number in which the listed bits are set. A bit that is listed twice counts twice.</summary>
    public static BigInteger SumValues(this IEnumerable<int> list) =>
        list.Aggregate(BigInteger.Zero, static (sum, bit) => sum + BigInteger.Pow(2, bit));

    private static string Listed(IEnumerable<string> items)
    {
        var text = new StringBuilder("List: { ");
        var first = true;
        foreach (var item in items)
        {
            if (!first) text.Append(" , ");
            text.Append(item);
            first = false;
        }
        if (!first) text.Append(' ');
        return text.Append('}').ToString();
    }

    private static string Digits(float part) =>
        ((int)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("X2", CultureInfo.InvariantCulture);
}
