namespace Fernhallow.Engine;

/// <summary>Sounds that share one level, such as all music.</summary>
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

    /// <summary>0 is full, -80 is silent.</summary>
    public float Decibels { get; set; }

    /// <summary>What is left of it while something else has the word, from 0 to 1.</summary>
    public float Ducking { get; set; } = 1;

    internal float Gain => Decibels <= -80 ? 0 : MathF.Pow(10, Decibels / 20) * Ducking;

    public static SoundGroup? Find(string name) => name == Sfx.Name ? Sfx : name == Music.Name ? Music : null;
}
