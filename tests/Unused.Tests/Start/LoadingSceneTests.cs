/*
 * Runs the splash loader in a headless game, once with a splash picture and once without. Each run
 * loads a scene that holds the loader, then calls LoadGame and CanLoadNextScene in this order. The
 * number of loaded scenes shows whether the next scene came early or had to wait.
 */
namespace Fernhallow.Tests;

public class LoadingSceneTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_splash_scene_loads_the_next_scene_and_fades_out(bool hasPicture)
    {
        using var game = new HeadlessGame();
        var picture = new Group();
        Scenes.Register("LoadingSceneTests.Next", static () => new SceneObject("Next"));
        // The loader takes the index of a scene, so the name registered above is searched from 0
        // upwards.
        var next = Enumerable.Range(0, int.MaxValue).First(static i => Scenes.NameOf(i) == "LoadingSceneTests.Next");
        var loader = new SplashSceneLoader
        { sceneToLoad = next, colorScreen = new Image { Tint = Color.Black }, gameSplashImage = hasPicture ? picture : null };
        Scenes.Register("LoadingSceneTests.Old", () => new SceneObject("Splash")
        {
            Children =
            {
                new SceneObject("Color") { Components = { loader.colorScreen } },
                new SceneObject("Picture") { Active = false, Components = { picture } },
                new SceneObject("Logo") { Components = { new Image(), loader } },
            },
        });
        Scenes.Load("LoadingSceneTests.Old");
        game.Step();
        loader.LoadGame();
        game.Run(1);
        Assert.Equal(hasPicture ? 1 : 2, Scenes.Loaded.Count); // with a splash image, the next scene has to wait for the logo
        loader.CanLoadNextScene();
        game.Run(3);
        // With a picture, one scene is left and the loader is gone; without one, both scenes and
        // the loader remain.
        Assert.Equal(hasPicture, loader.Destroyed);
        Assert.Equal(hasPicture ? 1 : 2, Scenes.Loaded.Count);
        Assert.True(loader.colorScreen.Tint.A <= 0);
    }
}
