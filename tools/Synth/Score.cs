namespace Fernhallow.Tools;

/// <summary>One sound as its author wrote it down.</summary>
public sealed class Score(string name, string place)
{
    public string Name { get; } = name;

    /// <summary>File and line where it begins.</summary>
    public string Place { get; } = place;
    public string Folder { get; set; } = "General";

    /// <summary>SFX or MUSIC: which of the player's two levels turns it down.</summary>
    public string Group { get; set; } = "SFX";
    public double Volume { get; set; } = 1;
    public bool Loops { get; set; }

    /// <summary>How much of the sound comes back from the walls.</summary>
    public double Room { get; set; } = 0.12;

    /// <summary>Beats a minute.</summary>
    public double Tempo { get; set; } = 120;

    /// <summary>Beats between two bar lines; 0 leaves them unchecked.</summary>
    public double Bar { get; set; }

    /// <summary>Heard only near its place in the world, up to this many units away; 0 is heard everywhere.</summary>
    public double Space { get; set; }
    public List<Voice> Voices { get; } = [];

    /// <summary>All its lines: what they say decides whether it has to be played again.</summary>
    public List<string> Lines { get; } = [];

    /// <summary>Where its last note or rest ends.</summary>
    public double Beats { get; set; }

    /// <summary>What loops is long and soft: a lower rate saves a third of its size, and nobody hears it.</summary>
    public int Rate => Loops ? 22050 : 32000;

    public string File => Name.Replace(' ', '_') + ".wav";
}
