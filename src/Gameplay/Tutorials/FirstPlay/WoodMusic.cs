namespace Fernhallow;

/// <summary>
/// The music of the first play. In the sleeping wood the tune has lost its last note; when the great tree wakes, the piece goes on from
/// the same moment and has found it, and birds begin to sing.
/// </summary>
internal sealed class WoodMusic : Component
{
    private const string Folder = "Wood";
    private const string Asleep = "Music_WoodAsleep";
    private const string Awake = "Music_WoodAwake";

    /// <summary>It comes out of the tree's fanfare.</summary>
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

    /// <param name="hour">Whose birds sing with it.</param>
    private static DayNightElement Piece(string name, DayNightElement? hour) => new()
    {
        title = name, musicData = new AudioData { folderName = Folder, audio = name }, ambientAudiosData = hour?.ambientAudiosData ?? [],
        callsData = hour?.callsData ?? [], secondsBetweenCalls = hour?.secondsBetweenCalls ?? 0,
    };
}
