namespace Fernhallow.Narrative;

public enum TimeModifierType
{
    Curve,
    Ease,
}

/// <summary>Something of a scene that the camera can look at closely.</summary>
public interface IFocusTarget
{
    Vector2 FocusPosition { get; }

    FocusSettings FocusSettings { get; }
}

/// <summary>How the camera looks at an activity: how near, from where, and how long it takes to get there.</summary>
public sealed class FocusSettings
{
    public bool useTimeFromCameraData { get; set; } = true;
    public float time { get; set; }
    public bool useTimeCurveModifierFromCameraData { get; set; } = true;
    public TimeModifierType timeModifierType { get; set; }
    public Curve? timeCurveModifier { get; set; } = Curve.Linear;
    public EasingCurves.List timeEaseModifier { get; set; }

    /// <summary>Field of view in degrees; 0 keeps the present one.</summary>
    public float fov { get; set; }

    public CameraDrag.FocusAxis positionAxis { get; set; } = CameraDrag.FocusAxis.X;
    public Vector2 positionOffset { get; set; }
    public CameraDrag.FocusAxis positionResetAxis { get; set; } = CameraDrag.FocusAxis.Everything;

    /// <summary>On the other axes the camera stands upright.</summary>
    public CameraDrag.FocusAxis rotationAxis { get; set; }

    /// <summary>Degrees around the three axes.</summary>
    public Vector3 rotation { get; set; }

    public float Time => useTimeFromCameraData && Zelt.CameraDrag?.Settings is { } camera ? camera.focusTime : time;

    public EasingCurves.List TimeEaseModifier =>
        useTimeCurveModifierFromCameraData && Zelt.CameraDrag?.Settings is { } camera ? camera.focusTimeEaseModifier : timeEaseModifier;

    public float Shape(float way) =>
        !useTimeCurveModifierFromCameraData && timeModifierType == TimeModifierType.Curve && timeCurveModifier != null
            ? timeCurveModifier.Evaluate(way)
            : EasingCurves.GetEaseValue(TimeEaseModifier, way);
}
