/*
 * Attaches camera settings to scene and activity data from outside, through extension properties
 * over two weak tables. An entry is found by the identity of the data object and doesn't keep that
 * object alive, so the settings vanish with it. The activity properties share one Focus entry, and
 * the controller's FocusSettings reaches the same entry through its data.
 */
using System.Runtime.CompilerServices;

namespace Fernhallow;

/// <summary>Adds settings for the camera to scenes and activities. Only story scenes need them.</summary>
public static class StageExtensions
{
    private static readonly ConditionalWeakTable<NActivityData, Focus> _focus = [];
    private static readonly ConditionalWeakTable<NSceneData, CameraSettings> _cameras = [];

    extension(NSceneData scene)
    {
        public CameraSettings cameraSettings
        {
            // The first read creates default settings and stores them, so later reads return the
            // same object and changes made to it last.
            get => _cameras.GetOrCreateValue(scene);
            set => _cameras.AddOrUpdate(scene, value);
        }
    }

    extension(NActivityData activity)
    {
        public FocusSettings focusSettings
        {
            get => _focus.GetOrCreateValue(activity).Settings;
            set => _focus.GetOrCreateValue(activity).Settings = value;
        }

        public float focusZoomPercent
        {
            get => _focus.GetOrCreateValue(activity).ZoomPercent;
            set => _focus.GetOrCreateValue(activity).ZoomPercent = value;
        }

        public CameraDrag.FocusAxis focusAxis
        {
            get => _focus.GetOrCreateValue(activity).Axis;
            set => _focus.GetOrCreateValue(activity).Axis = value;
        }

        public CameraDrag.FocusAxis focusResetAxis
        {
            get => _focus.GetOrCreateValue(activity).ResetAxis;
            set => _focus.GetOrCreateValue(activity).ResetAxis = value;
        }
    }

    extension(NActivityController activity)
    {
        public Vector2 FocusPosition => activity.Owner.Transform.WorldPosition;

        public FocusSettings FocusSettings => activity.data.focusSettings;
    }

    /// <summary>
    /// GetOrCreateValue builds it without arguments, so these initial values apply to an activity
    /// with no settings, such as a zoom of 50.
    /// </summary>
    private sealed class Focus
    {
        internal FocusSettings Settings { get; set; } = new();
        internal float ZoomPercent { get; set; } = 50;
        internal CameraDrag.FocusAxis Axis { get; set; } = CameraDrag.FocusAxis.Everything;
        internal CameraDrag.FocusAxis ResetAxis { get; set; } = CameraDrag.FocusAxis.Everything;
    }
}
