/*
 * Checks the chain from splash screen through loading scene to game, and two tweens that run on
 * the screen overlay together. The managers don't move on by themselves: each waits for the
 * callback that its animation makes at the end, which the test calls by hand, and then fades
 * before the next scene is loaded.
 */
namespace Fernhallow.Tests;

public class LoadingSceneTests
{
    [Fact]
    public void The_first_scene_leads_to_the_game_through_the_loading_scene()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        // The splash screen holds the name of the final scene, although the loading scene comes in
        // between.
        var splash = new SplashscreenManager { GameSceneName = "LoadingSceneTests.Game", OverlayAnimationTime = 0.5f };
        var loading = new LoadingSceneManager { OverlayAnimationTime = 0.5f };
        Scenes.Register("LoadingSceneTests.First", () => new SceneObject("Splash") { Components = { splash } });
        Scenes.Register(LoadingSceneManager.LOADING_SCENE_NAME, () => new SceneObject("Loading") { Components = { loading } });
        Scenes.Register("LoadingSceneTests.Game", static () => new SceneObject("Game"));
        Scenes.Load("LoadingSceneTests.First");
        // Time alone must not leave the first scene, as its animation hasn't reported its end.
        game.Run(1);
        Assert.Equal("LoadingSceneTests.First", Scenes.Active!.Name);

        splash.OnFinishSplashscreenAnimation();
        // Leaves room for two fades of 0.5 seconds each.
        game.Run(1.2f);
        // The loading scene is the only one left, so the splash scene has been unloaded.
        Assert.Equal([LoadingSceneManager.LOADING_SCENE_NAME], Scenes.Loaded.Select(static s => s.Name));
        Assert.True(loading.IsLoading);

        loading.OnFinishLoadingScreenAnimation();
        game.Run(1.2f);
        Assert.Equal(["LoadingSceneTests.Game"], Scenes.Loaded.Select(static s => s.Name));
        Assert.False(LoadingSceneManager.LoadingScene);
    }

    [Fact]
    public void The_overlay_keeps_a_colour_that_is_set_during_its_fade()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        var effects = ScreenEffectsManager.Instance;
        effects.overlayImage.Tint = Color.Black with { A = 0 };
        effects.OverlayFadeTo(1, 1, delay: 0.3f);
        effects.OverlayColorTo(Color.White with { A = 0 }, 0);
        game.Run(0.8f);
        // After 0.8 seconds, 0.3 of them delay, half of the one-second fade is done. The new
        // colour came with alpha 0 during the delay, and neither tween may overwrite the other:
        // alpha follows the fade while red stays at white's 1.
        Assert.Equal(0.5f, effects.overlayImage.Tint.A, 0.03f);
        Assert.Equal(1, effects.overlayImage.Tint.R);
    }
}
