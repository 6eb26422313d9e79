/*
 * Checks the order, saving and loading of tutorial steps through the static TutorialManager. A
 * step is triggered, then finished, and finishing it starts the next one. The constructor
 * registers the content before a test touches the manager, and restarting the game shows which
 * part of the state is saved.
 */
namespace Fernhallow.Tests;

public sealed class TutorialManagerTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public TutorialManagerTests() => GameSetup.RegisterContent();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Only_one_tutorial_step_runs_at_a_time_and_the_next_one_starts_when_it_ends()
    {
        Assert.True(TutorialManager.Trigger(TutorialKeys.InitialCinematic));
        Assert.False(TutorialManager.Trigger(TutorialKeys.CleanVado));
        Assert.False(TutorialManager.Trigger(TutorialKeys.BuyTaskBuilding));
        Assert.False(TutorialManager.Finish(TutorialKeys.CleanVado));
        Assert.True(TutorialManager.Finish(TutorialKeys.InitialCinematic));
        // Nobody has triggered this step successfully: finishing the step before it has started
        // it.
        Assert.True(TutorialManager.Triggered(TutorialKeys.CleanVado));
        Assert.False(TutorialManager.Triggered(TutorialKeys.BuyTaskBuilding));
        Assert.Equal(TutorialKeys.InitialCinematic, TutorialManager.LastFinishedBlock!.Key);
        // Unlike Finish, ForceFinish accepts a step that isn't running.
        Assert.True(TutorialManager.ForceFinish(TutorialKeys.FinalMessage));
    }

    [Fact]
    public void An_interrupted_step_can_start_again_after_a_restart()
    {
        TutorialManager.Trigger(TutorialKeys.InitialCinematic);
        TutorialManager.Finish(TutorialKeys.InitialCinematic);
        TutorialManager.Trigger(TutorialKeys.CleanVado);
        _game.Restart();
        Assert.True(TutorialManager.Finished(TutorialKeys.InitialCinematic));
        Assert.False(TutorialManager.Trigger(TutorialKeys.InitialCinematic));
        // Trigger succeeds only because the restart has dropped the running state of this step.
        // Otherwise the player could never resume it.
        Assert.True(TutorialManager.Trigger(TutorialKeys.CleanVado));
    }

    [Fact]
    public void Missing_steps_are_logged_and_loaded_later()
    {
        const string path = "Others/TutorialManager";
        // Loaded while the path still works, so the same steps can be registered again after the
        // failed attempt.
        var steps = Resources.Load<TutorialManager>(path);
        _game.Restart();
        Resources.Register(path, static () => null);
        _game.Expect("Tutorial Manager didn't found in " + path);
        Assert.False(TutorialManager.AnyTriggered());
        Resources.Register(path, () => steps);
        Assert.True(TutorialManager.Trigger(TutorialKeys.InitialCinematic));
    }

    [Fact]
    public void Every_step_saves_that_it_has_started_and_that_it_is_done()
    {
        foreach (var key in Enum.GetValues<TutorialKeys>().Except([TutorialKeys.None]))
        {
            // Sets the state directly, because Trigger would refuse steps that are out of order.
            TutorialManager.SetState(key, TutorialBlockStateType.Triggered, true);
            Assert.True(TutorialManager.Triggered(key), $"{key} is no longer marked as triggered.");
            TutorialManager.ForceFinish(key);
            Assert.True(TutorialManager.Finished(key), $"{key} is no longer marked as finished.");
        }
        // Read after the loop, so a key that overwrote the state of another one would show up
        // here.
        Assert.True(TutorialManager.AreAllStepsFinished());
        Assert.False(TutorialManager.AnyTriggered());
    }
}
