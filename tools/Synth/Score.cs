using System.Globalization;

namespace Fernhallow.Tools;

/// <summary>
/// One sound as text. Its head names it (sound, folder, group, volume, loop, room, tempo, space); "voice INSTRUMENT GAIN" begins a part, and the
/// lines below it are notes such as "c4:1", "[c4 e4 g4]:2" or ".:1" for a rest. A length holds until the next one. "phrase NAME …" keeps
/// notes that "@NAME" repeats, higher or lower by half tones with "@NAME+5".
/// </summary>
public sealed class Score(string name, int line)
{
    private static readonly string[] _tones = ["c", "c#", "d", "d#", "e", "f", "f#", "g", "g#", "a", "a#", "b"];

    public string Name { get; } = name;

    /// <summary>Where it begins in its file.</summary>
    public int Line { get; } = line;
    public string Folder { get; private set; } = "General";
    public string Group { get; private set; } = "SFX";
    public string Volume { get; private set; } = "1";
    public bool Loops { get; private set; }

    /// <summary>How much of the sound comes back from the walls.</summary>
    public double Room { get; private set; } = 0.12;
    public double Tempo { get; private set; } = 120;

    /// <summary>Heard only near its place in the world, up to this many units away; 0 is heard everywhere.</summary>
    public int Space { get; private set; }
    public List<Voice> Voices { get; } = [];

    /// <summary>All that it was read from.</summary>
    public string Text { get; private set; } = "";

    public double Beats => Voices.SelectMany(static v => v.Notes).Max(static n => n.Start + n.Length);

    public string File => Name.Replace(' ', '_') + ".wav";

    /// <summary>Its line in the list for the game.</summary>
    public string Listing => string.Join('\t', Folder, Name, File, Group, Volume, Loops ? "1" : "0", Space > 0 ? "1" : "0", "1.5", Math.Max(Space, 1), "0", "0.1", "0.08", Loops ? "1" : "0");

    /// <exception cref="FormatException">With file and line.</exception>
    public static IEnumerable<Score> Read(string file)
    {
        Score? score = null;
        var phrases = new Dictionary<string, string[]>();
        foreach (var (line, text) in System.IO.File.ReadAllLines(file).Index())
        {
            var words = text.Split('#' + " ")[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0] == "#") continue;
            if (words[0] == "sound")
            {
                if (score != null) yield return score;
                score = new Score(string.Join(' ', words[1..]), line + 1);
                phrases.Clear();
                continue;
            }
            try
            {
                (score ?? throw new FormatException("the first line has to name a sound")).Take(words, phrases);
                score.Text += text + '\n';
            }
            catch (Exception fault) when (fault is FormatException or KeyNotFoundException or IndexOutOfRangeException or ArgumentException)
            {
                throw new FormatException($"{file}({line + 1}): error: {fault.Message}", fault);
            }
        }
        if (score != null) yield return score;
    }

    private void Take(string[] words, Dictionary<string, string[]> phrases)
    {
        switch (words[0])
        {
            case "folder": Folder = words[1]; break;
            case "group": Group = words[1]; break;
            case "volume": Volume = words[1]; break;
            case "loop": Loops = true; break;
            case "room": Room = Number(words[1]); break;
            case "tempo": Tempo = Number(words[1]); break;
            case "space": Space = int.Parse(words[1], CultureInfo.InvariantCulture); break;
            case "phrase": phrases[words[1]] = words[2..]; break;
            case "voice": Voices.Add(new Voice(Instruments.Check(words[1]), Number(words[2]), [])); break;
            default: AddNotes(Voices[^1].Notes, words, phrases, 0); break;
        }
    }

    private void AddNotes(List<Note> notes, string[] words, Dictionary<string, string[]> phrases, int shift)
    {
        var chord = new List<double>();
        var inChord = false;
        foreach (var word in words)
        {
            if (word == "|") continue;
            if (word[0] == '@')
            {
                var at = word.IndexOfAny(['+', '-']);
                AddNotes(notes, phrases[at < 0 ? word[1..] : word[1..at]], phrases, shift + (at < 0 ? 0 : int.Parse(word[at..], CultureInfo.InvariantCulture)));
                continue;
            }
            var (tone, length) = word.Split(':') is [var first, var second] ? (first, Number(second)) : (word, _length);
            _length = length;
            inChord |= tone.StartsWith('[');
            var ends = tone.EndsWith(']');
            tone = tone.Trim('[', ']');
            chord.Add(tone == "." ? 0 : Frequency(tone, shift));
            if (inChord && !ends) continue;
            foreach (var frequency in chord) notes.Add(new Note(_at.GetValueOrDefault(notes), length, frequency));
            _at[notes] = _at.GetValueOrDefault(notes) + length;
            chord.Clear();
            inChord = false;
        }
    }

    private readonly Dictionary<List<Note>, double> _at = new(ReferenceEqualityComparer.Instance);
    private double _length = 1;

    private static double Frequency(string tone, int shift)
    {
        var digit = tone.IndexOfAny("0123456789".ToCharArray());
        var step = digit < 0 ? -1 : Array.IndexOf(_tones, tone[..digit]);
        if (step < 0) throw new FormatException($"\"{tone}\" is no tone");
        return 440 * Math.Pow(2, (step - 9 + shift) / 12.0 + int.Parse(tone[digit..], CultureInfo.InvariantCulture) - 4);
    }

    private static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
}
