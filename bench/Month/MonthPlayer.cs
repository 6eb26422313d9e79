namespace Fernhallow.Bench;

/// <summary>Plays the real game through days and weeks, from the first start on. The clock jumps from visit to visit.</summary>
internal sealed class MonthPlayer : IDisposable
{
    private const float SecondsToRead = 1.6f;
    private const int MaxUselessTaps = 10;

    /// <summary>Taps, after which somebody plays who can't go on.</summary>
    private const int MaxStoryTaps = 200;

    internal static readonly DateTime FirstDay = new(2026, 5, 1);

    private readonly HeadlessGame _game = new(width: 1280, height: 720, seed: Options.Number(MonthBenchmark.Seed, 1));
    private readonly PlayerProfile _profile;
    private readonly PlayStatistics _statistics;
    private readonly Gatherer _gatherer;
    private readonly VillageBuilder _builder;
    private DateTime _end;

    /// <summary>Taps where a hand points. It may point at something that lies under a window.</summary>
    private int _uselessTaps;
    private int _storyTaps;

    /// <summary>Its hands rest from now on.</summary>
    private bool _onlyWatches;

    /// <param name="story">Gets a line for everything that isn't just coins.</param>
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

    /// <summary>Hears each frame of the days that follow, which are short ones from now on.</summary>
    internal Action? FrameEnded { get; set; }

    /// <summary>Is shown the game before each look at what there is to do, with the minute of the visit.</summary>
    internal Action<HeadlessGame, double>? BeforeEachStep { get; set; }

    private float FrameSeconds => FrameEnded == null ? _profile.FrameSeconds : 1 / 60f;

    internal IEnumerable<DayOfPlay> Play(int days, int from = 1)
    {
        for (var day = from; day <= days; day++)
        {
            foreach (var hour in _profile.Plays(day) ? _profile.Hours : []) Visit(FirstDay.AddDays(day - 1).AddHours(hour));
            yield return _statistics.End(day);
            if (_builder.IsDone) yield break;
        }
    }

    private void Visit(DateTime at)
    {
        if (Scenes.Active != null && _builder.IsDone) return;
        if (Scenes.Active != null) Loop.Quit();
        _game.Clock.JumpTo(at);
        _end = at.AddMinutes(_profile.Minutes);
        _game.Restart(killed: true);
        while (Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading) Wait(0.1f);
        _statistics.Begin();
        while (Now < _end && !_builder.IsDone)
        {
            Wait(FernhallowTutorialController.Instance.MainTutorialHasFinished ? 1 : 0.5f);
            _statistics.CheckWardrobe();
            BeforeEachStep?.Invoke(_game, _statistics.Minute);
            _onlyWatches |= _statistics.Minute >= _profile.ActiveMinutes && IsFree; // nobody leaves in the middle of a talk
            if (!_onlyWatches) Act();
        }
    }

    private void Wait(float seconds)
    {
        for (var left = seconds; left > 0.001f; left -= FrameSeconds)
        {
            _game.Step(FrameSeconds);
            _statistics.AddPlayTime(FrameSeconds);
            RecordNews();
            FrameEnded?.Invoke();
        }
    }

    /// <summary>What is said, and what has come to the village.</summary>
    private void RecordNews()
    {
        foreach (var dialog in SayDialog.Shown)
        {
            if (dialog.StoryText.Text is { Length: > 0 } line) _statistics.AddEncounter(line);
        }
        foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys) _statistics.AddEncounter("the moment " + moment.dataName);
    }

    private static bool IsFree => Fernhallow.GameStates.Current == GameState.Free;

    private void Act()
    {
        if (IsFree) _gatherer.FulfilWishes(); // before a hand leads there: the counters may lie over it
        if (MenuController.Instance.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID))
        {
            _statistics.AddEvent("somebody arrives");
            _game.Tap(new Vector2(640, 360));
        }
        else if (_uselessTaps < MaxUselessTaps && FirstPlayer.Act(_game))
        {
            _statistics.AddEvent("reads and follows");
            _uselessTaps = Fernhallow.GameStates.Is(GameState.Story) ? 0 : _uselessTaps + 1;
            if (++_storyTaps > MaxStoryTaps) throw new InvalidOperationException($"Nothing goes on at {Now:f}.");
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
            _statistics.AddEvent("gift of the day");
            Wait(_profile.WatchesAds ? 8 : 1);
        }
        else _game.Press(Key.Escape);
    }
}
