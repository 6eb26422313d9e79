namespace Fernhallow;

/// <summary>The first scene of a game: plays an animation, covers the screen and changes to the game through the loading screen.</summary>
public sealed class SplashscreenManager : Component
{
    public const int NEW_GAME_FLOW_VERSION = 2;

    public string GameSceneName { get; init; } = "Game";
    public bool WaitForSplashscreenEvent { get; init; } = true;

    /// <summary>Colour to which the screen fades at the end.</summary>
    public Color OverlayColor { get; init; } = Color.Black;
    public float OverlayAnimationTime { get; init; } = 1;

    public bool finishedAnimation { get; private set; }

    public void OnFinishAnimation() => finishedAnimation = true;

    public void OnFinishSplashscreenAnimation()
    {
        var effects = ScreenEffectsManager.Instance;
        effects.overlayImage.Tint = OverlayColor with { A = 0 };
        effects.OverlayFadeTo(1, OverlayAnimationTime, static () => LoadingSceneManager.IsWaitingEvent = false);
    }

    protected override void OnStarted() => LoadingSceneManager.LoadSceneWithLoadingScreen(GameSceneName, WaitForSplashscreenEvent);
}
