using System.Globalization;

namespace Fernhallow.Tools;

/// <summary>Reads files with scores. A score consists of settings, and of notes for one or more instruments.</summary>
/// <remarks>
/// <list type="bullet">
/// <item><c>sound NAME</c> begins a sound. The settings of <see cref="Score"/> follow: folder, group, volume, loop, room, tempo, bar …</item>
/// <item><c>voice INSTRUMENT GAIN</c> begins the notes of an instrument. A third value sets its position from -1 (left) to 1 (right).</item>
/// <item><c>c4:1</c> is a note with its length in beats. The length also applies to the following notes without one.</item>
/// <item><c>[c4 e4 g4]:2</c> is a chord, <c>.</c> a rest, and <c>|</c> a bar line. <c>at 16</c> continues at that beat.</item>
/// <item><c>%70</c> plays the following notes with 70 percent of their strength.</item>
/// <item><c>take</c> begins another take of the sound. Without notes of its own, the take repeats those of the take before.</item>
/// <item><c>phrase NAME …</c> names some notes. <c>@NAME</c> plays them, <c>@NAME+5</c> five half tones higher, <c>@NAME*4</c> four times.</item>
/// <item><c># </c> begins a comment.</item>
/// </list>
/// </remarks>
public sealed class ScoreReader
{
    private static readonly string[] _tones = ["c", "c#", "d", "d#", "e", "f", "f#", "g", "g#", "a", "a#", "b"];

    private readonly List<Score> _scores = [];
    private readonly Dictionary<string, string[]> _phrases = [];
    private double _beat;
    private double _length = 1;
    private double _strength = 1;

    /// <summary>All sounds of a file. Errors name their line, and don't stop the reader.</summary>
    public static IReadOnlyList<Score> Read(string file, ICollection<string> errors)
    {
        var reader = new ScoreReader();
        foreach (var (index, line) in File.ReadLines(file).Index())
        {
            var place = $"{file}({index + 1})";
            var words = $"{line} ".Split("# ")[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try
            {
                reader.ReadLine(words, place);
            }
            catch (FormatException exception)
            {
                errors.Add($"{place}: error: {exception.Message}");
            }
        }
        foreach (var (before, take) in reader._scores.Zip(reader._scores.Skip(1)))
        {
            if (take is { TakeIndex: > 0, Voices.Count: 0 }) take.Voices.AddRange(before.Voices);
        }
        foreach (var empty in reader._scores.Where(static s => s.Voices.Sum(static v => v.Notes.Count) == 0))
            errors.Add($"{empty.Place}: error: \"{empty.Name}\" has no notes");
        return [.. reader._scores, .. reader._scores.Where(static s => s.MaxRecentTones > 0).Select(static s => s.ToWoodenVersion())];
    }

    private void ReadLine(string[] words, string place)
    {
        if (words[0] == "sound")
        {
            _scores.Add(new Score(string.Join(' ', words[1..]), place));
            return;
        }
        if (words[0] == "phrase")
        {
            _phrases[Word(words, 1)] = words[2..];
            return;
        }
        var score = _scores.LastOrDefault() ?? throw new FormatException("the first line has to name a sound");
        if (words[0] == "take")
        {
            _scores.Add(score.NextTake());
            return;
        }
        score.Lines.Add(string.Join(' ', words));
        switch (words[0])
        {
            case "folder": score.Folder = Word(words, 1); break;
            case "group":
                score.Group = Word(words, 1) is "SFX" or "MUSIC"
                ? words[1] : throw new FormatException("the group has to be SFX or MUSIC"); break;
            case "volume": score.Volume = Number(Word(words, 1)); break;
            case "loop": score.Loops = true; break;
            case "room": score.ReverbAmount = Number(Word(words, 1)); break;
            case "bright": score.Brightness = Number(Word(words, 1)); break;
            case "tempo": score.Tempo = Number(Word(words, 1)); break;
            case "bar": score.Bar = Number(Word(words, 1)); break;
            case "space": score.HearingDistance = Number(Word(words, 1)); break;
            case "key": score.Key = (int)Number(Word(words, 1)); break;
            case "pitch": score.Pitch = Number(Word(words, 1)); break;
            case "priority": score.Priority = (int)Number(Word(words, 1)); break;
            case "rest": score.Cooldown = Number(Word(words, 1)); break;
            case "rings": score.MaxRecentTones = (int)Number(Word(words, 1)); break;
            case "habit": score.FullVolumeRepeats = Number(Word(words, 1)); break;
            case "vary": score.PitchVariation = Number(Word(words, 1)) / 100; break;
            case "at": _beat = Number(Word(words, 1)); break;
            case "voice":
                if (!Instruments.Knows(Word(words, 1))) throw new FormatException($"there is no instrument \"{words[1]}\"");
                score.Voices.Add(
                    new Voice(words[1], Number(Word(words, 2)), words.Length > 3
                        ? Number(words[3]) : Instruments.PanOf(words[1]), []));
                (_beat, _length, _strength) = (0, 1, 1);
                break;
            default: Play(score, words, score.Key); break;
        }
    }

    private void Play(Score score, string[] words, int shift)
    {
        var notes = score.Voices.LastOrDefault()?.Notes
            ?? throw new FormatException($"\"{words[0]}\" is neither a setting nor a note of a voice");
        for (var i = 0; i < words.Length; i++)
        {
            if (words[i] == "|")
            {
                if (score.Bar > 0 && Math.Abs(Math.IEEERemainder(_beat, score.Bar)) > 1e-6)
                    throw new FormatException($"the bar line at beat {_beat:0.##} isn't at the end of a bar");
                continue;
            }
            if (words[i][0] == '%')
            {
                _strength = Number(words[i][1..]) / 100;
                continue;
            }
            if (words[i][0] == '@')
            {
                AddPhrase(score, words[i][1..], shift);
                continue;
            }
            var first = i;
            if (words[i][0] == '[')
            {
                i = Array.FindIndex(words, i, static w => w.Contains(']'));
                if (i < 0) throw new FormatException($"the chord \"{words[first]}\" has no end");
            }
            var parts = words[i].Split(':');
            if (parts.Length > 1) _length = Number(parts[1]);
            for (var rank = 0; rank <= i - first; rank++)
            {
                var tone = words[first + rank].Split(':')[0].Trim('[', ']');
                if (tone != ".") notes.Add(new Note(_beat, _length, Frequency(tone, shift), rank, _strength));
            }
            _beat += _length;
            score.Beats = Math.Max(score.Beats, _beat);
        }
    }

    private void AddPhrase(Score score, string phrase, int shift)
    {
        var (rest, times) = phrase.Split('*') is [var name, var count] ? (name, (int)Number(count)) : (phrase, 1);
        var sign = rest.IndexOfAny(['+', '-']);
        if (sign >= 0) (rest, shift) = (rest[..sign], shift + (int)Number(rest[sign..]));
        if (!_phrases.TryGetValue(rest, out var notes)) throw new FormatException($"there is no phrase \"{rest}\"");
        score.Lines.Add(string.Join(' ', notes));
        for (; times > 0; times--) Play(score, notes, shift);
    }

    private static double Frequency(string tone, int shift)
    {
        var step = tone.Length < 2 ? -1 : Array.IndexOf(_tones, tone[..^1]);
        if (step < 0 || !char.IsAsciiDigit(tone[^1])) throw new FormatException($"\"{tone}\" is no tone");
        return 440 * Math.Pow(2, (step - 9 + shift) / 12.0 + (tone[^1] - '0') - 4);
    }

    private static string Word(string[] words, int index) =>
        index < words.Length ? words[index] : throw new FormatException($"\"{words[0]}\" needs another value");

    private static double Number(string text) =>
        double.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number : throw new FormatException($"\"{text}\" is no number");
}
