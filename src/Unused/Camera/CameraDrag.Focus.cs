using KVR_Framework;

namespace Fernhallow;

/// <summary>Looking closely at an activity, and back.</summary>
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

    /// <summary>The story changes the focus now.</summary>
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

    /// <param name="onFinish">Never called when another movement comes before its end.</param>
    public void FocusSmoothly(Vector2 targetPosition, FocusSettings focusSettings, bool modifyProcessing = false, Action? onFinish = null)
    {
        BeginFocus(focusSettings, modifyProcessing);
        MoveSmoothly(focusSettings.fov, TargetOf(focusSettings, targetPosition),
            RollOf(focusSettings), focusSettings.Time, focusSettings.Shape, onFinish);
        Focusing = true;
    }

    /// <summary>Back to where the last focus began, on the axes that it names unless told otherwise.</summary>
    public void ResetToStateBeforeFocus(FocusAxis? positionResetAxis = null)
    {
        ProcessingFocus = false;
        Move(Settings.fov, Chosen(ResetAxis(positionResetAxis), positionBeforeFocus), Settings.rotation.Z);
    }

    /// <inheritdoc cref="ResetToStateBeforeFocus"/>
    public void ResetToStateBeforeFocusSmoothly(FocusAxis? positionResetAxis = null, Action? onFinish = null)
    {
        MoveSmoothly(Settings.fov, Chosen(ResetAxis(positionResetAxis), positionBeforeFocus), Settings.rotation.Z, Settings.focusTime,
            way => EasingCurves.GetEaseValue(Settings.focusTimeEaseModifier, way),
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

    /// <summary>Makes the present position the one to come back to.</summary>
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
        var turn = MathF.IEEERemainder(roll - startRoll, 360); // the shorter way round
        if (MathF.Abs(fov) < SmallestFieldOfView) fov = startFov;
        smoothMovementTween = TweenManager.Create(new KVR_Framework.Tween.Config(Owner, "MoveSmoothly", 0, 1, seconds), Easings.All.Linear,
            tween =>
            {
                var way = shape(tween.Value);
                FOV = startFov + (fov - startFov) * way;
                Position = Vector2.Lerp(start, target, way);
                Rotation = startRoll + turn * way;
            },
            _ =>
            {
                Moving = Focusing = ResettingFocus = false;
                onFinish?.Invoke();
            });
    }

    /// <summary>Also ends a glide, which would carry the camera away from what it looks at.</summary>
    private void StopMoving()
    {
        smoothMovementTween?.Stop(KVR_Framework.Tween.StopAction.DoNothing);
        Moving = Focusing = ResettingFocus = false;
        velocity = Vector2.Zero;
    }
}
