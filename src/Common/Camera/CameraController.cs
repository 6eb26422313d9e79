using System.Globalization;

namespace Fernhallow;

/// <summary>Moves and zooms the camera of the village. All scripted camera movements use this class.</summary>
public sealed class CameraController : Component
{
    private Tween? _moveTween;
    private Tween? _zoomTween;
    private Tween? _liftTween;
    private bool _inputsEnabled;

    public static CameraController instance => Scenes.The<CameraController>()!;

    public CameraPinchZoom? _CameraZoom { get; set; }
    public CameraDragController? _CameraDrag { get; set; }

    /// <summary>The rig that carries the camera. By default the first rig in the scene.</summary>
    public CameraRig VirtualCamera { get => field.Alive() ? field : field = Scenes.Find<CameraRig>()!; set; } = null!;

    public CameraSettingsS0 CameraSettingsSO { get; set; } = new();

    /// <summary>Moves up to this distance, in world units, take the minimum time.</summary>
    public float minMoveDistance { get; set; } = 2;

    /// <summary>Moves from this distance on, in world units, take the maximum time.</summary>
    public float maxMoveDistance { get; set; } = 5;

    public Camera MainCamera => CameraRef.Instance.MainCamera;

    public Vector2 CameraPosition => VirtualCamera.Position;

    public float CameraZoom => _CameraZoom?.Zoom ?? VirtualCamera.OrthographicSize;

    /// <returns>Seconds that the move takes.</returns>
    public float MoveToTarget(
        Vector2 position, float minTimeMoving, float maxTimeMoving, Ease easeType = Ease.Linear, Action? onFinishAction = null)
    {
        Log.Info(("MoveToTarget method, position: " + Text(position) + ", minTimeMoving: " + Text(minTimeMoving) + ", maxTimeMoving: "
            + Text(maxTimeMoving) + ", easeType: " + easeType).SetColor("cyan"));
        // The player can't drag during the move. An earlier move is cancelled, even if the camera is already at the new target.
        _moveTween?.Kill();
        EnableDrag(false);
        var distance = Vector2.Distance(MainCamera.Owner.Transform.WorldPosition, position);
        var part = minMoveDistance == maxMoveDistance
            ? 0 : Math.Clamp((distance - minMoveDistance) / (maxMoveDistance - minMoveDistance), 0, 1);
        var duration = minTimeMoving + (maxTimeMoving - minTimeMoving) * part;
        if (distance < 0.01f)
        {
            EnableDrag(_inputsEnabled);
            onFinishAction?.Invoke();
            return duration;
        }
        var rig = VirtualCamera;
        _moveTween = Tweens.To(rig, () => rig.Position, v => rig.Position = v, position, duration).With(easeType).OnComplete(() =>
        {
            EnableDrag(_inputsEnabled);
            onFinishAction?.Invoke();
            Log.Info("DoMove finished".SetColor("#47DDFA"));
        });
        return duration;
    }

    public float MoveToTarget(
        Transform target, float minTimeMoving, float maxTimeMoving, Ease easeType = Ease.Linear, Action? onFinishAction = null)
    {
        Log.Info("MoveToTarget method 1".SetColor("red"));
        return MoveToTarget(target.WorldPosition, minTimeMoving, maxTimeMoving, easeType, onFinishAction);
    }

    /// <summary>Changes the camera's zoom. The player can't zoom until the change is complete.</summary>
    public void ZoomCamera(float zoom, float timeZooming, Ease easeType = Ease.Linear, Action? onFinishAction = null)
    {
        _zoomTween?.Kill();
        _zoomTween = VirtualCamera.ZoomTo(zoom, timeZooming).With(easeType)
            .OnStart(() => _CameraZoom?.EnableZoom(false))
            .OnComplete(() =>
            {
                _CameraZoom?.EnableZoom(true);
                onFinishAction?.Invoke();
            });
    }

    /// <summary>Moves the camera just far enough to show a point. The paddings around the point are in world units.</summary>
    /// <returns>Seconds that the move takes.</returns>
    public float FocusIfNotVisible(
        Vector2 targetPosition, float minTimeMoving, float maxTimeMoving, float paddingUp = 0, float paddingDown = 0,
        float paddingLeft = 0, float paddingRight = 0, bool centerX = false, bool centerY = false)
    {
        const float bottomMargin = 0.16f; // fraction of the screen's height that the controls at the lower edge cover
        Log.Info(
            ("FocusIfNotVisible method, targetPos: " + Text(targetPosition) + ", minMoveTime: " + Text(minTimeMoving) + ", maxMoveTime: "
            + Text(maxTimeMoving) + ", paddingUp: " + Text(paddingUp)
            + ", paddingDown: " + Text(paddingDown) + ", paddingLeft: " + Text(paddingLeft)
            + ", paddingRight: " + Text(paddingRight) + ", centerX: " + centerX + ", centerY: " + centerY).SetColor("cyan"));
        var view = MainCamera.ToViewport(targetPosition);
        Log.Info("Target Viewport Point: " + Text(view));
        var (h, u) = (GetViewPortHorizontalUnitByWorldUnit(), GetViewPortVerticalUnitByWorldUnit());
        var offset = OffsetFor(view);
        var position = new Vector2(
            centerX ? targetPosition.X : CameraPosition.X + offset.X,
            centerY ? targetPosition.Y : CameraPosition.Y + offset.Y);
        // At the edges of the village, the camera can't reach every position. In this case, positions closer and closer to the target are
        // tried until the target is visible.
        for (var (fifth, desired) = (0, position); fifth <= 5; fifth++)
        {
            var nearer = Vector2.Lerp(desired, targetPosition, fifth / 5f);
            var moved = VirtualCamera.ClampPosition(nearer) - VirtualCamera.ClampPosition(CameraPosition);
            if (OffsetFor(view - moved * new Vector2(h, u)).Length() > 0.01f) continue;
            position = nearer;
            break;
        }
        return MoveToTarget(position, minTimeMoving, maxTimeMoving);

        Vector2 OffsetFor(Vector2 seen) => new(
            (Math.Max(0, seen.X + h * paddingRight - 1) + Math.Min(0, seen.X - h * paddingLeft)) / h,
            (Math.Max(0, seen.Y + u * paddingUp - 1) + Math.Min(0, seen.Y - u * paddingDown - bottomMargin)) / u);
    }

    /// <summary>
    /// Moves the camera just far enough to show an object completely. The object must be inside the view, and not covered by the controls
    /// on the screen. If this is so already, the camera stays.
    /// </summary>
    /// <param name="foot">World position of the object's foot.</param>
    /// <param name="height">Height of the object in world units, including the icons above it.</param>
    /// <param name="keepVisible">World positions that must stay visible. If the move would hide one of them, the camera stays.</param>
    /// <returns>Seconds that the move takes.</returns>
    public float BringIntoView(Vector2 foot, float height, float halfWidth = 0.9f, IEnumerable<Vector2>? keepVisible = null)
    {
        const float air = 0.1f;
        const float far = 99;
        var (seen, view) = (new RectF(foot - new Vector2(halfWidth, 0.2f), foot + new Vector2(halfWidth, height)), MainCamera.View);
        RectF[] hidden =
        [
            new(new(-far), new(view.Min.X, far)), new(new(view.Max.X, -far), new(far)), // everything outside of the view counts as covered
            new(new(-far), new(far, view.Min.Y)), new(new(-far, view.Max.Y), new(far)),
            .. (Scenes.Find<ScreenControls>()?.Bounds ?? []).Select(p => new RectF(MainCamera.ToWorld(p.Min), MainCamera.ToWorld(p.Max))),
        ];
        // When the camera moves to one side, the village moves to the other side of the screen. So the shift on the screen is subtracted.
        var here = VirtualCamera.ClampPosition(CameraPosition);
        var there = here - ShortestMove.IntoView(seen, hidden, air, offset => here - VirtualCamera.ClampPosition(here - offset))
            ?? seen.Center;
        if (keepVisible?.Any(k => Array.Exists(hidden, h => h.Contains(k + here - there))) == true) return 0;
        return Vector2.Distance(here, there) < air ? 0 : MoveToTarget(there, 0.8f, 1.4f);
    }

    /// <summary>
    /// Moves the camera so that a place of the village is visible above the dialogue, which covers the lower half of the screen.
    /// </summary>
    /// <param name="foot">World position of the place. If null, the camera returns to where the player left it.</param>
    public void LiftAboveWords(Vector2? foot)
    {
        const float dialogueHeight = 0.5f;
        // otherwise a drag that has not ended yet would move the camera away from the place
        if (foot != null) _CameraDrag?.RemoveAllFingers();
        var lower = foot is { } at ? (dialogueHeight - MainCamera.ToViewport(at).Y) / GetViewPortVerticalUnitByWorldUnit() : 0;
        _liftTween?.Kill();
        _liftTween =
            Tweens.To(VirtualCamera, () => VirtualCamera.DownwardOffset, v => VirtualCamera.DownwardOffset = v, Math.Max(0, lower), 0.5f);
    }

    public void SetStaticZoom(float zoomTarget) => VirtualCamera.OrthographicSize = zoomTarget;

    public void SetStaticPosition(Vector2 position) => VirtualCamera.Position = position;

    /// <summary>Allows or forbids dragging and zooming by the player. Scripted moves don't change this setting.</summary>
    public void EnableCameraInputs(bool enable)
    {
        _inputsEnabled = enable;
        if (_CameraDrag != null) _CameraDrag.Enabled = enable;
        if (_CameraZoom != null) _CameraZoom.Enabled = enable;
    }

    public void EnableCameraBounds(bool enable) => VirtualCamera.UsesBounds = enable;

    public void PlaySequence(CameraSequence sequence) => PlaySequence(sequence.Sequence);

    /// <summary>Plays the steps one after another.</summary>
    public void PlaySequence(IReadOnlyList<CameraAction> actions)
    {
        if (actions.Count > 0) PlayAction(actions[0], () => PlaySequence([.. actions.Skip(1)]));
    }

    public void PlayAction(CameraAction cameraAction, Action OnActionFinish)
    {
        if (cameraAction.Type == CameraActionType.Zoom)
            ZoomCamera(cameraAction.ZoomTarget, cameraAction.ActionTime, cameraAction.EaseType, OnActionFinish);
        else if (cameraAction.Type == CameraActionType.Move)
        {
            MoveToTarget(cameraAction.Target?.WorldPosition
                ?? cameraAction.Position, cameraAction.minActionTime, cameraAction.ActionTime, cameraAction.EaseType, OnActionFinish);
        }
    }

    public float GetViewPortHorizontalUnitByWorldUnit() =>
        Vector2.Distance(MainCamera.ToViewport(Vector2.UnitX), MainCamera.ToViewport(Vector2.Zero));

    public float GetViewPortVerticalUnitByWorldUnit() =>
        Vector2.Distance(MainCamera.ToViewport(Vector2.UnitY), MainCamera.ToViewport(Vector2.Zero));

    /// <summary>
    /// Sets the zoom and lets the player move the camera. During the main tutorial, the tutorial does both instead, at its end.
    /// </summary>
    protected override void OnStarted()
    {
        var isFree = !GameStates.Is(GameState.MainTutorial);
        // The zoom is set first, because the player's pinches and turns of the wheel start from it.
        if (isFree) SetStaticZoom(CameraSettingsSO.GameplayCameraZoom);
        EnableCameraInputs(isFree);
    }

    private void EnableDrag(bool enable)
    {
        if (_CameraDrag == null) return;
        _CameraDrag.RemoveAllFingers();
        _CameraDrag.Enabled = enable;
    }

    private static string Text(float number) => number.ToString("0.###", CultureInfo.InvariantCulture);

    private static string Text(Vector2 point) => $"({Text(point.X)}, {Text(point.Y)})";
}
