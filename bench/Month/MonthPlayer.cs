namespace Fernhallow.Bench;

/// <summary>
/// Simulated player of the real game, who plays for days or weeks from the first start on. The clock jumps from one visit to the next.
/// </summary>
internal sealed class MonthPlayer : IDisposable
{
    private const float SecondsToRead = 1.6f;
    private const int MaxUselessTaps = 10;

    /// <summary>Length of a frame during the player's absence, in seconds.</summary>
    private const float FrameSecondsAlone = 4;

    /// <summary>Number of taps during one story after which the player counts as stuck.</summary>
    private const int MaxStoryTaps = 200;

    internal static readonly DateTime FirstDay = new(2026, 5, 1);

    private readonly HeadlessGame _game = new(width: 1280, height: 720, seed: Options.Number(MonthBenchmark.Seed, 1));
    private readonly PlayerProfile _profile;
    private readonly PlayStatistics _statistics;
    private readonly Gatherer _gatherer;
    private readonly VillageBuilder _builder;
    private DateTime _end;
    private NightResult? _night;

    /// <summary>Number of taps without effect at the place where a tutorial's hand points. A window may cover this place.</summary>
    private int _uselessTaps;
    private int _storyTaps;

    /// <summary>Whether the player has stopped tapping and only watches the village.</summary>
    private bool _onlyWatches;

    /// <param name="story">Output with a line about each notable event, such as a new building. Null for no output.</param>
    internal MonthPlayer(PlayerProfile profile, TextWriter? story)
    {
        _profile = profile;
        _statistics = new PlayStatistics(story);
        _gatherer = new Gatherer(profile, _statistics, Wait);
        _builder = new VillageBuilder(profile, _statistics, Wait);
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
    }

    private static DateTime Now => Time.Device.GetLocalNow().DateTime;

    public void Dispose() => _game.Dispose();

    /// <summary>Called after each frame. While it is set, the game runs at 60 frames a second.</summary>
    internal Action? FrameEnded { get; set; }

    /// <summary>Called with the game before each step of the player. The number is the time played so far, in minutes.</summary>
    internal Action<HeadlessGame, double>? BeforeEachStep { get; set; }

    internal HeardLines HeardLines { get; } = new();

    private float FrameSeconds => FrameEnded == null ? _profile.FrameSeconds : 1 / 60f;

    internal IEnumerable<DayOfPlay> Play(int days, int from = 1)
    {
        for (var day = from; day <= days; day++)
        {
            HeardLines.BeginDay(day);
            var date = FirstDay.AddDays(day - 1 + _profile.DaysLater);
            var isNightMeasured = _profile.MeasuredNight > 0 && day == _profile.MeasuredNight + 1;
            foreach (var hour in _profile.Plays(day) ? _profile.Hours : []) Visit(date.AddHours(hour), isNightMeasured);
            yield return _statistics.End(day) with { Night = _night };
            if (_builder.IsDone) yield break;
        }
    }

    private void Visit(DateTime at, bool isNightMeasured)
    {
        if (Scenes.Active != null && _builder.IsDone) return;
        _end = at.AddMinutes(_profile.Minutes);
        if (isNightMeasured) MeasureNight(at);
        else Return(at, _profile.MeasuredNight > 0 ? AbsenceKind.Closed : _profile.Absence);
        _gatherer.BeginVisit();
        while (Now < _end && !_builder.IsDone)
        {
            Wait(FernhallowTutorialController.Instance.MainTutorialHasFinished ? 1 : 0.5f);
            _statistics.CheckWardrobe();
            BeforeEachStep?.Invoke(_game, _statistics.Minute);
            _onlyWatches |= _statistics.Minute >= _profile.ActiveMinutes && IsFree; // the player first finishes an open dialogue
            if (!_onlyWatches) Act();
        }
        _statistics.EndVisit();
    }

    /// <summary>
    /// Returns after a night, and records what the night has brought. Before, the player looks on for some minutes without touching
    /// anything. An open window notices the absence only after this time.
    /// </summary>
    private void MeasureNight(DateTime at)
    {
        // At a start, the great tree ends all rests. Each of them gives either coins or a gem, so the coins would depend on luck.
        Scenes.The<VadoTreeBuilding>()!.CanMakeSessionReset = false;
        _game.HasPlayer = false;
        _game.Run(PlayerPresence.TimeoutMinutes * 60 + 1, _profile.FrameSeconds);
        var coins = CurrencyManager.Data.Coins;
        Return(at, _profile.Absence);
        _night = new NightResult(CurrencyManager.Data.Coins - coins, SafeBoxManager.Instance!.CoinsToGive,
            RestRequestAdManager.Instance!.RestRequestAdSaveData.availableAds);
    }

    /// <summary>Starts the game, or returns to the running one, and waits until the village is loaded.</summary>
    private void Return(DateTime at, AbsenceKind absence)
    {
        if (Scenes.Active != null && absence == AbsenceKind.Minimised) _game.Minimize(at - Now);
        else if (Scenes.Active != null && absence is AbsenceKind.Suspended or AbsenceKind.Untouched)
        {
            _game.HasPlayer = false;
            if (absence == AbsenceKind.Untouched) _game.Run((float)(at - Now).TotalSeconds, FrameSecondsAlone);
            _game.Clock.JumpTo(at);
            Touches.Hover(new Vector2(at.Day, 360));
        }
        else
        {
            if (Scenes.Active != null) Loop.Quit();
            _game.Clock.JumpTo(at);
            _game.Restart(killed: true);
        }
        _game.HasPlayer = true;
        Wait(0.1f);
        EnterVillage();
    }

    private void EnterVillage()
    {
        while (Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading) Wait(0.1f);
        _statistics.Begin();
    }

    private void Wait(float seconds)
    {
        for (var left = seconds; left > 0.001f; left -= FrameSeconds)
        {
            var restarts = Loop.IsRestartDue; // the player had to finish something after the return
            _game.Step(FrameSeconds);
            if (restarts) EnterVillage();
            _statistics.AddPlayTime(FrameSeconds);
            RecordNews();
            FrameEnded?.Invoke();
        }
    }

    /// <summary>Records each line of dialogue and each moment that the player sees for the first time.</summary>
    private void RecordNews()
    {
        HeardLines.RecordFrame();
        foreach (var dialog in SayDialog.Shown)
        {
            if (dialog.StoryText.Text is { Length: > 0 } line) _statistics.AddLine(line);
        }
        foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys) _statistics.AddEncounter("the moment " + moment.dataName);
    }

    private static bool IsFree => Fernhallow.GameStates.Current == GameState.Free;

    private void Act()
    {
        // The player fulfils wishes before following a tutorial's hand. The camera follows the hand, and then the counters may cover the
        // neighbour.
        if (IsFree) _gatherer.FulfilWishes();
        if (MenuController.Instance.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID))
        {
            _statistics.AddEvent("a neighbour arrives");
            _game.Tap(new Vector2(640, 360));
        }
        else if ((_profile.TapsScenesDaily || _profile.RepeatsMoments) && HeardLines.ChooseAnswer() is { } answer)
        {
            _game.Tap(answer.Transform.ToScreen(answer.Transform.Bounds.Center));
            Wait(SecondsToRead);
        }
        else if (_uselessTaps < MaxUselessTaps && FirstPlayer.Act(_game))
        {
            _statistics.AddEvent("reads and follows");
            _uselessTaps = Fernhallow.GameStates.Is(GameState.Story) ? 0 : _uselessTaps + 1;
            if (++_storyTaps > MaxStoryTaps) throw new InvalidOperationException($"The player is stuck at {Now:f}.");
            Wait(SecondsToRead);
            return;
        }
        else if (Scenes.Find<PlacingBuildingUI>() is { IsCanvasActive: true } placing) placing.ButtonConfirmPlace();
        else if (!FernhallowTutorialController.Instance.MainTutorialHasFinished) return;
        else if (Zelt.PopUp?.IsAnyPopupOpen() == true) _game.Press(Key.Escape);
        else if (MenuController.Instance.IsShowingAnyWindow()) Close();
        else if (IsFree)
        {
            _storyTaps = 0;
            _gatherer.Gather();
            if (IsFree) _builder.Spend();
        }
        _uselessTaps = 0;
    }

    private void Close()
    {
        var gifts = SnuvelDailyRewardManager.Instance;
        if (MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID) && !gifts.HasClaimedDailyReward)
        {
            if (_profile.WatchesAds) gifts.ClaimDoubleReward("");
            else gifts.ClaimDailyReward("");
            _statistics.AddEvent("the daily gift");
            if (_profile.WatchesAds) AdViewer.WatchToEnd(Wait);
            else Wait(1);
        }
        else _game.Press(Key.Escape);
    }
}
