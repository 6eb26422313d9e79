using System.Globalization;
using System.Reflection;
using System.Text;

namespace Fernhallow;

/// <summary>Small helpers on texts, places and objects.</summary>
public static class ExtensionMethods
{
    private static readonly MethodInfo _clone = typeof(object)
        .GetMethod(nameof(MemberwiseClone), BindingFlags.Instance | BindingFlags.NonPublic)!;

    /// <summary>"PlayerScore" becomes "Player Score".</summary>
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

    /// <summary>"playerScore2Max" becomes "Player Score 2 Max"; capitals in a row stay together.</summary>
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

    /// <summary>Title case in small letters, with a space before every digit even where one is already there.</summary>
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

    /// <summary>"hello big world" becomes "HelloBigWorld"; of two spaces in a row the second stays.</summary>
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

    /// <summary>To the middle of the world, upright, at its own size.</summary>
    public static void GlobalReset(this Transform transform)
    {
        transform.WorldPosition = Vector2.Zero;
        transform.WorldDepth = 0;
        transform.WorldAngle = 0;
        transform.Scale = Vector2.One;
    }

    /// <summary>To the parent's place, upright, at its own size.</summary>
    public static void LocalReset(this Transform transform)
    {
        transform.Position = Vector2.Zero;
        transform.Depth = 0;
        transform.Angle = 0;
        transform.Scale = Vector2.One;
    }

    /// <summary>A copy of the same class that shares what the original refers to.</summary>
    public static T? CloneObject<T>(this T? thing) where T : class => thing == null ? null : (T)_clone.Invoke(thing, null)!;

    private static char Up(char letter) => char.ToUpper(letter, CultureInfo.CurrentCulture);
}
