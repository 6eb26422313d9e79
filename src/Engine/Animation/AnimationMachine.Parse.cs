using System.Globalization;

namespace Fernhallow.Engine;

public sealed partial class AnimationMachine
{
    /// <summary>
    /// Reads a state machine from text. Each line holds one entry, and indented lines belong to the state above them:
    /// <code>
    /// state Idle 2 loop blend 0.2
    ///   Body scale 0:1,1 1:1,1.02 2:1,1
    /// state Wave 1 next Idle
    ///   Body/Arm angle 0:0 0.3:70 outback 1:0
    ///   . opacity 0:1
    ///   call 0.5 PlaySound hello
    /// state Cheer 1 next Idle
    ///   like Wave
    ///   Body/Head angle 0:0 0.5:8 1:0
    /// layer 4
    ///   Body/Eyes scale 0:1,1 3.9:1,0.1 4:1,1
    /// default Idle
    /// trigger Hello any Wave
    /// bool Walking true Idle Walk
    /// </code>
    /// "like" copies the tracks and calls of a state above it; later tracks for the same property replace the copied ones. A layer plays
    /// in addition to every state. A line that can't be read is logged as an error and skipped.
    /// </summary>
    /// <param name="source">File name for error messages.</param>
    public static AnimationMachine Parse(string text, string source = "animation")
    {
        var machine = new AnimationMachine();
        Clip? clip = null;
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = (raw.TrimStart().StartsWith('#') ? "" : raw).TrimEnd();
            if (line.Length == 0) continue;
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            try
            {
                if (char.IsWhiteSpace(line[0]))
                    machine.ReadTrack(clip ?? throw new FormatException("a track needs a state above it"), words);
                else if (words[0] == "state") clip = machine.ReadState(words);
                else if (words[0] == "layer") machine.Layer(clip = new Clip(Number(words[1]), loops: true));
                else machine.ReadTransition(words);
            }
            catch (Exception error) when (error is FormatException or IndexOutOfRangeException or ArgumentException)
            {
                Log.Error($"{source}({number}): {(error is FormatException ? error.Message : "a value is missing")}: \"{line.Trim()}\"");
                // An unreadable state gets an empty clip. Otherwise, the tracks below this state would change the state above it.
                if (!char.IsWhiteSpace(line[0])) clip = new Clip(1, loops: false);
            }
        }
        machine.Check(source);
        return machine;
    }

    /// <summary>Registers each text file of a folder as the resource "Animations/name".</summary>
    public static void Register(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(folder, "*.txt"))
        {
            Resources.Register($"Animations/{Path.GetFileNameWithoutExtension(file)}",
                () => Parse(ContentFile.ReadText(file), SourceFile.Of(file)));
        }
    }

    private Clip ReadState(string[] words)
    {
        var (next, blend, speed, loops) = ((string?)null, 0f, 1f, false);
        for (var i = 3; i < words.Length; i++)
        {
            switch (words[i])
            {
                case "loop": loops = true; break;
                case "next": next = words[++i]; break;
                case "blend": blend = Number(words[++i]); break;
                case "speed": speed = Number(words[++i]); break;
                default: throw new FormatException($"\"{words[i]}\" is not known here");
            }
        }
        var clip = new Clip(Number(words[2]), loops);
        State(words[1], clip, next, blend, speed);
        return clip;
    }

    private void ReadTransition(string[] words)
    {
        switch (words[0])
        {
            case "default": Default = words[1]; break;
            case "trigger": Trigger(words[1], words[3], words[2] == "any" ? null : words[2]); break;
            case "bool": While(words[1], bool.Parse(words[2]), words[4], words[3] == "any" ? null : words[3]); break;
            default: throw new FormatException($"\"{words[0]}\" is not known");
        }
    }

    private void ReadTrack(Clip clip, string[] words)
    {
        if (words[0] == "like")
        {
            clip.TakeOver(Find(words[1])?.Clip ?? throw new FormatException($"there is no state \"{words[1]}\" above"));
            return;
        }
        if (words[0] == "call")
        {
            clip.Call(Number(words[1]), words[2], string.Join(' ', words.Skip(3)));
            return;
        }
        if (!Enum.TryParse<AnimatedProperty>(words[1], ignoreCase: true, out var property))
            throw new FormatException($"\"{words[1]}\" can't be animated");
        var keys = new List<ClipKey>();
        foreach (var word in words.Skip(2))
        {
            if (!word.Contains(':'))
            {
                if (!Enum.TryParse<Ease>(word, ignoreCase: true, out var ease) || keys.Count == 0)
                    throw new FormatException($"\"{word}\" is neither a key such as 0.5:70 nor an ease after a key");
                // the name of an ease belongs to the key before it, as in "0.3:70 outback"
                keys[^1] = keys[^1] with { Ease = ease };
                continue;
            }
            var (time, value) = (Number(word[..word.IndexOf(':')]), word[(word.IndexOf(':') + 1)..]);
            if (keys.Count > 0 && time < keys[^1].Time) throw new FormatException($"{time} must come before {keys[^1].Time}");
            keys.Add(property is AnimatedProperty.Sprite or AnimatedProperty.Label ? new ClipKey(time, default, Word: value)
                : value.StartsWith('#') ? new ClipKey(time, Color.Hex(value).Vector)
                : new ClipKey(time, Values(value)));
        }
        if (keys.Count == 0) throw new FormatException("a track needs keys");
        clip.Track(words[0] == "." ? "" : words[0], property, keys);
    }

    private void Check(string source)
    {
        var names = _transitions.Select(t => t.To).Concat(_transitions.Select(t => t.From)).Concat(_states.Values.Select(s => s.Next))
            .Append(Default);
        foreach (var name in names)
        {
            if (name != null && !_states.ContainsKey(name)) Log.Error($"{source}: there is no state \"{name}\"");
        }
    }

    private static Vector4 Values(string text)
    {
        var parts = text.Split(',');
        if (parts.Length == 1) return new Vector4(Number(text));
        return new Vector4(
            Number(parts[0]), Number(parts[1]), parts.Length > 2 ? Number(parts[2]) : 0, parts.Length > 3 ? Number(parts[3]) : 1);
    }

    private static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
}
