using Fernhallow.Framework;

namespace Fernhallow.Game.Tests.Framework;

public class LoadingSceneTests
{
    [Fact]
    public void A_first_scene_leads_by_way_of_the_loading_screen_to_the_game()
    {
        using var game = new HeadlessGame();
        GameContent.Register();
        var splash = new SplashscreenManager { GameSceneName = "LoadingSceneTests.Game", OverlayAnimationTime = 0.5f };
        var loading = new LoadingSceneManager { OverlayAnimationTime = 0.5f };
        Scenes.Register("LoadingSceneTests.First", () => new SceneObject("Splash") { Components = { splash } });
        Scenes.Register(LoadingSceneManager.LOADING_SCENE_NAME, () => new SceneObject("Loading") { Components = { loading } });
        Scenes.Register("LoadingSceneTests.Game", static () => new SceneObject("Game"));
        Scenes.Load("LoadingSceneTests.First");
        game.Run(1);
        // Time alone must not lead on.
        Assert.Equal("LoadingSceneTests.First", Scenes.Active!.Name);

        splash.OnFinishSplashscreenAnimation();
        // 1.2 seconds leave enough time for overlays of 0.5 seconds before and after the change.
        game.Run(1.2f);
        Assert.Equal([LoadingSceneManager.LOADING_SCENE_NAME], Scenes.Loaded.Select(static s => s.Name));
        Assert.True(loading.IsLoading);

        loading.OnFinishLoadingScreenAnimation();
        game.Run(1.2f);
        Assert.Equal(["LoadingSceneTests.Game"], Scenes.Loaded.Select(static s => s.Name));
        Assert.False(LoadingSceneManager.LoadingScene);
    }
}
