namespace Fernhallow;

/// <summary>Wish of a neighbour to be in a photo.</summary>
public sealed class RequestPhoto : SnuvelRequest
{
    private static readonly Vector2 _toHeart = new(0, 0.35f);

    private Subscription? _preview;

    /// <summary>Whether the player has ever taken a photo that a neighbour wished for.</summary>
    internal static bool IsKnown
    {
        get => SaveManager.GetPersistentVariable("Tutorial", "hasTakenPhoto", false);
        private set => SaveManager.SetPersistentVariable("Tutorial", "hasTakenPhoto", value);
    }

    /// <summary>Whether the camera is open, or the player is looking at the photo.</summary>
    internal override bool IsBeingFulfilled =>
        GameStates.Is(GameState.Photo) || MenuController.Instance.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID);

    public override void ClickCharacter()
    {
        MenuController.Instance.ShowWindow(WindowIDs.SCREENSHOT_WINDOW_ID, hideOtherWindows: true);
        // The camera moves to the neighbour, who could otherwise be outside the photo.
        if (CameraController.instance.OrNull() is not { } camera) return;
        var (view, zoom, neighbourPosition) =
            (camera.CameraPosition, camera.CameraZoom, CharacterRequest.Owner.Transform.WorldPosition + _toHeart);
        Subscription? end = null;
        end = CharacterRequest.Listen(() => ScreenshotUI.OnScreenshotEvent += StepBack, () => ScreenshotUI.OnScreenshotEvent -= StepBack);
        camera.ZoomCamera(MathF.Min(camera.CameraZoom, camera.CameraSettingsSO.TargetZoomTutorial), 0.5f);
        camera.MoveToTarget(neighbourPosition, 0.5f, 0.7f);

        void StepBack(bool isOut)
        {
            if (isOut) return;
            end!.Dispose();
            // The previous view is restored, unless the player has moved the camera away from the neighbour.
            if (camera.MainCamera.View.Contains(neighbourPosition)) camera.MoveToTarget(view, 0.5f, 0.5f);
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
        if (Record.CharacterData() is { } data)
            PassingHint.Mention("KnowsThanks", "Hint_Picture", data.PictureKey, static () => { }, Record.DisplayName);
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
