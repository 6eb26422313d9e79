namespace Fernhallow;

/// <summary>Starts the village, and lifts the leaves from the screen when everything is there.</summary>
public sealed class MainSceneInitializer : SceneInitializer<MainSceneInitializer>
{
    private const float SecondsBeforeLifting = 1;

    public override void Initialize()
    {
        SendAnalytic("StartLoadingMainScene");
        ScreenEffectsManager.Instance.OverlayTransitionIdle();
        Show(false); // behind the leaves it would only take time from whoever gets the village ready
        var game = FernhallowGameManager.Instance;
        game.Loaded.Subscribe(this, OnLoadedHandledScene);
        game.Initialize();
    }

    public override void OnLoadedHandledScene()
    {
        Show(true);
        ScreenEffectsManager.Instance.OverlayTransitionOut(SecondsBeforeLifting);
        SendAnalytic("SuccessLoadMainScene");
    }

    public void SendAnalytic(string eventName) => SesionTracking.SendAndLog(eventName, "SesionTracking not initialized",
        "Send " + eventName, ("game_session", SesionTracking.Instance.GameSession), ("version", App.Version));

    private static void Show(bool village) => Camera.Main?.VisibleLayers = village ? uint.MaxValue : 0;
}
