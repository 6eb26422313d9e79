namespace Fernhallow;

/// <summary>Gives the village the light, the music and the voices of the player's own time of day.</summary>
public sealed class DayNightController : Component
{
    private const float CheckInterval = 10;
    private const float Pause = 0.7f;

    /// <summary>In which a piece fades before the hour takes it away.</summary>
    private const float SecondsToFade = 3;

    /// <summary>After a call, until somebody answers.</summary>
    private const float SecondsToAnswer = 3.5f;

    /// <summary>Share of the calls that stay alone.</summary>
    private const float UnansweredShare = 0.35f;

    /// <summary>Leaves that fall under a hand would take what it is doing.</summary>
    private const float IdleSeconds = 1.5f;

    /// <summary>Between two hours: whichever comes, or comes back, begins its music anew.</summary>
    private static readonly DayNightElement _silence = new();

    private static readonly MusicHistory _history = new();
    private static readonly ResetAtRestart _reset = new(_history.Clear);

    private readonly RoomMusic _roomMusic;
    private Routine? _sounds;
    private Routine? _calls;
    private Routine? _change;

    /// <summary>Whose music and voices are heard, or wait outside a room.</summary>
    private DayNightElement? _current;

    public DayNightController() => _roomMusic = new RoomMusic { History = _history, Back = OnRoomMusicEnded };

    /// <summary>Raised with the new period.</summary>
    public static event Action<HourDayType>? OnHourDayChanged;

    public static DayNightController? Instance => Scenes.The<DayNightController>();

    public Light globalLight { get; set; } = Lights.World;
    public Light buildingsLight { get; set; } = Lights.Lamps;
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

    private DayNightElement? WantedSounds => StorySounds ?? CurrentDayNightData;

    /// <summary>Fades out what is heard, and begins the row's music and voices. Of two such changes the later one is heard.</summary>
    public void SetMusicToDayHour(DayNightElement? row)
    {
        if (row == null) return;
        _current = row;
        _sounds?.Stop();
        _sounds = Run(ChangeSounds(row));
    }

    /// <summary>Begins the voices of a row, after everything was faded out.</summary>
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

    /// <summary>For a room with music of its own. The village's waits for whoever comes back.</summary>
    public static void PlayRoomMusic(string folder, string piece)
    {
        if (Instance.Alive() && AudioDatabase.GetAudioByFolderNameAndAudioName(folder, piece) is { } sound)
            Instance._roomMusic.Enter(sound, atOnce: Instance._current == null);
    }

    /// <summary>Back from such a room.</summary>
    public static void LeaveRoom()
    {
        if (Instance.Alive()) Instance._roomMusic.Leave();
    }

    /// <summary>What belongs to the hour, or to a story. In a room it waits outside.</summary>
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
            // everybody has just said good morning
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

    /// <summary>Behind leaves, if the screen can be covered now; nobody should wait for hours because it couldn't.</summary>
    private void HandleOnHourDayChanged(HourDayType type)
    {
        Log.Info("HandleOnHourDayChanged. HourDayType: " + type);
        _change?.Stop();
        _change = Run(ChangeWhenIdle());
    }

    /// <summary>Nobody is interrupted by an evening.</summary>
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

    /// <summary>It goes on where it was, unless the hour has changed.</summary>
    private void OnRoomMusicEnded()
    {
        if (_current == WantedSounds) Zelt.AudioManager?.ResumeMusic();
        else SetMusicToDayHour(WantedSounds);
    }

    private IEnumerator<Wait> ChangeSounds(DayNightElement row)
    {
        Zelt.AudioManager?.StopMusic(); // the voices, too: they fade with it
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
            var (piece, rest) = _history.Next(pieces);
            yield return Wait.RealSeconds(rest);
            while (_roomMusic.IsAudible) yield return Wait.Frame;
            _history.RecordStart(piece);
            Play(piece);
            if (Zelt.AudioManager?.GetAudioSourceOfAudioPlayingByName(piece.audio) is not { } source)
            {
                yield return Wait.RealSeconds(Pause); // a damaged piece costs itself alone
                continue;
            }
            source.Loop = false;
            while (source.IsPlaying) yield return Wait.Frame;
            Zelt.AudioManager.StopCurrentAudioPlaying(piece.audio);
            yield return Wait.RealSeconds(row.secondsBetweenMusic); // the forest has the word
        }
    }

    /// <summary>No bird looks at a clock. Mostly somebody answers, and now and then nobody does.</summary>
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
