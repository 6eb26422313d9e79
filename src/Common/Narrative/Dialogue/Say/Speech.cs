namespace Fernhallow;

/// <summary>A word that is heard.</summary>
/// <param name="At">Its first letter in the line.</param>
/// <param name="Tone">Half tones above c4.</param>
/// <param name="Share">Of the voice's loudness.</param>
internal readonly record struct HeardWord(int At, float Tone, float Share);

/// <summary>Turns a line into what one hears of it through a wall: which words, how high, how loud.</summary>
internal static class Speech
{
    private const float Lift = 3;
    private const float Call = 2;
    private const float Trail = 0.6f;
    private const float LaterSentences = 0.7f;

    /// <summary>Letters of a word where nobody writes spaces.</summary>
    private const int UnspacedWordLength = 4;

    /// <param name="from">The first letter that is said now.</param>
    /// <param name="lettersPerSecond">How fast the line is typed.</param>
    internal static IReadOnlyList<HeardWord> ReadWords(string line, int from, float lettersPerSecond, VoiceProfile voiceProfile)
    {
        var (sentences, seconds) = ReadSentences(line, from, lettersPerSecond);
        var heard = new List<(int Sentence, int At)>();
        var next = float.PositiveInfinity;
        // From the end, because the last word is heard in any case.
        for (var s = sentences.Count - 1; s >= 0; s--)
        {
            var words = sentences[s].Words;
            for (var w = words.Count - 1; w >= 0; w--)
            {
                var (at, length, second) = words[w];
                if (voiceProfile.IsPencil ? w > 0 : heard.Count > 0 && length <= 2) continue;
                var pace = voiceProfile.IsPencil ? VoiceProfile.MaxPace
                    : Math.Min(VoiceProfile.MaxPace, Interpolate(voiceProfile.Pace, second / seconds));
                if (next - second < 1 / pace) continue;
                heard.Add((s, at));
                next = second;
            }
        }
        heard.Reverse();
        return [.. heard.GroupBy(static h => h.Sentence)
            .SelectMany((said, i) => Say([.. said.Select(static h => h.At)], sentences[said.Key].End, isFirst: i == 0, voiceProfile))];
    }

    /// <summary>One sentence. Only what is heard of it makes its melody.</summary>
    private static IEnumerable<HeardWord> Say(int[] words, char end, bool isFirst, VoiceProfile voiceProfile) => words.Select((at, i) =>
    {
        if (voiceProfile.IsPencil) return new HeardWord(at, voiceProfile.Register, 1);
        var isAlone = words.Length == 1;
        var way = isAlone ? 0.5f : i / (words.Length - 1f);
        // A line of single words has one melody for all of them.
        var tone = voiceProfile.Register + (voiceProfile.Sways ? voiceProfile.Melody[i % voiceProfile.Melody.Count]
            : Interpolate(voiceProfile.Melody, !isAlone ? way : isFirst ? 0 : 1));
        if (end is '?' or '？' or '؟' && i == words.Length - 1) tone += Lift;
        if (end is '!' or '！') tone += Call * (1 - way);
        return new HeardWord(at, tone, (isFirst ? 1 : LaterSentences) * (end == '…' ? 1 - Trail * way : 1));
    });

    /// <summary>The words of each sentence, with the second in which they are typed, and the sign behind them.</summary>
    private static (List<(List<(int At, int Length, float Second)> Words, char End)> Sentences, float Seconds) ReadSentences(
        string line, int from, float lettersPerSecond)
    {
        var (sentences, words, second) = (new List<(List<(int, int, float)>, char)>(), new List<(int, int, float)>(), 0f);
        for (var i = from; i < line.Length;)
        {
            var start = i;
            var most = line[i] is >= '\u3040' and <= '\u9fff' ? UnspacedWordLength : line.Length;
            while (i < line.Length && i - start < most && (char.IsLetterOrDigit(line[i]) || (i > start && line[i] is '\'' or '’'))) i++;
            if (i > start)
            {
                words.Add((start, i - start, second));
                second += (i - start) / lettersPerSecond;
                continue;
            }
            if (line[i] is '.' or '!' or '?' or '…' or '。' or '！' or '？' or '؟' && words.Count > 0)
            {
                sentences.Add((words, line[i]));
                words = [];
            }
            second += 1 / lettersPerSecond + Writer.PauseAfter(line, i);
            i++;
        }
        if (words.Count > 0) sentences.Add((words, ' '));
        return (sentences, Math.Max(second, 0.01f));
    }

    /// <summary>A value on the way through some numbers, from 0 to 1.</summary>
    private static float Interpolate(IReadOnlyList<float> numbers, float progress)
    {
        var at = progress * (numbers.Count - 1);
        var before = Math.Min((int)at, numbers.Count - 1);
        return float.Lerp(numbers[before], numbers[Math.Min(before + 1, numbers.Count - 1)], at - before);
    }
}
