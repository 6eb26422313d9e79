/*
 * Follows tutorial blocks through Trigger and Finish. A block shows its listed objects when its
 * key is triggered and hides them when the key is finished. xUnit creates the class anew for each
 * test, so the game never outlives one test.
 */
namespace Fernhallow.Tests;

public sealed class TutorialManagerTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public TutorialManagerTests() => GameSetup.RegisterContent();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_objects_of_a_finished_tutorial_step_disappear()
    {
        // Has to come before the spawn: the block finds its key already finished, and its object
        // is gone without a single step.
        TutorialManager.ForceFinish(TutorialKeys.CatDialogue);
        var shown = new SceneObject("shown") { Active = false };
        var done = _game.Spawn(new SceneObject("done") { Components = { new BasicTutorialBlock { key = TutorialKeys.CatDialogue } } });
        _game.Spawn(new SceneObject("step")
        {
            Children = { shown },
            Components = { new BasicTutorialBlock { key = TutorialKeys.CarrotBuildingDialogue, objectsToShow = { shown } } },
        });
        Assert.False(done.Alive());
        TutorialManager.Trigger(TutorialKeys.CarrotBuildingDialogue);
        Assert.True(shown.Active);
        TutorialManager.Finish(TutorialKeys.CarrotBuildingDialogue);
        Assert.False(shown.Active);
    }
}
