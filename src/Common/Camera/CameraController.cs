using System.Globalization;

namespace Fernhallow;

/// <summary>Moves, zooms and focuses the village's camera for everybody else.</summary>
public sealed class CameraController : Component
{
    private Tween? _moveTween;
    private Tween? _zoomTween;
    private Tween? _liftTween;
    private bool _inputsEnabled;

    public static CameraController instance => Scenes.The<CameraController>()!;

    public CameraPinchZoom? _CameraZoom { get; set; }
    public CameraDragController? _CameraDrag { get; set; }

    /// <summary>The rig that carries the camera; the first one in the scene unless set.</summary>
    public CameraRig VirtualCamera { get => field.Alive() ? field : field = Scenes.Find<CameraRig>()!; set; } = null!;

    public CameraSettingsS0 CameraSettingsSO { get; set; } = new();

    /// <summary>Up to this way a move takes its shortest time.</summary>
    public float minMoveDistance { get; set; } = 2;

    /// <summary>From this way on a move takes its longest time.</summary>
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
        // No drag may fight the move. A run that is under way ends here, also when there is nowhere to go.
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

    /// <summary>Changes the lens; pinching rests meanwhile.</summary>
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

    /// <summary>Moves only as far as a point needs to be well inside the view. Paddings are units of the world.</summary>
    /// <returns>Seconds that the move takes.</returns>
    public float FocusIfNotVisible(
        Vector2 targetPosition, float minTimeMoving, float maxTimeMoving, float paddingUp = 0, float paddingDown = 0,
        float paddingLeft = 0, float paddingRight = 0, bool centerX = false, bool centerY = false)
    {
        const float bottomMargin = 0.16f; // the controls along the lower edge
        Log.Info(
            ("FocusIfNotVisible method, targetPos: " + Text(targetPosition) + ", minMoveTime: " + Text(minTimeMoving) + ", maxMoveTime: "
            + Text(maxTimeMoving) + ", paddingUp: " + Text(paddingUp)
            + ", paddingDown: " + Text(paddingDown) + ", paddingLeft: " + Text(paddingLeft)
            + ", paddingRight: " + Text(paddingRight) + ", centerX: " + centerX + ", centerY: " + centerY).SetColor("cyan"));
        var view = MainCamera.ToViewport(targetPosition);
        Log.Info("Target Viewport Point: " + Text(view));
        var (h, u) = (GetViewPortHorizontalUnitByWorldUnit(), GetViewPortVerticalUnitByWorldUnit());
        var way = WayFor(view);
        var position = new Vector2(
            centerX ? targetPosition.X : CameraPosition.X + way.X,
            centerY ? targetPosition.Y : CameraPosition.Y + way.Y);
        // At the edges of the village the camera may not go everywhere: then it comes nearer to the target.
        for (var (fifth, wish) = (0, position); fifth <= 5; fifth++)
        {
            var nearer = Vector2.Lerp(wish, targetPosition, fifth / 5f);
            var moved = VirtualCamera.ClampPosition(nearer) - VirtualCamera.ClampPosition(CameraPosition);
            if (WayFor(view - moved * new Vector2(h, u)).Length() > 0.01f) continue;
            position = nearer;
            break;
        }
        return MoveToTarget(position, minTimeMoving, maxTimeMoving);

        Vector2 WayFor(Vector2 seen) => new(
            (Math.Max(0, seen.X + h * paddingRight - 1) + Math.Min(0, seen.X - h * paddingLeft)) / h,
            (Math.Max(0, seen.Y + u * paddingUp - 1) + Math.Min(0, seen.Y - u * paddingDown - bottomMargin)) / u);
    }

    /// <summary>
    /// Shows something whole: within the picture, and beside the controls that lie over it. The camera goes the shortest way, and stays
    /// where nothing is hidden.
    /// </summary>
    /// <param name="foot">Where it stands in the world.</param>
    /// <param name="height">With the signs over it.</param>
    /// <param name="keepVisible">Places that the player sees. If one of them would get lost by the move, the camera stays.</param>
    /// <returns>Seconds that the move takes.</returns>
    public float BringIntoView(Vector2 foot, float height, float halfWidth = 0.9f, IEnumerable<Vector2>? keepVisible = null)
    {
        const float air = 0.1f;
        const float far = 99;
        var (seen, view) = (new RectF(foot - new Vector2(halfWidth, 0.2f), foot + new Vector2(halfWidth, height)), MainCamera.View);
        RectF[] hidden =
        [
            new(new(-far), new(view.Min.X, far)), new(new(view.Max.X, -far), new(far)), // beside the picture
            new(new(-far), new(far, view.Min.Y)), new(new(-far, view.Max.Y), new(far)),
            .. (Scenes.Find<ScreenControls>()?.Bounds ?? []).Select(p => new RectF(MainCamera.ToWorld(p.Min), MainCamera.ToWorld(p.Max))),
        ];
        // What the camera goes to one side, the place goes to the other.
        var here = VirtualCamera.ClampPosition(CameraPosition);
        var there = here - ShortestMove.IntoView(seen, hidden, air, way => here - VirtualCamera.ClampPosition(here - way)) ?? seen.Center;
        if (keepVisible?.Any(k => Array.Exists(hidden, h => h.Contains(k + here - there))) == true) return 0;
        return Vector2.Distance(here, there) < air ? 0 : MoveToTarget(there, 0.8f, 1.4f);
    }

    /// <summary>Lifts a place of the village above the words and answers that cover the lower part of the screen.</summary>
    /// <param name="foot">Nothing lets the camera return to where the player left it.</param>
    public void LiftAboveWords(Vector2? foot)
    {
        const float heightOfWords = 0.5f;
        if (foot != null) _CameraDrag?.RemoveAllFingers(); // a map that still glides would carry it away
        var lower = foot is { } at ? (heightOfWords - MainCamera.ToViewport(at).Y) / GetViewPortVerticalUnitByWorldUnit() : 0;
        _liftTween?.Kill();
        _liftTween =
            Tweens.To(VirtualCamera, () => VirtualCamera.DownwardOffset, v => VirtualCamera.DownwardOffset = v, Math.Max(0, lower), 0.5f);
    }

    public void SetStaticZoom(float zoomTarget) => VirtualCamera.OrthographicSize = zoomTarget;

    public void SetStaticPosition(Vector2 position) => VirtualCamera.Position = position;

    /// <summary>Allows or forbids the player to drag and zoom. Scripted moves leave it as it is.</summary>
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

    /// <summary>The first play holds the map still, and gives it to the player at its end.</summary>
    protected override void OnStarted()
    {
        var isFree = !GameStates.Is(GameState.MainTutorial);
        // Set first: the zoom of the fingers starts from what the lens has when it is switched on.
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
