namespace Fernhallow;

/// <summary>Sets the light, the music and the ambient sounds of the village according to the local time of the device.</summary>
public sealed class DayNightController : Component
{
    private const float CheckInterval = 10;
    private const float Pause = 0.7f;

    /// <summary>Duration of the music's fade-out, in seconds, before the next period of the day begins.</summary>
    private const float SecondsToFade = 3;

    /// <summary>Average number of seconds between a bird call and its answer.</summary>
    private const float SecondsToAnswer = 3.5f;

    /// <summary>Share of the bird calls that get no answer, from 0 to 1.</summary>
    private const float UnansweredShare = 0.35f;

    /// <summary>Seconds without a touch before falling leaves cover the screen. The leaves would otherwise interrupt the player.</summary>
    private const float IdleSeconds = 1.5f;

    /// <summary>
    /// Empty period of the day, without music or sounds. It is the current period while the old music fades out, so that the next period
    /// always starts its own music.
    /// </summary>
    private static readonly DayNightElement _silence = new();

    private static readonly MusicHistory _history = new();
    private static readonly ResetAtRestart _reset = new(_history.Clear);

    private readonly RoomMusic _roomMusic;
    private Routine? _sounds;
    private Routine? _calls;
    private Routine? _change;

    /// <summary>Period whose music and ambient sounds are playing. They are paused while a room has its own music.</summary>
    private DayNightElement? _current;

    public DayNightController() => _roomMusic = new RoomMusic { History = _history, Back = OnRoomMusicEnded };

    /// <summary>Raised with the new period of the day.</summary>
    public static event Action<HourDayType>? OnHourDayChanged;

    public static DayNightController? Instance => Scenes.The<DayNightController>();

    public Light globalLight { get; set; } = Lights.World;
    public Light buildingsLight { get; set; } = Lights.Lamps;
    public DayNightData dayNightData { get; set; } = new();

    public HourDayType CurrentHourDayType { get; private set; }

    /// <summary>Music and ambient sounds of a story. While they are set, they replace those of the time of day.</summary>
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

    /// <summary>Names of the ambient sounds that were started with the current period of the day.</summary>
    public List<string> playingAmbientAudios { get; } = [];

    private DayNightElement? WantedSounds => StorySounds ?? CurrentDayNightData;

    /// <summary>
    /// Fades out the current sounds, and then starts the music and ambient sounds of a period. If this method is called again meanwhile,
    /// only the later call takes effect.
    /// </summary>
    public void SetMusicToDayHour(DayNightElement? row)
    {
        if (row == null) return;
        _current = row;
        _sounds?.Stop();
        _sounds = Run(ChangeSounds(row));
    }

    /// <summary>Starts the ambient sounds of a period. The previous sounds must have been faded out before.</summary>
    internal void StartVoices(DayNightElement row)
    {
        _current = row;
        playingAmbientAudios.Clear();
        foreach (var voice in row.ambientAudiosData)
        {
            Play(voice);
            playingAmbientAudios.Add(voice.audio);
        }
        _calls?.Stop();
        _calls = row.callsData.Length > 0 ? Run(Call(row)) : null;
    }

    /// <summary>Plays the music of a room, such as the wardrobe. The village's music is paused meanwhile.</summary>
    public static void PlayRoomMusic(string piece)
    {
        if (Instance.Alive() && AudioDatabase.GetAudioByAudioName(piece) is { } sound)
            Instance._roomMusic.Enter(sound, atOnce: Instance._current == null);
    }

    /// <summary>Ends the music of a room, so that the village's music continues.</summary>
    public static void LeaveRoom()
    {
        if (Instance.Alive()) Instance._roomMusic.Leave();
    }

    /// <summary>Plays the music for the time of day or for the current story. Does nothing while a room has its own music.</summary>
    public void PlayHourMusic()
    {
        if (!_roomMusic.IsAudible && _current != WantedSounds) SetMusicToDayHour(WantedSounds);
    }

    protected override void OnCreated() => Owner.Children.Add(new SceneObject("Room") { Components = { _roomMusic } });

    protected override void OnStarted()
    {
        CheckCurrentHour();
        ShowCurrent();
        Listen(() => OnHourDayChanged += HandleOnHourDayChanged, () => OnHourDayChanged -= HandleOnHourDayChanged);
        FernhallowTutorialController.Instance.Finished.Subscribe(this, () =>
        {
            TimersManager.SetLoopableTimer(this, CheckInterval, CheckCurrentHour);
            // The player was just greeted with "good morning", even at night. The hint explains why the village is dark.
            if (CurrentHourDayType is HourDayType.Night or HourDayType.MorningNight) ShowHoursHint();
        });
    }

    protected override void OnDestroyed() => TimersManager.ClearTimer(CheckCurrentHour);

    private void CheckCurrentHour()
    {
        var hour = Time.Device.GetLocalNow().Hour;
        foreach (var row in dayNightData.dayNightElements)
        {
            if (!row.Contains(hour)) continue;
            if (row == CurrentDayNightData) return;
            CurrentDayNightData = row;
            OnHourDayChanged.Raise(row.hourDayType);
            return;
        }
    }

    /// <summary>Changes the light and the sounds as soon as the player can be interrupted.</summary>
    private void HandleOnHourDayChanged(HourDayType type)
    {
        Log.Info("HandleOnHourDayChanged. HourDayType: " + type);
        _change?.Stop();
        _change = Run(ChangeWhenIdle());
    }

    /// <summary>
    /// Changes the light and the sounds behind falling leaves. If the leaves can't cover the screen, the change happens without them.
    /// </summary>
    private IEnumerator<Wait> ChangeWhenIdle()
    {
        yield return Wait.Until(CanCoverScreen);
        if (!ScreenEffectsManager.Instance.HasLeafCurtain && !_roomMusic.IsAudible && _current != WantedSounds)
        {
            _sounds?.Stop();
            _current = _silence;
            Zelt.AudioManager?.PauseMusic(SecondsToFade);
            yield return Wait.RealSeconds(SecondsToFade);
            yield return Wait.Until(CanCoverScreen);
        }
        var isCovered = ScreenEffectsManager.Instance.OverlayTransitionIn(() =>
        {
            ShowCurrent();
            ScreenEffectsManager.Instance.OverlayTransitionOut(Pause);
        });
        if (!isCovered) ShowCurrent();
        ShowHoursHint();
    }

    private static bool CanCoverScreen() => ScreenEffectsManager.Instance.HasLeafCurtain
        || (Fernhallow.GameStates.CanInterruptFor(null, GameState.AnyTutorial) && Fernhallow.GameStates.NoInputFor(IdleSeconds));

    private static void ShowHoursHint() => PassingHint.ShowOnce("KnowsHours", "Hint_Hours");

    private void ShowCurrent()
    {
        if (CurrentDayNightData is not { } row)
        {
            Log.Error("DayNightElement is null");
            return;
        }
        globalLight.Tint = row.lightColor;
        buildingsLight.Tint = row.buildingsLightColor;
        PlayHourMusic();
    }

    /// <summary>Continues the village's music where it was paused. If the time of day has changed, the new music starts instead.</summary>
    private void OnRoomMusicEnded()
    {
        if (_current == WantedSounds) Zelt.AudioManager?.ResumeMusic();
        else SetMusicToDayHour(WantedSounds);
    }

    private IEnumerator<Wait> ChangeSounds(DayNightElement row)
    {
        Zelt.AudioManager?.StopMusic(); // also fades out the ambient sounds
        yield return Wait.RealSeconds(Pause);
        Log.Info($"For: {row.hourDayType}, play folder: {row.musicData.folderName}, audio: {row.musicData.audio}");
        StartVoices(row);
        if (row.otherMusic.Length == 0) Play(row.musicData);
        else yield return Wait.For(PlayInTurns(row, row.Pieces));
    }

    private IEnumerator<Wait> PlayInTurns(DayNightElement row, IReadOnlyList<AudioData> pieces)
    {
        while (true)
        {
            var (piece, pause) = _history.Next(pieces);
            yield return Wait.RealSeconds(pause);
            while (_roomMusic.IsAudible) yield return Wait.Frame;
            _history.RecordStart(piece);
            Play(piece);
            if (Zelt.AudioManager?.GetAudioSourceOfAudioPlayingByName(piece.audio) is not { } source)
            {
                yield return Wait.RealSeconds(Pause); // the file of the piece is damaged, so the next piece follows after a pause
                continue;
            }
            source.Loop = false;
            while (source.IsPlaying) yield return Wait.Frame;
            Zelt.AudioManager.StopCurrentAudioPlaying(piece.audio);
            yield return Wait.RealSeconds(row.secondsBetweenMusic); // meanwhile only the sounds of the forest are heard
        }
    }

    /// <summary>Plays bird calls at random intervals. Most calls are answered by another bird.</summary>
    private static IEnumerator<Wait> Call(DayNightElement row)
    {
        var chance = AudioPropertiesSO.SoundRandom;
        while (true)
        {
            yield return Wait.RealSeconds(row.secondsBetweenCalls * (0.3f + 1.4f * chance.NextSingle()));
            var caller = chance.Next(row.callsData.Length);
            Sing(row.callsData[caller]);
            if (chance.NextSingle() < UnansweredShare) continue;
            yield return Wait.RealSeconds(SecondsToAnswer * (0.7f + 0.6f * chance.NextSingle()));
            Sing(row.callsData[(caller + chance.Next(1, Math.Max(2, row.callsData.Length))) % row.callsData.Length]);
        }

        static void Sing(AudioData voice) => Zelt.AudioManager?.PlaySoundOneShotByNameAndFolder(voice.folderName, voice.audio);
    }

    private static void Play(AudioData sound) =>
        Zelt.AudioManager?.PlaySoundWithLoopByNameAndFolder(sound.folderName, sound.audio, forceAdditive: true);
}
