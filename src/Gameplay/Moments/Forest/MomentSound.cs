namespace Fernhallow;

/// <summary>Plays the sound of a moment while the camera is near it.</summary>
public sealed class MomentSound : Component
{
    private const float MaxSecondsBetweenCalls = 300;

    /// <summary>Name of the sound. A sound with "_Loop" at the end of its name is always heard, all others only now and then.</summary>
    public required string Sound { get; init; }

    protected override void OnStarted()
    {
        if (Sound.EndsWith("_Loop", StringComparison.Ordinal)) Owner.Add<PlayBuildingAudios>(s => s._audioNames = [Sound]).PlayAudios();
        else Run(Call(Owner.Add<PlayAudioAnimation>()));
    }

    private IEnumerator<Wait> Call(PlayAudioAnimation voice)
    {
        while (true)
        {
            voice.PlaySpatialAudio(Sound);
            yield return Wait.Seconds(MaxSecondsBetweenCalls * (0.4f + 0.6f * AudioPropertiesSO.SoundRandom.NextSingle()));
        }
    }
}
