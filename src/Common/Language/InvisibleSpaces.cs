/*
 * Splits a text at spaces and zero-width spaces, cuts the long words into pieces, and joins
 * everything in a single pass. A limit of zero or less turns this off.
 */
using System.Text;

namespace Fernhallow;

/// <summary>Inserts zero-width spaces into long words, so that lines can break in scripts that don't use spaces.</summary>
internal static class InvisibleSpaces
{
    private const char ZeroWidth = '\u200B';

    internal static string Break(string text, int maxCharacterLength)
    {
        if (maxCharacterLength <= 0 || text.Length <= maxCharacterLength) return text;
        var broken = new StringBuilder();
        foreach (var (index, word) in text.Split(' ', ZeroWidth).Index())
        {
            // A cut inside braces would break a placeholder such as {0}, so these words stay
            // whole.
            if (word.Contains('{') || word.Contains('}'))
            {
                broken.Append(word);
                continue;
            }
            if (index > 0) broken.Append(ZeroWidth);
            // With a limit of 4, a word of 10 letters gets 2 cuts and a step of 10 / 3 = 3, so its
            // pieces have 3, 3 and 4 letters.
            var extra = word.Length > maxCharacterLength ? word.Length / maxCharacterLength : 0;
            var step = word.Length / (extra + 1);
            var from = 0;
            for (var i = 0; i < extra; i++)
            {
                broken.Append(word, from, step).Append(ZeroWidth);
                from += step;
            }
            // The last piece takes what the division left over. A short word has no cuts and is
            // added whole here.
            broken.Append(word, from, word.Length - from);
        }
        return broken.ToString();
    }
}
