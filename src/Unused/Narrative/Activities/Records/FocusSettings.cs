namespace Fernhallow;

public enum TimeModifierType
{
    Curve,
    Ease,
}

/// <summary>How the camera shows an activity: its field of view, position and rotation, and the duration of its movement.</summary>
public sealed class FocusSettings
{
    public FocusSettings() { }

    /// <summary>Creates settings that differ from those of the camera only in the field of view.</summary>
    public FocusSettings(float fov) => SetDefaults(fov);

    /// <summary>Creates settings with a duration and a curve for the camera's movement.</summary>
    public FocusSettings(float time, Curve curve, float fov, CameraDrag.FocusAxis positionAxis, Vector2 positionOffset = default,
        CameraDrag.FocusAxis positionResetAxis = CameraDrag.FocusAxis.Everything, CameraDrag.FocusAxis rotationAxis = 0,
        Vector3 rotation = default)
        : this(time, EasingCurves.List.Linear, fov, positionAxis, positionOffset, positionResetAxis, rotationAxis, rotation) =>
        (timeModifierType, timeCurveModifier) = (TimeModifierType.Curve, curve);

    /// <summary>Creates settings with a duration and an easing function for the camera's movement.</summary>
    public FocusSettings(float time, EasingCurves.List ease, float fov, CameraDrag.FocusAxis positionAxis, Vector2 positionOffset = default,
        CameraDrag.FocusAxis positionResetAxis = CameraDrag.FocusAxis.Everything, CameraDrag.FocusAxis rotationAxis = 0,
        Vector3 rotation = default)
    {
        (useTimeFromCameraData, useTimeCurveModifierFromCameraData) = (false, false);
        (this.time, timeModifierType, timeEaseModifier, timeCurveModifier, this.fov) = (time, TimeModifierType.Ease, ease, null, fov);
        (this.positionAxis, this.positionOffset, this.positionResetAxis) = (positionAxis, positionOffset, positionResetAxis);
        (this.rotationAxis, this.rotation) = (rotationAxis, rotation);
    }

    public bool useTimeFromCameraData { get; set; } = true;
    public float time { get; set; }
    public bool useTimeCurveModifierFromCameraData { get; set; } = true;
    public TimeModifierType timeModifierType { get; set; }
    public Curve? timeCurveModifier { get; set; } = Curve.Linear;
    public EasingCurves.List timeEaseModifier { get; set; }

    /// <summary>Field of view in degrees. 0 keeps the current one.</summary>
    public float fov { get; set; }

    public CameraDrag.FocusAxis positionAxis { get; set; } = CameraDrag.FocusAxis.X;
    public Vector2 positionOffset { get; set; }
    public CameraDrag.FocusAxis positionResetAxis { get; set; } = CameraDrag.FocusAxis.Everything;

    /// <summary>Axes around which <see cref="rotation"/> turns the camera. The rotation around all others is 0.</summary>
    public CameraDrag.FocusAxis rotationAxis { get; set; }

    /// <summary>Rotation around the three axes in degrees.</summary>
    public Vector3 rotation { get; set; }

    /// <summary>Distance from the activity, on the axes on which the camera moves.</summary>
    public Vector2 PositionOffset => new(On(positionAxis, CameraDrag.FocusAxis.X, positionOffset.X),
        On(positionAxis, CameraDrag.FocusAxis.Y, positionOffset.Y));

    /// <summary>Rotation around the axes that <see cref="rotationAxis"/> allows, in degrees.</summary>
    public Vector3 Rotation => new(On(rotationAxis, CameraDrag.FocusAxis.X, rotation.X),
        On(rotationAxis, CameraDrag.FocusAxis.Y, rotation.Y), On(rotationAxis, CameraDrag.FocusAxis.Z, rotation.Z));

    public float Time => useTimeFromCameraData && Zelt.CameraDrag?.Settings is { } camera ? camera.focusTime : time;

    public EasingCurves.List TimeEaseModifier =>
        useTimeCurveModifierFromCameraData && Zelt.CameraDrag?.Settings is { } camera ? camera.focusTimeEaseModifier : timeEaseModifier;

    public void SetDefaults(float fov)
    {
        (useTimeFromCameraData, useTimeCurveModifierFromCameraData) = (true, true);
        (timeModifierType, timeCurveModifier, timeEaseModifier) = (TimeModifierType.Curve, Curve.Linear, EasingCurves.List.Linear);
        (positionAxis, positionOffset, positionResetAxis) = (CameraDrag.FocusAxis.X, default, CameraDrag.FocusAxis.Everything);
        (rotationAxis, rotation, this.fov) = (0, default, fov);
    }

    public float Shape(float progress) =>
        !useTimeCurveModifierFromCameraData && timeModifierType == TimeModifierType.Curve && timeCurveModifier != null
            ? timeCurveModifier.Evaluate(progress)
            : EasingCurves.GetEaseValue(TimeEaseModifier, progress);

    private static float On(CameraDrag.FocusAxis chosen, CameraDrag.FocusAxis axis, float value) => chosen.HasFlag(axis) ? value : 0;
}
