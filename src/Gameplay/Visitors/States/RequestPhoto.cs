namespace Fernhallow;

/// <summary>It would like to be in a picture.</summary>
public sealed class RequestPhoto : SnuvelRequest
{
    private static readonly Vector2 _toHeart = new(0, 0.35f);

    private Subscription? _preview;

    /// <summary>Whether the player has ever taken such a picture.</summary>
    internal static bool IsKnown
    {
        get => SaveManager.GetPersistentVariable("Tutorial", "hasTakenPhoto", false);
        private set => SaveManager.SetPersistentVariable("Tutorial", "hasTakenPhoto", value);
    }

    /// <summary>The camera is out, or the picture is looked at.</summary>
    internal override bool IsBeingFulfilled =>
        GameStates.Is(GameState.Photo) || MenuController.Instance.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID);

    public override void ClickCharacter()
    {
        MenuController.Instance.ShowWindow(WindowIDs.SCREENSHOT_WINDOW_ID, hideOtherWindows: true);
        // At the edge of the land it would not be in the picture.
        if (CameraController.instance.OrNull() is not { } camera) return;
        var (view, zoom, posing) = (camera.CameraPosition, camera.CameraZoom, CharacterRequest.Owner.Transform.WorldPosition + _toHeart);
        Subscription? end = null;
        end = CharacterRequest.Listen(() => ScreenshotUI.OnScreenshotEvent += StepBack, () => ScreenshotUI.OnScreenshotEvent -= StepBack);
        camera.ZoomCamera(MathF.Min(camera.CameraZoom, camera.CameraSettingsSO.TargetZoomTutorial), 0.5f);
        camera.MoveToTarget(posing, 0.5f, 0.7f);

        void StepBack(bool isOut)
        {
            if (isOut) return;
            end!.Dispose();
            // Whoever only framed the picture sees the village as before. Who has gone elsewhere meanwhile stays there.
            if (camera.MainCamera.View.Contains(posing)) camera.MoveToTarget(view, 0.5f, 0.5f);
            camera.ZoomCamera(zoom, 0.5f);
        }
    }

    public override void FinishRequest() => _preview?.Dispose();

    public void OnScreenshot()
    {
        if (!IsKnown) IsKnown = true;
        ExtraTasksController.Instance!.StartExtraTask(ExtraTaskType.Photo);
        CharacterRequest.AnimatorController?.PlayGreetingAnimation(true);
        CharacterRequest.GiveCoinsRewards(ExtraTasksController.Instance.GetCoinsForExtraTask());
        PassingHint.Mention("KnowsThanks", "Hint_Picture", "Hint_NextPicture", static () => { }, Record.DisplayName);
        _preview?.Dispose();
        CharacterRequest.EnableCollider(false);
        CharacterRequest.GetNewRequest();
    }

    private protected override void Enter()
    {
        CharacterRequest.EnableCollider(true);
        CharacterRequest.RaiseUpdate();
        _preview = CharacterRequest.Listen(() => ScreenshotPreviewUI.OnScreenshotPreviewClosed += OnScreenshot,
            () => ScreenshotPreviewUI.OnScreenshotPreviewClosed -= OnScreenshot, whileEnabled: true);
    }
}
