namespace Fernhallow;

/// <summary>A word of a line that is played as a sound.</summary>
/// <param name="At">Index of the word's first letter in the line.</param>
/// <param name="Tone">Pitch in semitones above c4.</param>
/// <param name="Share">Volume from 0 to 1, as a part of the voice's full volume.</param>
internal readonly record struct HeardWord(int At, float Tone, float Share);

/// <summary>
/// Chooses the words of a line that are played as sounds, and their pitch and volume. The result resembles speech through a wall.
/// </summary>
internal static class Speech
{
    private const float Lift = 3;
    private const float Call = 2;
    private const float Trail = 0.6f;
    private const float LaterSentences = 0.7f;

    /// <summary>Letters that count as one word in scripts without spaces.</summary>
    private const int UnspacedWordLength = 4;

    /// <param name="from">Index of the first letter of the new text. Earlier letters are on the screen already.</param>
    /// <param name="lettersPerSecond">Speed at which the line is typed.</param>
    internal static IReadOnlyList<HeardWord> ReadWords(string line, int from, float lettersPerSecond, VoiceProfile voiceProfile)
    {
        var (sentences, seconds) = ReadSentences(line, from, lettersPerSecond);
        var heard = new List<(int Sentence, int At)>();
        var next = float.PositiveInfinity;
        // The loop runs backwards, because the last word of a line must always be heard.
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

    /// <summary>Pitch and volume for the heard words of one sentence. Silent words don't count in the melody.</summary>
    private static IEnumerable<HeardWord> Say(int[] words, char end, bool isFirst, VoiceProfile voiceProfile) => words.Select((at, i) =>
    {
        if (voiceProfile.IsPencil) return new HeardWord(at, voiceProfile.Register, 1);
        var isAlone = words.Length == 1;
        var position = isAlone ? 0.5f : i / (words.Length - 1f);
        // A sentence with only one heard word has no melody. Its word gets the first tone of the melody if the sentence is the first of the
        // line, and otherwise the last tone.
        var tone = voiceProfile.Register + (voiceProfile.Sways ? voiceProfile.Melody[i % voiceProfile.Melody.Count]
            : Interpolate(voiceProfile.Melody, !isAlone ? position : isFirst ? 0 : 1));
        if (end is '?' or '？' or '؟' && i == words.Length - 1) tone += Lift;
        if (end is '!' or '！') tone += Call * (1 - position);
        return new HeardWord(at, tone, (isFirst ? 1 : LaterSentences) * (end == '…' ? 1 - Trail * position : 1));
    });

    /// <summary>
    /// Splits a line into sentences. Each word comes with the second at which it is typed, and each sentence with its punctuation mark.
    /// </summary>
    private static (List<(List<(int At, int Length, float Second)> Words, char End)> Sentences, float Seconds) ReadSentences(
        string line, int from, float lettersPerSecond)
    {
        var (sentences, words, second) = (new List<(List<(int, int, float)>, char)>(), new List<(int, int, float)>(), 0f);
        for (var i = from; i < line.Length;)
        {
            var start = i;
            var maxLength = line[i] is >= '\u3040' and <= '\u9fff' ? UnspacedWordLength : line.Length;
            while (i < line.Length && i - start < maxLength
                && (char.IsLetterOrDigit(line[i]) || (i > start && line[i] is '\'' or '’'))) i++;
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

    /// <summary>Interpolates between neighbouring numbers of a list. A progress of 0 returns the first number, 1 the last one.</summary>
    private static float Interpolate(IReadOnlyList<float> numbers, float progress)
    {
        var at = progress * (numbers.Count - 1);
        var before = Math.Min((int)at, numbers.Count - 1);
        return float.Lerp(numbers[before], numbers[Math.Min(before + 1, numbers.Count - 1)], at - before);
    }
}
