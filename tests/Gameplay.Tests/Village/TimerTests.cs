/*
 * Tests timers, the text and colour of countdowns, and saved dates in a headless game that is
 * moved on by exact amounts of time. The timer callbacks count in _ticks. Tick is also the key by
 * which SetPaused, ClearTimer and IsTimerActive find a timer, so a test needs no handle to it. The
 * constructor spawns the TimersManager before a test sets its first timer.
 */
namespace Fernhallow.Tests;

public sealed class TimerTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    /// <summary>
    /// Starts at zero in each test, as xUnit creates a new instance of the class for every test
    /// case.
    /// </summary>
    private int _ticks;

    public TimerTests()
    {
        GameSetup.RegisterContent();
        _game.Spawn(new SceneObject("timers") { Components = { new TimersManager() } });
    }

    public void Dispose() => _game.Dispose();

    private void Tick() => _ticks++;

    [Fact]
    public void A_timer_fires_after_each_interval_until_a_second_timer_replaces_the_first()
    {
        TimersManager.SetLoopableTimer(this, 0.5f, Tick);
        // The same callback replaces the first timer. By 1.54 seconds it has fired at 0.5, 1.0 and
        // 1.5, so three times; two timers would give six.
        TimersManager.SetLoopableTimer(this, 0.5f, Tick);
        _game.Run(0.49f);
        Assert.Equal(0, _ticks);
        _game.Run(1.05f);
        Assert.Equal(3, _ticks);
        TimersManager.SetPaused(Tick, true);
        _game.Run(1);
        Assert.Equal(3, _ticks);
        TimersManager.ClearTimer(Tick);
        Assert.False(TimersManager.IsTimerActive(Tick));
    }

    [Fact]
    public void Timers_call_the_event_in_their_data()
    {
        // The callback argument is null, so only m_Event can raise the count. m_InfiniteLoops
        // overrides the single loop of the first timer.
        TimersManager.AddTimers(this, [
            new Timer(0.1f, 1, null) { m_Event = Tick, m_InfiniteLoops = true }, new Timer(0.1f, 2, null) { m_Event = Tick }]);
        _game.Run(1.05f);
        Assert.InRange(_ticks, 11, 12); // the first timer fires ten times and the second one twice; the last call may be a frame late
    }

    [Fact]
    public void After_a_long_frame_the_missed_callbacks_of_a_timer_follow_one_per_frame()
    {
        TimersManager.SetTimer(this, 0.1f, 3, Tick);
        // This frame spans the ends of three intervals (0.1, 0.2 and 0.3), but only one callback
        // runs in it. The two tiny frames deliver the others.
        _game.Step(0.33f);
        Assert.Equal(1, _ticks);
        _game.Step(0.001f);
        _game.Step(0.001f);
        Assert.Equal(3, _ticks);
        _game.Run(1);
        Assert.Equal(3, _ticks);
        Assert.False(TimersManager.IsTimerActive(Tick));
    }

    [Fact]
    public void A_timer_ends_when_its_owner_is_destroyed()
    {
        var owner = _game.Spawn(new SceneObject("owner"));
        TimersManager.SetLoopableTimer(owner, 0.1f, Tick);
        // A second manager must not advance the timers twice: after 0.15 seconds there is still
        // one tick.
        _game.Spawn(new SceneObject("more timers") { Components = { new TimersManager() } });
        _game.Run(0.15f);
        Assert.Equal(1, _ticks);
        owner.Destroy();
        _game.Run(0.5f);
        Assert.Equal(1, _ticks);
        Assert.False(TimersManager.IsTimerActive(Tick));
    }

    /// <summary>
    /// Smaller units are cut off, not rounded: 3665 seconds are 1h 1m 5s and lose the 5s. From one
    /// day on, the numbers aren't padded and a space stays at the end.
    /// </summary>
    [Theory]
    [InlineData(-5, "")]
    [InlineData(0, "")]
    [InlineData(5, "Ready in 05s")]
    [InlineData(65, "Ready in 01m 05s")]
    [InlineData(3665, "Ready in 01h 01m")]
    [InlineData(90000, "Ready in 1d 1h ")]
    public void A_countdown_shows_its_two_largest_units(int seconds, string expected)
    {
        PresentationSetup.Register();
        Preferences.DeleteAll();
        Assert.Equal(expected, TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(seconds)));
    }

    [Fact]
    public void Dates_of_special_timers_survive_a_restart()
    {
        var date = new DateTime(2026, 5, 2, 8, 0, 0);
        SpecialsTimersManager.Instance.SetNextTimer("farm", date);
        _game.Restart();
        Assert.True(SpecialsTimersManager.Instance.ExistsTimer("farm"));
        Assert.Equal(date, SpecialsTimersManager.Instance.GetNextTimer("farm"));
        Assert.False(SpecialsTimersManager.Instance.ExistsTimer("mine"));
    }

    [Fact]
    public void A_countdown_starts_white_and_turns_green_shortly_before_its_end()
    {
        GameSetup.Register();
        var (strip, text, feedbacks) = BuildingBubbles.Countdown("Mine", maxLowering: 0);
        var timer = new TimerBuilding { EndDateSaveKey = "Buildings:VadoTreeEndDate", timerText = text, timerFeedbacks = feedbacks };
        _game.Spawn(new SceneObject("mine") { Components = { timer } });
        _game.Spawn(Ui.Canvas("over it", 0, strip));
        // The second round shows that a restarted countdown loses the green of the first. At 11.05
        // of 12 seconds the plate is green, and the last three seconds run past the end.
        for (var run = 0; run < 2; run++)
        {
            strip.Active = false;
            timer.SetTimer(12, areMinutes: false);
            strip.Active = true; // shown only after the countdown has started, as in the buildings of the village
            _game.Run(0.05f);
            Assert.Equal(Color.White, strip.Child("Plate")!.Get<Image>()!.Tint);
            _game.Run(11);
            Assert.Equal(Color.Hex("#CDEFA6"), strip.Child("Plate")!.Get<Image>()!.Tint);
            _game.Run(3);
        }
    }
}
