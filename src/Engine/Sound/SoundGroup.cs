namespace Fernhallow.Engine;

/// <summary>Sounds that share a volume, such as all music.</summary>
public sealed class SoundGroup
{
    public static SoundGroup Sfx { get; } = new("SFX");

    public static SoundGroup Music { get; } = new("MUSIC");

    public static IReadOnlyList<SoundGroup> All { get; } = [Sfx, Music];

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        foreach (var group in All) (group.Decibels, group.Ducking) = (0, 1);
    });

    private SoundGroup(string name) => Name = name;

    public string Name { get; }

    /// <summary>Volume in decibels. 0 is the full volume, -80 is silent.</summary>
    public float Decibels { get; set; }

    /// <summary>Factor from 0 to 1 that reduces the volume while another sound is more important.</summary>
    public float Ducking { get; set; } = 1;

    internal float Gain => Decibels <= -80 ? 0 : MathF.Pow(10, Decibels / 20) * Ducking;

    public static SoundGroup? Find(string name) => name == Sfx.Name ? Sfx : name == Music.Name ? Music : null;
}
