using System.Text;

namespace Fernhallow.Tools;

internal static class Lines
{
    internal const int Width = 100;

    /// <summary>Breaks a text into lines. Every line after the first one is indented further.</summary>
    internal static string Wrap(string words, string indent)
    {
        var (all, length) = (new StringBuilder(), 0);
        foreach (var word in words.Split(' '))
        {
            if (length > 0 && length + 1 + word.Length > Width) (all, length) = (all.Append('\n'), 0);
            var gap = length > 0 ? " " : all.Length > 0 ? indent + indent : indent;
            all.Append(gap).Append(word);
            length += gap.Length + word.Length;
        }
        return all.ToString();
    }
}
