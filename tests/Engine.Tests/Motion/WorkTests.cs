namespace Fernhallow.Engine.Tests;

public class WorkTests
{
    [Fact]
    public void A_routine_goes_on_when_work_has_ended_on_the_clock_of_the_game()
    {
        using var game = new HeadlessGame();
        var asker = new Asker();
        game.Spawn(new SceneObject("a") { Components = { asker } });
        asker.Ask(static async (clock, ending) =>
        {
            await Task.Delay(TimeSpan.FromSeconds(2), clock, ending);
            return await Task.Run(static () => 7, CancellationToken.None);
        });

        game.Run(1.9f);
        Assert.Null(asker.Answer);
        game.RunUntil(() => asker.Answer != null, limit: 3);
        Assert.Equal((7, Environment.CurrentManagedThreadId), (asker.Answer, asker.Thread));
    }

    [Fact]
    public void Work_is_cancelled_with_its_component_and_what_went_wrong_ends_only_its_routine()
    {
        using var game = new HeadlessGame();
        game.Expect("no network");
        var asker = new Asker();
        var thing = game.Spawn(new SceneObject("a") { Components = { asker } });
        var cancelled = 0;
        for (var i = 0; i < 2; i++)
        {
            asker.Ask(async (clock, ending) =>
            {
                ending.Register(() => cancelled++);
                await Task.Delay(TimeSpan.FromSeconds(2), clock, ending);
                return 1;
            });
            thing.Active = false;
            thing.Active = true;
        }
        game.Run(3);
        Assert.Equal((2, null), (cancelled, asker.Answer));

        asker.Ask(static (_, _) => Task.FromException<int>(new IOException("no network")));
        asker.Ask(static (_, _) => Task.FromResult(3));
        game.Run(0.1f);
        Assert.Equal(3, asker.Answer);
    }

    [Fact]
    public void The_clock_waits_for_work_inside_the_program_however_busy_the_machine_is()
    {
        using var game = new HeadlessGame { BackgroundWorkTimeout = TimeSpan.FromSeconds(30) };
        var asker = new Asker();
        game.Spawn(new SceneObject("a") { Components = { asker } });
        asker.Ask(static (_, _) => Task.Run(static async () =>
        {
            await Task.Delay(150);
            return 7;
        }));
        game.Step();
        Assert.Equal(7, asker.Answer);
    }

    [Fact]
    public void A_step_is_one_frame_of_exactly_its_length()
    {
        using var game = new HeadlessGame();
        var (before, frame) = (Time.Seconds, Time.Frame);
        game.Step(1.6f);
        Assert.Equal((1.6, frame + 1), (Math.Round(Time.Seconds - before, 4), Time.Frame));
    }

    private sealed class Asker : Component
    {
        internal int? Answer { get; private set; }
        internal int Thread { get; private set; }

        internal void Ask(Func<TimeProvider, CancellationToken, Task<int>> question) => Run(Wait(question(Time.Device, CancellationToken)));

        private IEnumerator<Wait> Wait(Task<int> work)
        {
            yield return Engine.Wait.For(work);
            (Answer, Thread) = (work.Result, Environment.CurrentManagedThreadId);
        }
    }
}
