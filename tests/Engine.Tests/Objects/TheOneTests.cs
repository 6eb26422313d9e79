/*
 * Checks that Scenes.The finds a component by its class or interface as soon as its scene is
 * added, and until it is destroyed or the game restarts. The created hook of a Probe asks first,
 * and the test then deactivates, doubles and destroys Harbour components to see which one is
 * returned.
 */
namespace Fernhallow.Engine.Tests;

public class TheOneTests
{
    [Fact]
    public void The_one_is_there_before_any_created_hook_of_its_scene_until_it_is_destroyed()
    {
        using var game = new HeadlessGame();
        Assert.Null(Scenes.The<Harbour>());
        var (found, wider) = (default(Harbour), default(IPlace));
        var early = new Probe
        {
            HookCalled = what =>
            {
                // Both lookups happen inside the hook of an object that precedes the Harbour in
                // the tree, so neither depends on the order of the children.
                if (what == "created") (found, wider) = (Scenes.The<Harbour>(), Scenes.The<IPlace>());
            },
        };
        var harbour = new Harbour();
        var home = new SceneObject("Harbour") { Components = { harbour } };
        game.Spawn(new SceneObject("All") { Children = { new SceneObject("Early") { Components = { early } }, home } });
        Assert.Same(harbour, found);
        Assert.Same(harbour, wider);

        home.Active = false;
        Assert.Same(harbour, Scenes.The<Harbour>());

        var next = game.Spawn(new SceneObject("Next")).Add<Harbour>();
        Assert.Same(harbour, Scenes.The<Harbour>());
        // The successor is found right after this call, without a step in between.
        home.Destroy();
        Assert.Same(next, Scenes.The<Harbour>());

        game.Restart();
        Assert.Null(Scenes.The<Harbour>());
    }

    [Fact]
    public void What_never_woke_up_is_not_found_even_if_it_was_there_first()
    {
        using var game = new HeadlessGame();
        var sleeper = game.Spawn(new SceneObject("Sleeper") { Active = false, Components = { new Harbour() } });
        // Being in the scene is not enough: the component counts only once its object has been
        // active.
        Assert.Null(Scenes.The<Harbour>());
        sleeper.Active = true;
        Assert.Same(sleeper.Get<Harbour>(), Scenes.The<Harbour>());
    }

    private interface IPlace;

    private sealed class Harbour : Component, IPlace;
}
