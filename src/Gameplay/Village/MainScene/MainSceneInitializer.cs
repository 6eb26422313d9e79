namespace Fernhallow;

/// <summary>Starts the village, and lifts the curtain of leaves from the screen when everything is loaded.</summary>
public sealed class MainSceneInitializer : SceneInitializer<MainSceneInitializer>
{
    private const float SecondsBeforeLifting = 1;

    public override void Initialize()
    {
        SendAnalytic("StartLoadingMainScene");
        ScreenEffectsManager.Instance.OverlayTransitionIdle();
        Show(false); // the village isn't drawn while the curtain of leaves covers it, because that would slow down the loading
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

    private static void Show(bool isVisible) => Camera.Main?.VisibleLayers = isVisible ? uint.MaxValue : 0;
}
