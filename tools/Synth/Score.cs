namespace Fernhallow.Tools;

/// <summary>One sound as its author wrote it down.</summary>
public sealed class Score(string name, string place)
{
    private const double ShortSeconds = 2;
    private const int MaxTones = 8; // a minute

    /// <summary>What has one of these as more than a seasoning has a tone.</summary>
    private static readonly string[] _ringing =
        ["guitar", "ukulele", "harp", "pluck", "piano", "kalimba", "marimba", "celesta", "box", "bell"];

    public string Name { get; private set; } = name;

    /// <summary>File and line where it begins.</summary>
    public string Place { get; } = place;
    public string Folder { get; set; } = "General";

    /// <summary>SFX or MUSIC: which of the player's two levels turns it down.</summary>
    public string Group { get; set; } = "SFX";
    public double Volume { get; set; } = 1;
    public bool Loops { get; set; }

    /// <summary>How much of the sound comes back from the walls.</summary>
    public double ReverbAmount { get; set; } = 0.12;

    /// <summary>Beats a minute.</summary>
    public double Tempo { get; set; } = 120;

    /// <summary>Beats between two bar lines; 0 leaves them unchecked.</summary>
    public double Bar { get; set; }

    /// <summary>Half tones by which all of it is played higher than it is written.</summary>
    public int Key { get; set; }

    /// <summary>Heard only near its place in the world, up to this many units away; 0 is heard everywhere.</summary>
    public double HearingDistance { get; set; }

    /// <summary>2 is an octave higher and twice as fast.</summary>
    public double Pitch { get; set; } = 1;

    /// <summary>Lower is more important.</summary>
    public int Priority { get; set; } = -1;

    /// <summary>Seconds that pass until the same place, or the player's hand, is heard with it again.</summary>
    public double Cooldown { get; set; }

    /// <summary>Share of the pitch by which each time is higher or lower.</summary>
    public double PitchVariation { get; set; }

    /// <summary>How often in a row it is as loud as at first; then each time is a little softer. 0 never softens it.</summary>
    public double FullVolumeRepeats { get; set; } = 8;

    /// <summary>It rings while the last minute had fewer tones than this, and is played on wood from then on; 0 always rings.</summary>
    public int MaxRecentTones { get; set; }

    /// <summary>0 for the first; the game draws one of them each time.</summary>
    public int TakeIndex { get; private set; }

    public List<Voice> Voices { get; private set; } = [];

    /// <summary>All its lines: what they say decides whether it has to be played again.</summary>
    public List<string> Lines { get; private set; } = [];

    /// <summary>Where its last note or rest ends.</summary>
    public double Beats { get; set; }

    public double Seconds => Beats * 60 / Tempo;

    public bool IsMusic => Group == "MUSIC";

    /// <summary>Good news may ring as it likes.</summary>
    public bool HasTone => !IsMusic && HearingDistance == 0 && Folder != "Stings"
        && Voices.Exists(static v => v.Gain >= 0.3 && _ringing.Contains(v.Instrument));

    /// <summary>How many tones the last minute may have had when it rings; 0 for what has none.</summary>
    public int RecentTonesLimit => !HasTone ? 0 : MaxRecentTones > 0 ? MaxRecentTones : MaxTones;

    /// <summary>One channel, in memory; everything else is stereo and streams.</summary>
    public bool IsMono => HearingDistance > 0 || Seconds < ShortSeconds && !IsMusic;

    /// <summary>Sounds of the world loop for long and are soft: half the rate saves half the memory, and nobody hears it.</summary>
    public int Rate => HearingDistance > 0 && Loops ? 22050 : 44100;

    /// <summary>About as many bytes as it takes to play it: two channels, and the tones that come again.</summary>
    public long MemoryBytes => (long)((Seconds + ToneCache.RingSeconds) * Rate) * 24;

    public string File => Name.Replace(' ', '_') + (TakeIndex > 0 ? $"_{TakeIndex + 1}" : "") + (IsMono ? ".wav" : ".ogg");

    /// <summary>The same sound once more, with the same head.</summary>
    public Score NextTake()
    {
        var next = (Score)MemberwiseClone();
        (next.TakeIndex, next.Voices, next.Lines) = (TakeIndex + 1, [], [.. Lines, "take"]);
        return next;
    }

    /// <summary>The same steps, but they only knock, and softer.</summary>
    public Score ToWoodenVersion()
    {
        var knock = (Score)MemberwiseClone();
        (knock.Name, knock.Volume, knock.Lines) = ("Knock_" + Name, Volume * 0.5, [.. Lines, "on wood"]);
        knock.Voices = Voices.ConvertAll(static v => _ringing.Contains(v.Instrument) ? v with { Instrument = "log" } : v);
        return knock;
    }
}
