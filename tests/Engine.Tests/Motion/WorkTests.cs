/*
 * Checks how coroutines wait for tasks, and how the HeadlessGame keeps its clock in step with
 * them. TaskStarter creates a task with the clock of the game and the token of its component,
 * waits for it in a coroutine, and stores the result with the id of the thread it continued on.
 * The tests then let frames pass and look at Answer, which stays null until a task has succeeded.
 */
namespace Fernhallow.Engine.Tests;

public class WorkTests
{
    [Fact]
    public void A_coroutine_continues_on_the_main_thread_when_its_task_has_ended()
    {
        using var game = new HeadlessGame();
        var starter = new TaskStarter();
        game.Spawn(new SceneObject("a") { Components = { starter } });
        starter.StartTask(static async (clock, cancellationToken) =>
        {
            // The delay uses the clock of the game, so its 2 s pass with the frames and not in
            // real time. Task.Run then ends the task on a thread of the pool, which makes the
            // thread check below meaningful.
            await Task.Delay(TimeSpan.FromSeconds(2), clock, cancellationToken);
            return await Task.Run(static () => 7, CancellationToken.None);
        });

        game.Run(1.9f);
        Assert.Null(starter.Answer);
        game.RunUntil(() => starter.Answer != null, limit: 3);
        Assert.Equal((7, Environment.CurrentManagedThreadId), (starter.Answer, starter.Thread));
    }

    [Fact]
    public void A_task_is_cancelled_when_the_object_of_its_component_is_deactivated()
    {
        using var game = new HeadlessGame();
        game.Expect("no network");
        var starter = new TaskStarter();
        var sceneObject = game.Spawn(new SceneObject("a") { Components = { starter } });
        var cancelled = 0;
        for (var i = 0; i < 2; i++)
        {
            starter.StartTask(async (clock, cancellationToken) =>
            {
                cancellationToken.Register(() => cancelled++);
                await Task.Delay(TimeSpan.FromSeconds(2), clock, cancellationToken);
                return 1;
            });
            // Deactivating cancels the task of this round, and activating makes the component
            // usable for the next. Neither task may deliver its answer, although the run of 3 s is
            // longer than their delay.
            sceneObject.Active = false;
            sceneObject.Active = true;
        }
        game.Run(3);
        Assert.Equal((2, null), (cancelled, starter.Answer));

        // The failed task ends only its own coroutine and is logged; the task started after it
        // still delivers.
        starter.StartTask(static (_, _) => Task.FromException<int>(new IOException("no network")));
        starter.StartTask(static (_, _) => Task.FromResult(3));
        game.Run(0.1f);
        Assert.Equal(3, starter.Answer);
    }

    [Fact]
    public void The_clock_of_a_test_waits_for_background_tasks_on_a_busy_computer()
    {
        using var game = new HeadlessGame { BackgroundWorkTimeout = TimeSpan.FromSeconds(30) };
        var starter = new TaskStarter();
        game.Spawn(new SceneObject("a") { Components = { starter } });
        starter.StartTask(static (_, _) => Task.Run(static async () =>
        {
            // This delay runs in real time, unlike the others. A single Step has to wait for it,
            // up to the timeout set above, or Answer would still be null.
            await Task.Delay(150);
            return 7;
        }));
        game.Step();
        Assert.Equal(7, starter.Answer);
    }

    [Fact]
    public void Step_runs_one_frame_of_exactly_the_given_length()
    {
        using var game = new HeadlessGame();
        var (before, frame) = (Time.Seconds, Time.Frame);
        game.Step(1.6f);
        // The 1.6 s must be neither shortened nor split into several frames. Rounding removes the
        // small error of 1.6f as a double.
        Assert.Equal((1.6, frame + 1), (Math.Round(Time.Seconds - before, 4), Time.Frame));
    }

    private sealed class TaskStarter : Component
    {
        internal int? Answer { get; private set; }
        internal int Thread { get; private set; }

        internal void StartTask(Func<TimeProvider, CancellationToken, Task<int>> createTask) =>
            Run(Wait(createTask(Time.Device, CancellationToken)));

        private IEnumerator<Wait> Wait(Task<int> work)
        {
            // Engine.Wait is written out because Wait alone would mean this method here. After it
            // the task has ended, so Result doesn't block.
            yield return Engine.Wait.For(work);
            (Answer, Thread) = (work.Result, Environment.CurrentManagedThreadId);
        }
    }
}
