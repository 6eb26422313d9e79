/*
 * Checks how the engine decides that the player is away, what ends an absence and what a new
 * session does afterwards. Time comes from the clock of the headless game, so hours pass at once,
 * and input is simulated through Touches, Keys and Loop. The Returned event reports the length of
 * each absence, which the constructor collects in minutes for the tests to compare.
 */
namespace Fernhallow.Engine.Tests;

public sealed class PlayerPresenceTests : IDisposable
{
    private readonly HeadlessGame _game = new() { HasPlayer = false };
    private readonly List<double> _absences = [];

    public PlayerPresenceTests()
    {
        PlayerPresence.Returned += a => _absences.Add(a.TotalMinutes);
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Any_input_and_a_returning_window_end_an_absence()
    {
        // Each entry has to end an absence by itself, because the loop below lets the player go
        // away again before the next one.
        Action[] signs =
        [
            () => _game.Tap(new Vector2(10, 10)), static () => Touches.Hover(new Vector2(20, 20)), static () => Keys.Down(Key.A),
            static () => Touches.Wheel(Vector2.Zero, Vector2.One), static () => Touches.Pinch(1.1f),
            static () =>
            {
                Loop.SetFocus(false);
                Loop.SetFocus(true);
            },
            () => _game.Minimize(TimeSpan.Zero),
        ];
        foreach (var sign in signs)
        {
            // One minute less than the timeout is not yet an absence. The ten minutes that follow
            // exceed it.
            _game.Clock.Advance(TimeSpan.FromMinutes(PlayerPresence.TimeoutMinutes - 1));
            Assert.False(PlayerPresence.IsAway);
            _game.Clock.Advance(TimeSpan.FromMinutes(10));
            Assert.True(PlayerPresence.IsAway);
            sign();
            Assert.False(PlayerPresence.IsAway);
        }
        Assert.Equal(signs.Length, _absences.Count);
        // An absence is measured from the last sign of the player and not from the timeout:
        // TimeoutMinutes - 1 + 10 = TimeoutMinutes + 9.
        Assert.All(_absences, static a => Assert.Equal(PlayerPresence.TimeoutMinutes + 9, a, 0.1));
    }

    [Fact]
    public void Only_time_in_which_the_player_is_there_counts()
    {
        _game.Run(60, frame: 0.5f);
        _game.Minimize(TimeSpan.FromHours(1));
        _game.Run(1000, frame: 0.5f);
        // The first 60 seconds count, the minimized hour doesn't, and after the return the time
        // counts until the timeout. This needs a timeout below the 1000 seconds of the last run,
        // otherwise the run would end before the limit is reached.
        Assert.Equal(60 + PlayerPresence.TimeoutMinutes * 60, PlayerPresence.PresentSeconds, 1.0);
        _game.Clock.Advance(TimeSpan.FromDays(-1)); // a clock that was set back
        _game.Step();
        Assert.False(PlayerPresence.IsAway);
    }

    [Fact]
    public void A_new_session_saves_everything_and_starts_like_a_new_process()
    {
        // A new session loads the scene with index 0, so one has to be registered.
        Scenes.Register("Zero", static () => new SceneObject("zero"));
        var saves = 0;
        // The stored number equals the counter after each call, which shows below that the last
        // save has reached the preferences.
        void Save() => Preferences.Set("saved", ++saves);
        Loop.SaveNow += Save;
        PlayerPresence.Returned += static _ => Loop.StartNewSession();
        Touches.Hover(new Vector2(20, 20));
        _game.Clock.Advance(TimeSpan.FromHours(9));
        var old = _game.Spawn(new SceneObject("old"));
        var taps = 0;
        Touches.RawTouch += (_, _) => taps++;
        // This tap ends the absence of nine hours, so Returned starts the new session while the
        // tap is being handled. The old object is destroyed, and the handler registered above must
        // not get the tap.
        _game.Tap(new Vector2(10, 10));
        Loop.SaveNow -= Save;

        Assert.Equal((true, 0), (old.Destroyed, taps));
        Assert.Equal((false, false, false), (Loop.IsRestart, Loop.IsPaused, Loop.IsRestartDue));
        Assert.Equal(Scenes.NameOf(0), Scenes.Active!.Name);
        Assert.True(saves > 0);
        Assert.Equal(saves, Preferences.GetInt("saved"));
        _game.Clock.Advance(TimeSpan.FromHours(1));
        // The mouse was at the same position before the new session, yet the player must count as
        // present after this, although an hour has passed without input.
        Touches.Hover(new Vector2(20, 20)); // the first position of the mouse in this session
        Assert.False(PlayerPresence.IsAway);
    }

    [Theory(Skip = "Other systems don't take the time zone from a variable.", SkipUnless = nameof(TestPlatform.IsLinux),
        SkipType = typeof(TestPlatform))]
    [InlineData(false)]
    [InlineData(true)]
    public void A_changed_time_zone_is_noticed_when_the_player_returns(bool isNewSession)
    {
        Scenes.Register("Zero", static () => new SceneObject("zero"));
        var (zone, before) = (Environment.GetEnvironmentVariable("TZ"), TimeZoneInfo.Local.BaseUtcOffset);
        try
        {
            // The new zone must differ from the current one: a system at UTC+9 gets UTC, others
            // get Tokyo.
            Environment.SetEnvironmentVariable("TZ", before == TimeSpan.FromHours(9) ? "UTC" : "Asia/Tokyo");
            // .NET caches the local zone, so the variable alone changes nothing yet. This makes
            // sure that the later difference comes from the return of the player.
            Assert.Equal(before, TimeZoneInfo.Local.BaseUtcOffset);
            if (isNewSession) Loop.StartNewSession();
            else
            {
                Loop.SetFocus(false);
                Loop.SetFocus(true);
            }
            _game.Step();
            Assert.NotEqual(before, TimeZoneInfo.Local.BaseUtcOffset);
        }
        finally
        {
            // A null value removes the variable again if it was not set before. The cache is
            // cleared after that, so that the next use reads the restored zone.
            Environment.SetEnvironmentVariable("TZ", zone);
            TimeZoneInfo.ClearCachedData();
        }
    }
}
