/*
 * Checks which component Scenes.The returns for a type, from before the first created hook of a
 * scene until a restart. A Probe asks from inside its hook, and Harbour can also be found through
 * its interface IPlace.
 */
namespace Fernhallow.Engine.Tests;

public class SceneSingletonTests
{
    [Fact]
    public void A_component_can_be_found_before_the_first_OnCreated_of_its_scene()
    {
        using var game = new HeadlessGame();
        Assert.Null(Scenes.The<Harbour>());
        var (found, wider) = (default(Harbour), default(IPlace));
        var early = new Probe
        {
            HookCalled = hook =>
            {
                if (hook == "created") (found, wider) = (Scenes.The<Harbour>(), Scenes.The<IPlace>());
            },
        };
        var harbour = new Harbour();
        var home = new SceneObject("Harbour") { Components = { harbour } };
        // Early comes before home among the children, so its created hook asks for a Harbour whose
        // own created hook has not run yet.
        game.Spawn(new SceneObject("All") { Children = { new SceneObject("Early") { Components = { early } }, home } });
        Assert.Same(harbour, found);
        Assert.Same(harbour, wider);

        home.Active = false;
        Assert.Same(harbour, Scenes.The<Harbour>());

        // A second Harbour does not replace the first, even an inactive one. It is found only
        // after the first is destroyed.
        var next = game.Spawn(new SceneObject("Next")).Add<Harbour>();
        Assert.Same(harbour, Scenes.The<Harbour>());
        home.Destroy();
        Assert.Same(next, Scenes.The<Harbour>());

        game.Restart();
        Assert.Null(Scenes.The<Harbour>());
    }

    [Fact]
    public void A_component_that_was_never_active_cannot_be_found()
    {
        using var game = new HeadlessGame();
        var inactive = game.Spawn(new SceneObject("Sleeper") { Active = false, Components = { new Harbour() } });
        Assert.Null(Scenes.The<Harbour>());
        // The first activation makes the component known, not the spawn.
        inactive.Active = true;
        Assert.Same(inactive.Get<Harbour>(), Scenes.The<Harbour>());
    }

    private interface IPlace;

    private sealed class Harbour : Component, IPlace;
}
