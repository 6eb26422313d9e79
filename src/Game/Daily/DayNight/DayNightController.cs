namespace Fernhallow.Daily;

/// <summary>Gives the village the light, the music and the voices of the player's own time of day.</summary>
public sealed class DayNightController : Component
{
    private const float CheckInterval = 10;
    private const float Pause = 0.7f;
    private const float FadeSeconds = 1.1f;

    private Routine? _sounds;
    private Routine? _change;
    private DayNightElement? _room;

    /// <summary>Raised with the new period.</summary>
    public static event Action<HourDayType>? OnHourDayChanged;

    public static DayNightController? Instance => Scenes.The<DayNightController>();

    public Light globalLight { get; set; } = Lights.World;
    public Light buildingsLight { get; set; } = Lights.Buildings;
    public DayNightData dayNightData { get; set; } = new();

    public HourDayType CurrentHourDayType { get; private set; }

    /// <summary>What a story sounds like; while there is one, it is heard at any hour.</summary>
    public DayNightElement? StorySounds { get; set; }

    public DayNightElement? CurrentDayNightData
    {
        get;
        private set
        {
            field = value;
            CurrentHourDayType = value?.hourDayType ?? HourDayType.None;
        }
    }

    /// <summary>The voices that the last change began; others' sounds are left alone.</summary>
    public List<string> playingAmbientAudios { get; } = [];

    /// <summary>Fades out what is heard, and begins the row's music and voices. Of two such changes the later one is heard.</summary>
    public void SetMusicToDayHour(DayNightElement? row)
    {
        if (row == null) return;
        _sounds?.Stop();
        _sounds = Run(ChangeSounds(row));
    }

    /// <summary>For a room with music of its own. The voices of the hour stay outside.</summary>
    public static void PlayInstead(string folder, string piece)
    {
        if (!Instance.Alive()) return;
        Instance._room = new DayNightElement { musicData = new AudioData { folderName = folder, audio = piece } };
        Instance.SetMusicToDayHour(Instance._room);
    }

    /// <summary>Back from such a room.</summary>
    public static void PlayHourAgain()
    {
        if (!Instance.Alive() || Instance._room == null) return;
        Instance._room = null;
        Instance.PlayUsual();
    }

    /// <summary>What belongs to the hour, or to a story. In a room it waits outside.</summary>
    public void PlayUsual()
    {
        if (_room == null) SetMusicToDayHour(StorySounds ?? CurrentDayNightData);
    }

    protected override void OnStarted()
    {
        CheckCurrentHour();
        ShowCurrent();
        Listen(() => OnHourDayChanged += HandleOnHourDayChanged, () => OnHourDayChanged -= HandleOnHourDayChanged);
        FernhallowTutorialController.Instance.Finished.WhenDone(
            this, () => TimersManager.SetLoopableTimer(this, CheckInterval, CheckCurrentHour));
    }

    protected override void OnDestroyed() => TimersManager.ClearTimer(CheckCurrentHour);

    private void CheckCurrentHour()
    {
        var hour = Time.Device.GetLocalNow().Hour;
        foreach (var row in dayNightData.dayNightElements)
        {
            if (!row.Holds(hour)) continue;
            if (row == CurrentDayNightData) return;
            CurrentDayNightData = row;
            OnHourDayChanged.Raise(row.hourDayType);
            return;
        }
    }

    /// <summary>Behind leaves, if the screen can be covered now; nobody should wait for hours because it couldn't.</summary>
    private void HandleOnHourDayChanged(HourDayType type)
    {
        Log.Info("HandleOnHourDayChanged. HourDayType: " + type);
        _change?.Stop();
        _change = Run(ChangeWhenCalm());
    }

    /// <summary>Nobody is interrupted by an evening.</summary>
    private IEnumerator<Wait> ChangeWhenCalm()
    {
        yield return Wait.Until(static () =>
            ScreenEffectsManager.Instance.HasLeaves || Framework.Play.IsCalmFor(null, PlayMode.Lesson));
        var isCovered = ScreenEffectsManager.Instance.OverlayTransitionIn(() =>
        {
            ShowCurrent();
            ScreenEffectsManager.Instance.OverlayTransitionOut(Pause);
        });
        if (!isCovered) ShowCurrent();
    }

    private void ShowCurrent()
    {
        if (CurrentDayNightData is not { } row)
        {
            Log.Error("DayNightElement is null");
            return;
        }
        globalLight.Tint = row.lightColor;
        buildingsLight.Tint = row.buildingsLightColor;
        PlayUsual();
    }

    private IEnumerator<Wait> ChangeSounds(DayNightElement row)
    {
        Zelt.AudioManager?.StopMusic(); // the voices, too: they fade with it
        playingAmbientAudios.Clear();
        yield return Wait.RealSeconds(FadeSeconds);
        Log.Info($"For: {row.hourDayType}, play folder: {row.musicData.folderName}, audio: {row.musicData.audio}");
        IReadOnlyList<AudioData> pieces = [row.musicData, .. row.otherMusic];
        // Whoever plays at another hour begins with another piece.
        var turn = (Time.Device.GetLocalNow().Hour - row.starHour + 24) % pieces.Count;
        Play(pieces[turn]);
        foreach (var voice in row.ambientAudiosData)
        {
            Play(voice);
            playingAmbientAudios.Add(voice.audio);
        }
        for (; pieces.Count > 1; turn = (turn + 1) % pieces.Count, Play(pieces[turn]))
        {
            if (Zelt.AudioManager?.GetAudioSourceOfAudioPlayingByName(pieces[turn].audio) is not { } source) yield break;
            source.Loop = false;
            while (source.IsPlaying) yield return Wait.Frame;
            Zelt.AudioManager?.StopCurrentAudioPlaying(pieces[turn].audio);
            yield return Wait.RealSeconds(row.secondsBetweenMusic); // the forest has the word
        }
    }

    private static void Play(AudioData sound) =>
        Zelt.AudioManager?.PlaySoundWithLoopByNameAndFolder(sound.folderName, sound.audio, forceAdditive: true);
}
