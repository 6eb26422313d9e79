namespace Fernhallow;

/// <summary>Lets a moment be heard by whoever comes near.</summary>
public sealed class MomentSound : Component
{
    private const float MaxSecondsBetweenCalls = 300;

    /// <summary>A loop, or something that is heard now and then.</summary>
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
