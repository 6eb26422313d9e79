/*
 * Leads from the splash animation into the game scene. OnStarted begins GameLoadRoutine, which
 * waits until OnFinishSplashscreenAnimation has been called and the questions are done. It then
 * loads the scene with activation held, lets it activate behind the transition, fades the
 * background and finally destroys its own object.
 */
namespace Fernhallow;

/// <summary>The game's own loading screen. The village is created behind it, and a transition of foliage covers the change.</summary>
public sealed class SnuvelSplashscreenController : Component
{
    /// <summary>
    /// The first wait has to end below 1, because loading can't complete until AllowActivation is
    /// set further down.
    /// </summary>
    private const float Ready = 0.9f;

    private bool finishedSplashscreenAnimation;

    public required Slider progressBar { get; init; }
    public required Group loadingBackground { get; init; }
    public required SceneObject splashAnimation { get; init; }
    public string gameScene { get; init; } = "MainGame";

    public void OnFinishSplashscreenAnimation() => finishedSplashscreenAnimation = true;

    protected override void OnStarted()
    {
        // The village is created early, unless the player still has to answer questions that can change it.
        if (Scenes.The<LoadSplashPopupsController>() == null) Scenes.Prepare(gameScene);
        Run(GameLoadRoutine());
    }

    private IEnumerator<Wait> GameLoadRoutine()
    {
        while (!finishedSplashscreenAnimation) yield return Wait.Frame;
        if (LoadSplashPopupsController.Instance is { } popups) yield return Wait.For(popups.WaitToShowPopups());
        splashAnimation.Active = false;
        yield return Wait.RealSeconds(0.7f);
        var load = Scenes.LoadAdditive(gameScene, holdActivation: true);
        while ((progressBar.Value = load.Progress) < Ready) yield return Wait.Frame;
        var animatingTransition = true;
        // The callback clears the flag when the transition has covered the screen. If no
        // transition begins, the flag is cleared here, or the next loop would never end.
        if (!ScreenEffectsManager.Instance.OverlayTransitionIn(() => animatingTransition = false)) animatingTransition = false;
        while (animatingTransition) yield return Wait.Frame;
        yield return Wait.RealSeconds(1);
        load.AllowActivation = true;
        while (!load.IsDone)
        {
            progressBar.Value = load.Progress;
            yield return Wait.Frame;
        }
        progressBar.Value = 1;
        while (loadingBackground.Opacity > 0)
        {
            // Opacity falls by 3 per second, so a full fade takes about a third of a second.
            loadingBackground.Opacity -= 3 * Time.Delta;
            yield return Wait.FixedStep;
        }
        yield return Wait.RealSeconds(0.1f);
        if (Scenes.Loaded.Count > 1) Scenes.Merge(Scenes.Loaded[0], Scenes.Loaded[1]);
        Owner.Destroy();
    }
}
