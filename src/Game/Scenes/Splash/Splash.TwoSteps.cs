namespace Fernhallow;

/// <summary>
/// Standard startup sequence of the framework: a logo, a loading screen with a progress bar, then the next scene. The game has its own
/// sequence. Developers open this one by its name.
/// </summary>
public static partial class Splash
{
    private const string TwoSteps = "FrameworkSplash";

    private static void RegisterTwoSteps()
    {
        Scenes.Register(TwoSteps, static () => FirstStep(new SplashscreenManager { GameSceneName = nameof(Gallery) }));
        Scenes.Register(LoadingSceneManager.LOADING_SCENE_NAME, SecondStep);
    }

    private static SceneObject FirstStep(SplashscreenManager manager)
    {
        var logo = Logo(() =>
        {
            manager.OnFinishAnimation();
            manager.OnFinishSplashscreenAnimation();
        });
        logo.Active = true;
        return Ui.Canvas("First picture", Order, Backdrop(), logo).With(manager);
    }

    private static SceneObject SecondStep()
    {
        var progress = Ui.Progress(0, RectLayout.At(0.5f, 0, 620, 40, 0, 26));
        var manager = new LoadingSceneManager { progressBar = progress.Get<Slider>()! };
        var logo = Logo(manager.OnFinishLoadingScreenAnimation);
        logo.Active = true;
        return Ui.Canvas("Loading screen", Order, Backdrop(), logo, progress).With(manager);
    }
}
