namespace Fernhallow.Tools;

/// <summary>A sound of a score file, with its settings and notes.</summary>
public sealed class Score(string name, string place)
{
    private const double ShortSeconds = 2;
    private const int MaxTones = 8; // limit for melodic sounds whose score sets no other one

    /// <summary>
    /// Instruments with a clear pitch. A sound counts as melodic if one of them plays in it, unless this instrument is very soft.
    /// </summary>
    private static readonly string[] _tonalInstruments =
        ["guitar", "ukulele", "harp", "pluck", "piano", "kalimba", "marimba", "celesta", "box", "bell"];

    private static readonly string[] _melodicInstruments =
        [.. _tonalInstruments, "bass", "clarinet", "flute", "hum", "pad", "strings"];

    public string Name { get; private set; } = name;

    /// <summary>File and line in which the sound begins.</summary>
    public string Place { get; } = place;
    public string Folder { get; set; } = "General";

    /// <summary>SFX or MUSIC. The player can change the volume of each group.</summary>
    public string Group { get; set; } = "SFX";
    public double Volume { get; set; } = 1;
    public bool Loops { get; set; }

    /// <summary>Volume of the reverb. 0 for none.</summary>
    public double ReverbAmount { get; set; } = 0.12;

    /// <summary>Beats in a minute.</summary>
    public double Tempo { get; set; } = 120;

    /// <summary>Beats in a bar. The positions of bar lines are checked unless this is 0.</summary>
    public double Bar { get; set; }

    /// <summary>Half tones by which all notes are played higher than they are written.</summary>
    public int Key { get; set; }

    /// <summary>
    /// Distance from the sound's place in the world within which it is heard, in units of the world. 0 if it is heard everywhere.
    /// </summary>
    public double HearingDistance { get; set; }

    /// <summary>Decibels by which the highest frequencies are raised. Frequencies below 1000 Hz hardly change.</summary>
    public double Brightness { get; set; }

    /// <summary>Factor of the playback speed: 2 is an octave higher and twice as fast.</summary>
    public double Pitch { get; set; } = 1;

    /// <summary>If too many sounds play at once, those with lower numbers are heard. -1 stands for the usual priority.</summary>
    public int Priority { get; set; } = -1;

    /// <summary>Seconds until the sound can be played again at the same place.</summary>
    public double Cooldown { get; set; }

    /// <summary>
    /// Largest random change of the pitch, as a share of the pitch. The change is different each time the sound is played.
    /// </summary>
    public double PitchVariation { get; set; }

    /// <summary>
    /// Number of times in a row that the sound is played at full volume. After that it becomes softer each time. If this is 0, it never
    /// becomes softer.
    /// </summary>
    public double FullVolumeRepeats { get; set; } = 8;

    /// <summary>
    /// Number of melodic sounds in the last minute after which the game plays <see cref="ToWoodenVersion"/> instead. 0 if the sound has no
    /// wooden version.
    /// </summary>
    public int MaxRecentTones { get; set; }

    /// <summary>Number of this take, from 0. The game plays a random take each time.</summary>
    public int TakeIndex { get; private set; }

    public List<Voice> Voices { get; private set; } = [];

    /// <summary>All lines of the sound in its file. The sound is rendered again when they change.</summary>
    public List<string> Lines { get; private set; } = [];

    /// <summary>Beat at which the last note or rest ends.</summary>
    public double Beats { get; set; }

    public double Seconds => Beats * 60 / Tempo;

    public bool IsMusic => Group == "MUSIC";

    /// <summary>
    /// Whether the sound is melodic, so that the game limits how often it is played. Sounds in the folder "Stings" are not limited.
    /// </summary>
    public bool HasTone => !IsMusic && HearingDistance == 0 && Folder != "Stings"
        && Voices.Exists(static v => v.Gain >= 0.3 && _tonalInstruments.Contains(v.Instrument));

    /// <summary>
    /// Limit for the list of sounds: the number of melodic sounds in the last minute after which this sound is replaced by its wooden
    /// version. 0 for no limit.
    /// </summary>
    public int RecentTonesLimit => !HasTone ? 0 : MaxRecentTones > 0 ? MaxRecentTones : MaxTones;

    /// <summary>Notes of all instruments with a pitch. Empty if the pitch of the sound is different each time.</summary>
    public IReadOnlyCollection<Note> Melody => PitchVariation > 0 ? []
        : [.. Voices.Where(static v => _melodicInstruments.Contains(v.Instrument)).SelectMany(static v => v.Notes)];

    /// <summary>Whether the sound has one channel and is loaded into memory. All other sounds have two channels and are streamed.</summary>
    public bool IsMono => HearingDistance > 0 || Seconds < ShortSeconds && !IsMusic;

    /// <summary>
    /// Sample rate in samples a second. Loops that are heard only near their place in the world are soft, so half the rate is good enough
    /// and saves half the memory.
    /// </summary>
    public int Rate => HearingDistance > 0 && Loops ? 22050 : 44100;

    /// <summary>Approximate memory for rendering the sound: two channels, and the cached tones.</summary>
    public long MemoryBytes => (long)((Seconds + ToneCache.RingSeconds) * Rate) * 24;

    public string File => Name.Replace(' ', '_') + (TakeIndex > 0 ? $"_{TakeIndex + 1}" : "") + (IsMono ? ".wav" : ".ogg");

    /// <summary>Begins another take of this sound, with the same settings.</summary>
    public Score NextTake()
    {
        var next = (Score)MemberwiseClone();
        (next.TakeIndex, next.Voices, next.Lines) = (TakeIndex + 1, [], [.. Lines, "take"]);
        return next;
    }

    /// <summary>A softer version of the sound in which the tones are knocks on wood.</summary>
    public Score ToWoodenVersion()
    {
        var knock = (Score)MemberwiseClone();
        (knock.Name, knock.Volume, knock.Lines) = ("Knock_" + Name, Volume * 0.5, [.. Lines, "on wood"]);
        knock.Voices = Voices.ConvertAll(static v => _tonalInstruments.Contains(v.Instrument) ? v with { Instrument = "log" } : v);
        return knock;
    }
}
