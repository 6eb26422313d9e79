using System.Globalization;
using System.Reflection;
using System.Text;

namespace Fernhallow;

/// <summary>Helper methods for texts, transforms and objects.</summary>
public static class ExtensionMethods
{
    private static readonly MethodInfo _clone = typeof(object)
        .GetMethod(nameof(MemberwiseClone), BindingFlags.Instance | BindingFlags.NonPublic)!;

    /// <summary>Puts a space before each capital letter: "PlayerScore" becomes "Player Score".</summary>
    public static string SplitByCapital(this string text)
    {
        var made = new StringBuilder();
        for (var i = 0; i < text.Length; i++)
        {
            if (i > 0 && char.IsUpper(text[i])) made.Append(' ');
            made.Append(text[i]);
        }
        return made.ToString();
    }

    /// <summary>
    /// Separates words and numbers: "playerScore2Max" becomes "Player Score 2 Max". Capital letters in a row stay together.
    /// </summary>
    public static string ToTitleCase(this string text)
    {
        if (text.Length == 0) return text;
        var made = new StringBuilder().Append(Up(text[0]));
        for (var i = 1; i < text.Length; i++)
        {
            var (now, next) = (text[i], text[Math.Min(i + 1, text.Length - 1)]);
            made.Append(now);
            if ((char.IsDigit(now) && char.IsUpper(next)) || (char.IsLower(now) && (char.IsUpper(next) || char.IsDigit(next))))
                made.Append(' ');
        }
        return made.ToString();
    }

    public static string ToCamelCase(this string text) =>
        text.Length == 0 ? text : char.ToLower(text[0], CultureInfo.CurrentCulture) + text[1..];

    /// <summary>
    /// Like <see cref="ToTitleCase"/>, but in small letters. There is always a space before a digit, even if there is one already.
    /// </summary>
    public static string ToTitleLowerCase(this string text)
    {
        var made = new StringBuilder();
        foreach (var letter in text.ToTitleCase().ToLower(CultureInfo.CurrentCulture))
        {
            if (char.IsDigit(letter)) made.Append(' ');
            made.Append(letter);
        }
        return made.ToString();
    }

    /// <summary>
    /// Removes spaces: "hello big world" becomes "HelloBigWorld". If there are two spaces in a row, the second one stays.
    /// </summary>
    public static string ToPascalCase(this string text)
    {
        var made = new StringBuilder();
        for (var i = 0; i < text.Length; i++)
        {
            if (i == 0 || text[i - 1] == ' ') made.Append(Up(text[i]));
            else if (text[i] != ' ') made.Append(text[i]);
        }
        return made.ToString();
    }

    /// <summary>Moves the object to the origin of the world, and resets its angle and its scale.</summary>
    public static void GlobalReset(this Transform transform)
    {
        transform.WorldPosition = Vector2.Zero;
        transform.WorldDepth = 0;
        transform.WorldAngle = 0;
        transform.Scale = Vector2.One;
    }

    /// <summary>Moves the object to the origin of its parent, and resets its angle and its scale.</summary>
    public static void LocalReset(this Transform transform)
    {
        transform.Position = Vector2.Zero;
        transform.Depth = 0;
        transform.Angle = 0;
        transform.Scale = Vector2.One;
    }

    /// <summary>A shallow copy, which shares all referenced objects with the original.</summary>
    public static T? CloneObject<T>(this T? source) where T : class => source == null ? null : (T)_clone.Invoke(source, null)!;

    private static char Up(char letter) => char.ToUpper(letter, CultureInfo.CurrentCulture);
}
