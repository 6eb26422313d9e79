/*
 * Checks how NTimeManager derives the game's time from the device clock, a stored snapshot and a
 * developer setting, how hours are assigned to periods, and how a clock that was set back leaves a
 * mark. The constructor registers the content before it spawns the time manager. The tests then
 * move the headless clock and read the static properties.
 */
namespace Fernhallow.Tests;

public sealed class ClockTests : IDisposable
{
    private readonly HeadlessGame _game = new(at: "2026-05-01 10:00");
    private readonly NTimeManager _clock;

    public ClockTests()
    {
        GameSetup.RegisterContent();
        _clock = _game.Spawn(new SceneObject("clock") { Components = { new NTimeManager() } }).Get<NTimeManager>()!;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_restored_snapshot_and_a_developer_setting_can_change_the_games_clock()
    {
        Assert.Equal(new DateTime(2026, 5, 1, 10, 0, 0), NTimeManager.CurrentTime);
        // The pair of values maps 10:00 on the device to 12:00 in the snapshot, so half an hour
        // later the game shows 12:30.
        Preferences.Set(NTimeManager.SnapshotKey, "2021-03-01 12:00:00.0000000");
        Preferences.Set(NTimeManager.SnapshotRealKey, "2026-05-01 10:00:00.0000000");
        _game.Clock.JumpTo("2026-05-01 10:30");
        Assert.Equal(new DateTime(2021, 3, 1, 12, 30, 0), NTimeManager.CurrentTime);
        // Counts from the time of the snapshot: 12:00 plus two days, without the half hour that
        // has passed.
        NTimeManager.OverwriteCurrentTime(TimeSpan.FromDays(2));
        Assert.Equal(new DateTime(2021, 3, 3, 12, 0, 0), NTimeManager.CurrentTime);
        Preferences.Set(NTimeManager.SnapshotKey, "never");
        _game.Expect("can't be read");
        // With an unreadable snapshot the device clock is the base: 10:30 plus 47 hours is 9:30
        // two days later.
        NTimeManager.OverwriteCurrentTime(TimeSpan.FromHours(47));
        Assert.Equal(new DateTime(2026, 5, 3, 9, 30, 0), NTimeManager.CurrentTime);
        // At 9:30 the date is still that of the day before, so Today doesn't change at midnight.
        Assert.Equal(new DateTime(2026, 5, 2), NTimeManager.Today);
    }

    [Fact]
    public void The_hours_of_a_day_are_divided_among_periods_such_as_day_and_night()
    {
        var day = new TimeConfiguration
        {
            colorByPeriod = { [eDayPeriods.Day] = new TimeManagementUI { blocksOnDay = 16 },
                [eDayPeriods.Night] = new TimeManagementUI { blocksOnDay = 4 } },
        };
        // Day takes the blocks 0 to 15 and Night 16 to 19; indexes on either side of them belong
        // to no period.
        Assert.Equal([eDayPeriods.none, eDayPeriods.Day, eDayPeriods.Day, eDayPeriods.Night, eDayPeriods.none],
            new[] { -1, 0, 15, 16, 20 }.Select(day.GetPeriobByBlockIndex));
        Assert.Equal(24, day.GetArrangedTimeDay().Count);
        Assert.Equal(24, NTimeManager.Config.colorByPeriod.Values.Sum(static p => p.blocksOnDay));
        Assert.Equal(5, day.GetCurrentTimePeriod(new DateTime(2000, 1, 2, 5, 30, 0)));
    }

    [Fact]
    public void A_device_clock_that_was_set_back_is_recorded()
    {
        var watch = new TimeTravelerController { lastDateGuid = "System:TimeTravelDate", markGuid = "System:TimeTravelText" };
        _game.Spawn(new SceneObject("watch") { Components = { watch } });
        _game.Clock.JumpTo("2026-04-30 10:00");
        watch.CompareDates();
        // Comparing again without another step back must not raise the count in the mark.
        watch.CompareDates();
        Assert.Equal("-(1)*", TimeTravelerController.Mark);
    }
}
