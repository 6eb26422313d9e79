namespace Fernhallow.Tests;

public class LoadingSceneTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_first_picture_makes_room_for_the_next_scene(bool hasPicture)
    {
        using var game = new HeadlessGame();
        var picture = new Group();
        Scenes.Register("LoadingSceneTests.Next", static () => new SceneObject("Next"));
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
        Assert.Equal(hasPicture ? 1 : 2, Scenes.Loaded.Count); // the picture waits for its logo
        loader.CanLoadNextScene();
        game.Run(3);
        Assert.Equal(hasPicture, loader.Destroyed);
        Assert.Equal(hasPicture ? 1 : 2, Scenes.Loaded.Count);
        Assert.True(loader.colorScreen.Tint.A <= 0);
    }
}
