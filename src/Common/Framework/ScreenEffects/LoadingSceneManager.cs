namespace Fernhallow;

/// <summary>
/// Goes to another scene by way of a loading screen, each step under the overlay. <see cref="LoadSceneWithLoadingScreen"/> begins it;
/// the component stands in the loading screen and does the second half.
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

    /// <summary>Holds the coming scene back, until an animation has ended.</summary>
    public static bool IsWaitingEvent { get; set; }

    /// <summary>One of the two steps runs.</summary>
    public static bool LoadingScene { get; private set; }

    public static string SceneToLoad { get; private set; } = "";

    public bool IsLoading => LoadingScene;

    /// <summary>Whether the loading screen's own animation has to end first.</summary>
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
        // where there is none it throws, and nobody waits for it afterwards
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

    /// <summary>Makes the new scene the active one and ends the old one, and with it the caller: the flag falls before that.</summary>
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
