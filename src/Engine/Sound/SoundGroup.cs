namespace Fernhallow.Engine;

/// <summary>Sounds that share one level, such as all music.</summary>
public sealed class SoundGroup
{
    public static SoundGroup Sfx { get; } = new("SFX");

    public static SoundGroup Music { get; } = new("MUSIC");

    public static IReadOnlyList<SoundGroup> All { get; } = [Sfx, Music];

    private static readonly ResetAtRestart _reset = new(static () => Sfx.Decibels = Music.Decibels = 0);

    private SoundGroup(string name) => Name = name;

    public string Name { get; }

    /// <summary>0 is full, -80 is silent.</summary>
    public float Decibels { get; set; }

    internal float Gain => Decibels <= -80 ? 0 : MathF.Pow(10, Decibels / 20);

    public static SoundGroup? Find(string name) => name == Sfx.Name ? Sfx : name == Music.Name ? Music : null;
}
