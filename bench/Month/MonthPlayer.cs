namespace Fernhallow.Bench;

/// <summary>Plays the real game through days and weeks, from the first start on. The clock jumps from visit to visit.</summary>
internal sealed class MonthPlayer : IDisposable
{
    private const float SecondsToRead = 1.6f;
    private const int Patience = 10;

    /// <summary>Taps, after which somebody plays who can't go on.</summary>
    private const int LongestStory = 200;

    internal static readonly DateTime FirstDay = new(2026, 5, 1);

    private readonly HeadlessGame _game = new(width: 1280, height: 720, seed: Options.Number(MonthFigure.Seed, 1));
    private readonly Habit _habit;
    private readonly Diary _diary;
    private readonly Gatherer _gatherer;
    private readonly Builder _builder;
    private DateTime _end;

    /// <summary>Taps where a hand points. It may point at something that lies under a window.</summary>
    private int _inVain;
    private int _following;

    /// <summary>Its hands rest from now on.</summary>
    private bool _watches;

    /// <param name="story">Gets a line for everything that isn't just coins.</param>
    internal MonthPlayer(Habit habit, TextWriter? story)
    {
        _habit = habit;
        _diary = new Diary(story);
        _gatherer = new Gatherer(habit, _diary, Wait);
        _builder = new Builder(habit, _diary, Wait);
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
    }

    private static DateTime Now => Time.Device.GetLocalNow().DateTime;

    public void Dispose() => _game.Dispose();

    /// <summary>Hears each frame of the days that follow, which are short ones from now on.</summary>
    internal Action? Listener { get; set; }

    /// <summary>Is shown the game before each look at what there is to do, with the minute of the visit.</summary>
    internal Action<HeadlessGame, double>? Looker { get; set; }

    private float Frame => Listener == null ? _habit.Frame : 1 / 60f;

    internal IEnumerable<DayOfPlay> Play(int days, int from = 1)
    {
        for (var day = from; day <= days; day++)
        {
            foreach (var hour in _habit.Plays(day) ? _habit.Hours : []) Visit(FirstDay.AddDays(day - 1).AddHours(hour));
            yield return _diary.End(day);
            if (_builder.IsDone) yield break;
        }
    }

    private void Visit(DateTime at)
    {
        if (Scenes.Active != null && _builder.IsDone) return;
        if (Scenes.Active != null) Loop.Quit();
        _game.Clock.JumpTo(at);
        _end = at.AddMinutes(_habit.Minutes);
        _game.StartAnew(killed: true);
        while (Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading) Wait(0.1f);
        _diary.Begin();
        while (Now < _end && !_builder.IsDone)
        {
            Wait(FernhallowTutorialController.Instance.MainTutorialHasFinished ? 1 : 0.5f);
            _diary.LookIntoWardrobe();
            Looker?.Invoke(_game, _diary.Minute);
            _watches |= _diary.Minute >= _habit.HandsOn && IsFree; // nobody leaves in the middle of a talk
            if (!_watches) Act();
        }
    }

    private void Wait(float seconds)
    {
        for (var left = seconds; left > 0.001f; left -= Frame)
        {
            _game.Step(Frame);
            _diary.Pass(Frame);
            Look();
            Listener?.Invoke();
        }
    }

    /// <summary>What is said, and what has come to the village.</summary>
    private void Look()
    {
        foreach (var dialog in SayDialog.Shown)
        {
            if (dialog.StoryText.Text is { Length: > 0 } line) _diary.Meet(line);
        }
        foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys) _diary.Meet("the moment " + moment.dataName);
    }

    private static bool IsFree => Fernhallow.Play.Modes == PlayMode.Free;

    private void Act()
    {
        if (IsFree) _gatherer.PleaseAll(); // before a hand leads there: the counters may lie over it
        if (MenuController.Instance.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID))
        {
            _diary.Note("somebody arrives");
            _game.Tap(new Vector2(640, 360));
        }
        else if (_inVain < Patience && FirstPlayer.Act(_game))
        {
            _diary.Note("reads and follows");
            _inVain = Fernhallow.Play.Is(PlayMode.Story) ? 0 : _inVain + 1;
            if (++_following > LongestStory) throw new InvalidOperationException($"Nothing goes on at {Now:f}.");
            Wait(SecondsToRead);
            return;
        }
        else if (Scenes.Find<PlacingBuildingUI>() is { IsCanvasActive: true } placing) placing.ButtonConfirmPlace();
        else if (!FernhallowTutorialController.Instance.MainTutorialHasFinished) return;
        else if (Zelt.PopUp?.IsAnyPopupOpen() == true) _game.Press(Key.Escape);
        else if (MenuController.Instance.IsShowingAnyWindow()) Close();
        else if (IsFree)
        {
            _following = 0;
            _gatherer.Gather();
            if (IsFree) _builder.Spend();
        }
        _inVain = 0;
    }

    private void Close()
    {
        var gifts = SnuvelDailyRewardManager.Instance;
        if (MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID) && !gifts.HasClaimedDailyReward)
        {
            if (_habit.WatchesFilms) gifts.ClaimDoubleReward("");
            else gifts.ClaimDailyReward("");
            _diary.Note("gift of the day");
            Wait(_habit.WatchesFilms ? 8 : 1);
        }
        else _game.Press(Key.Escape);
    }
}
