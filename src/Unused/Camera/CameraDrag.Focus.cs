using KVR_Framework;

namespace Fernhallow;

/// <summary>Moves the camera close to an activity, and back.</summary>
public sealed partial class CameraDrag
{
    private const float SmallestFieldOfView = 0.1f;

    private KVR_Framework.Tween? smoothMovementTween;
    private Vector2 positionBeforeFocus;
    private FocusSettings? _lastFocus;

    [Flags]
    public enum FocusAxis
    {
        X = 1,
        Y = 2,
        Z = 4,
        Everything = 7,
    }

    public bool Moving { get; private set; }

    public bool Focusing { get; private set; }

    public bool ResettingFocus { get; private set; }

    /// <summary>Whether the camera was moved to an activity with the parameter "modifyProcessing", and wasn't reset since then.</summary>
    public bool ProcessingFocus
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Log.Error($"Processing Focus Changed to {value}");
        }
    }

    public void Focus(NActivityController activity, bool modifyProcessing = false) =>
        Focus(activity.FocusSettings, activity.FocusPosition, modifyProcessing);

    public void Focus(FocusSettings focusSettings, Vector2 targetPosition, bool modifyProcessing = false)
    {
        BeginFocus(focusSettings, modifyProcessing);
        Move(focusSettings.fov, TargetOf(focusSettings, targetPosition), RollOf(focusSettings));
    }

    public void FocusSmoothly(NActivityController activity, bool modifyProcessing = false, Action? onFinish = null) =>
        FocusSmoothly(activity.FocusPosition, activity.FocusSettings, modifyProcessing, onFinish);

    /// <param name="onFinish">Called at the end of the movement, unless another movement has replaced it.</param>
    public void FocusSmoothly(Vector2 targetPosition, FocusSettings focusSettings, bool modifyProcessing = false, Action? onFinish = null)
    {
        BeginFocus(focusSettings, modifyProcessing);
        MoveSmoothly(focusSettings.fov, TargetOf(focusSettings, targetPosition),
            RollOf(focusSettings), focusSettings.Time, focusSettings.Shape, onFinish);
        Focusing = true;
    }

    /// <summary>Moves the camera back to the state before the last focus.</summary>
    /// <param name="positionResetAxis">Axes along which the camera moves. If it is null, the axes of the last focus are used.</param>
    public void ResetToStateBeforeFocus(FocusAxis? positionResetAxis = null)
    {
        ProcessingFocus = false;
        Move(Settings.fov, Chosen(ResetAxis(positionResetAxis), positionBeforeFocus), Settings.rotation.Z);
    }

    /// <summary>Moves the camera back to the state before the last focus, in an animation.</summary>
    /// <inheritdoc cref="ResetToStateBeforeFocus"/>
    /// <param name="positionResetAxis">Axes along which the camera moves. If it is null, the axes of the last focus are used.</param>
    /// <param name="onFinish">Called at the end of the movement.</param>
    public void ResetToStateBeforeFocusSmoothly(FocusAxis? positionResetAxis = null, Action? onFinish = null)
    {
        MoveSmoothly(Settings.fov, Chosen(ResetAxis(positionResetAxis), positionBeforeFocus), Settings.rotation.Z, Settings.focusTime,
            progress => EasingCurves.GetEaseValue(Settings.focusTimeEaseModifier, progress),
            () =>
            {
                ProcessingFocus = false;
                onFinish?.Invoke();
            });
        ResettingFocus = true;
    }

    public void ResetStateWithoutMove() => ProcessingFocus = false;

    /// <inheritdoc cref="UpdateStateToCurrentState"/>
    public void Setup() => UpdateStateToCurrentState();

    /// <summary>Stores the current position, so that <see cref="ResetToStateBeforeFocus"/> returns to it.</summary>
    public void UpdateStateToCurrentState() => positionBeforeFocus = Position;

    private void BeginFocus(FocusSettings settings, bool modifyProcessing)
    {
        UpdateStateToCurrentState();
        _lastFocus = settings;
        if (modifyProcessing) ProcessingFocus = true;
    }

    private Vector2 TargetOf(FocusSettings settings, Vector2 target) => Chosen(settings.positionAxis, target + settings.PositionOffset);

    private static float RollOf(FocusSettings settings) => settings.Rotation.Z;

    private FocusAxis ResetAxis(FocusAxis? given) => given ?? _lastFocus?.positionResetAxis ?? FocusAxis.Everything;

    private Vector2 Chosen(FocusAxis axis, Vector2 target)
    {
        var now = Position;
        return new Vector2(axis.HasFlag(FocusAxis.X) ? target.X : now.X, axis.HasFlag(FocusAxis.Y) ? target.Y : now.Y);
    }

    private void Move(float fov, Vector2 target, float roll)
    {
        StopMoving();
        if (MathF.Abs(fov) >= SmallestFieldOfView) FOV = fov;
        Position = target;
        Rotation = roll;
    }

    private void MoveSmoothly(float fov, Vector2 target, float roll, float seconds, Func<float, float> shape, Action? onFinish)
    {
        StopMoving();
        Moving = true;
        var (startFov, start, startRoll) = (FOV, Position, Rotation);
        var turn = MathF.IEEERemainder(roll - startRoll, 360); // turns in the shorter direction
        if (MathF.Abs(fov) < SmallestFieldOfView) fov = startFov;
        smoothMovementTween = TweenManager.Create(new KVR_Framework.Tween.Config(Owner, "MoveSmoothly", 0, 1, seconds), Easings.All.Linear,
            tween =>
            {
                var progress = shape(tween.Value);
                FOV = startFov + (fov - startFov) * progress;
                Position = Vector2.Lerp(start, target, progress);
                Rotation = startRoll + turn * progress;
            },
            _ =>
            {
                Moving = Focusing = ResettingFocus = false;
                onFinish?.Invoke();
            });
    }

    /// <summary>Stops all movements. A glide after a drag also ends, because it would carry the camera away from its target.</summary>
    private void StopMoving()
    {
        smoothMovementTween?.Stop(KVR_Framework.Tween.StopAction.DoNothing);
        Moving = Focusing = ResettingFocus = false;
        velocity = Vector2.Zero;
    }
}
