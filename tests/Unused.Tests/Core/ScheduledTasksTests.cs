/*
 * Checks that NTimeManager runs tasks when they are due, on a game clock that the test moves by
 * hand. A step after each advance lets the manager notice the new time.
 */
namespace Fernhallow.Tests;

public sealed class ScheduledTasksTests : IDisposable
{
    private readonly HeadlessGame _game = new(at: "2026-05-01 10:00");
    private readonly NTimeManager _clock;

    public ScheduledTasksTests()
    {
        GameSetup.RegisterContent();
        _clock = _game.Spawn(new SceneObject("clock") { Components = { new NTimeManager() } }).Get<NTimeManager>()!;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_scheduled_task_runs_once_even_after_weeks_and_a_removed_task_never_runs()
    {
        var (soon, late, never) = (0, 0, 0);
        // A named function gives equal delegates each time, so RemoveActiveTask can find the task.
        // Two separate lambdas would not be equal.
        void Never() => never++;
        _clock.ScheduleNewTask(() => soon++, NTimeManager.CurrentTime.AddSeconds(-1));
        // A task whose time has passed runs within the call, without a step.
        Assert.Equal(1, soon);
        _clock.ScheduleNewTask(() => late++, NTimeManager.CurrentTime.AddDays(40));
        _clock.ScheduleNewTask(Never, NTimeManager.CurrentTime.AddSeconds(90));
        _clock.RemoveActiveTask(Never);
        _clock.ScheduleNewTask(Never, NTimeManager.CurrentTime.AddSeconds(90));
        _clock.RemoveActiveTask(Never);
        _game.Clock.Advance(TimeSpan.FromDays(39));
        _game.Step();
        Assert.Equal(0, late);
        _game.Clock.Advance(TimeSpan.FromDays(2));
        _game.Step();
        // The 40 days were over at the last step; this further advance would reveal a second run.
        _game.Clock.Advance(TimeSpan.FromDays(50));
        _game.Step();
        Assert.Equal(1, late);
        Assert.Equal(0, never);
    }
}
