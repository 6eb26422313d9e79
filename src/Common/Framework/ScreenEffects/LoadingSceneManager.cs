namespace Fernhallow;

/// <summary>
/// Changes to another scene by way of a loading screen, while the overlay covers each change. <see cref="LoadSceneWithLoadingScreen"/>
/// loads the loading screen. The component is part of the loading screen and loads the target scene.
/// </summary>
public sealed class LoadingSceneManager : Component
{
    public const string LOADING_SCENE_NAME = "LoadingScreen";

    private const float Ready = 0.9f;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        IsWaitingEvent = LoadingScene = false;
        SceneToLoad = "";
    });

    /// <summary>Whether the next scene is held back until an animation has ended.</summary>
    public static bool IsWaitingEvent { get; set; }

    /// <summary>Whether the change to the loading screen or to the target scene is running.</summary>
    public static bool LoadingScene { get; private set; }

    public static string SceneToLoad { get; private set; } = "";

    public bool IsLoading => LoadingScene;

    /// <summary>Whether the loading screen's own animation must end before the target scene appears.</summary>
    public bool WaitForEvent { get; init; } = true;
    public Slider? progressBar { get; init; }
    public float OverlayAnimationTime { get; init; } = 1;

    public static void LoadSceneWithLoadingScreen(string sceneToLoad, bool waitingEvent)
    {
        var host = new CoroutineComponent();
        Scenes.Add(new SceneObject("Loading LoadingScreen") { Components = { host } });
        host.Run(LoadLoadingScene(sceneToLoad, waitingEvent));
    }

    public void OnFinishLoadingScreenAnimation() =>
        ScreenEffectsManager.Instance.OverlayFadeTo(1, OverlayAnimationTime, static () => IsWaitingEvent = false);

    protected override void OnStarted() => Run(LoadTargetScene());

    private static IEnumerator<Wait> LoadLoadingScene(string sceneToLoad, bool waitingEvent)
    {
        while (LoadingScene) yield return Wait.Frame;
        // The flags are set after this call, because it throws an exception if the scene is missing. With the flags set, all later scene
        // changes would then wait for ever.
        var load = Scenes.LoadAdditive(LOADING_SCENE_NAME, holdActivation: true);
        (IsWaitingEvent, SceneToLoad, LoadingScene) = (waitingEvent, sceneToLoad, true);
        while (IsWaitingEvent) yield return Wait.Frame;
        load.AllowActivation = true;
        while (!load.IsDone) yield return Wait.Frame;
        yield return Wait.For(Replace(load.Scene));
    }

    private IEnumerator<Wait> LoadTargetScene()
    {
        while (LoadingScene) yield return Wait.Frame;
        ScreenEffectsManager.Instance.OverlayFadeTo(0, OverlayAnimationTime);
        var load = Scenes.LoadAdditive(SceneToLoad, holdActivation: true);
        (IsWaitingEvent, LoadingScene) = (WaitForEvent, true);
        while (IsWaitingEvent)
        {
            ShowProgress(load);
            yield return Wait.Frame;
        }
        load.AllowActivation = true;
        while (!load.IsDone)
        {
            ShowProgress(load);
            yield return Wait.Frame;
        }
        yield return Wait.For(Replace(load.Scene));
    }

    /// <summary>
    /// Activates the new scene and unloads the old one. <see cref="LoadingScene"/> is reset before the old scene is unloaded, because this
    /// routine belongs to the old scene and ends with it.
    /// </summary>
    private static IEnumerator<Wait> Replace(Scene by)
    {
        var old = Scenes.Active;
        Scenes.Active = by;
        yield return Wait.Frame;
        LoadingScene = false;
        if (old != null) Scenes.Unload(old);
    }

    private void ShowProgress(SceneLoad load) => progressBar?.Value = Math.Clamp(load.Progress / Ready, 0, 1);
}
