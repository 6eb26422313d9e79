namespace Fernhallow;

/// <summary>
/// Music of the main tutorial. While the great tree sleeps, a version of the tune without its last note is played. When the tree wakes, the
/// complete version continues from the same position, together with birdsong.
/// </summary>
internal sealed class WoodMusic : Component
{
    private const string Folder = "Wood";
    private const string Asleep = "Music_WoodAsleep";
    private const string Awake = "Music_WoodAwake";

    /// <summary>Seconds in which the complete version fades in, after the fanfare of the tree.</summary>
    private const float FadeSeconds = 2.5f;

    private static DayNightController Day => DayNightController.Instance!;

    internal void WakeUp()
    {
        Day.StorySounds = Piece(Awake, Day.CurrentDayNightData);
        if (Zelt.AudioManager is not { } audio) return;
        if (audio.GetAudioSourceOfAudioPlayingByName(Asleep) is not { IsPlaying: true } sleeping)
        {
            Day.PlayHourMusic();
            return;
        }
        audio.StopMusic();
        audio.PlaySoundWithLoopByName(Awake, forceAdditive: true, sleeping.PlaybackTime, startMute: true);
        if (audio.GetAudioSourceOfAudioPlayingByName(Awake) is { } waking)
            audio.ChangeVolumeOfCurrentAudioPlaying(Awake, isUpward: true, waking.Volume, FadeSeconds);
        Day.StartVoices(Day.StorySounds);
    }

    protected override void OnCreated() => Day.StorySounds = Piece(Asleep, null);

    protected override void OnStarted() => FernhallowTutorialController.Instance.Finished.Subscribe(this, static () =>
    {
        Day.StorySounds = null;
        Day.PlayHourMusic();
    });

    /// <param name="hour">Hour of the day whose birdsong is played with the music. Null plays none.</param>
    private static DayNightElement Piece(string name, DayNightElement? hour) => new()
    {
        title = name, musicData = new AudioData { folderName = Folder, audio = name }, ambientAudiosData = hour?.ambientAudiosData ?? [],
        callsData = hour?.callsData ?? [], secondsBetweenCalls = hour?.secondsBetweenCalls ?? 0,
    };
}
