namespace Fernhallow;

/// <summary>How letters sound while they are typed.</summary>
public sealed class WriterAudio
{
    /// <summary>Letters between two sounds.</summary>
    private const int Stride = 4;

    /// <summary>Name of the sound; empty for a silent hand.</summary>
    public string Sound { get; set; } = "";

    public float Volume { get; set; } = 1;

    internal void Typed(int before, int now)
    {
        if (Sound.Length > 0 && Volume > 0 && before / Stride != now / Stride) Zelt.AudioManager?.PlaySoundOneShotByName(Sound);
    }
}
