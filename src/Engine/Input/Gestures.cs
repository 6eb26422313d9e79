namespace Fernhallow.Engine;

/// <summary>Gestures of fingers and mouse wheel on the world since the last frame. Touches that began on the UI are not included.</summary>
public static class Gestures
{
    /// <summary>Speed, in pixels per second on a screen with 1080 lines, that a finger may have at the end of a drag without a
    /// <see cref="Flick"/>.</summary>
    private const float SlowRelease = 200;

    private static DragSpeed _speed;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        IsPanning = false;
        _speed = default;
        ZoomCenter = default;
        Tapped = null;
        Clear();
    });

    /// <summary>
    /// Raised when any finger was lifted without dragging, even on the UI. The handlers of the tapped object have run before.
    /// </summary>
    public static event Action<Finger>? Tapped;

    /// <summary>Distance by which the map has to follow the fingers, in pixels of the screen.</summary>
    public static Vector2 Pan { get; private set; }

    /// <summary>
    /// Speed at which the map goes on after the last finger was lifted, in pixels per second. Only set in the frame of the release, and
    /// zero if the finger was slow or had come to rest.
    /// </summary>
    public static Vector2 Flick { get; private set; }

    /// <summary>
    /// Whether lifting a finger no longer counts as a tap, because a finger has moved too far or a second finger has touched the screen.
    /// </summary>
    public static bool IsPanning { get; private set; }

    /// <summary>
    /// Previous distance between two fingers divided by their new distance. Multiply <see cref="Camera.OrthographicSize"/> by this value. 1
    /// if there was no pinch.
    /// </summary>
    public static float Pinch { get; private set; } = 1;

    /// <summary>Turns of the mouse wheel outside of the UI. Positive when it turns up.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Point around which to zoom: the middle between two fingers, or the position of the mouse.</summary>
    public static Vector2 ZoomCenter { get; private set; }

    internal static void RaiseTapped(Finger finger) => Tapped.Raise(finger);

    internal static void Clear()
    {
        Pan = Flick = Vector2.Zero;
        Pinch = 1;
        Wheel = 0;
    }

    internal static void AddWheel(Vector2 position, float amount)
    {
        Wheel += amount;
        ZoomCenter = position;
    }

    internal static void AddPinch(Vector2 position, float ratio)
    {
        Pinch *= ratio;
        ZoomCenter = position;
    }

    internal static void Begin()
    {
        if (OnWorld(null).Count > 1) IsPanning = true;
        else _speed.Reset();
    }

    /// <summary>Ends the gesture if no finger is left on the world.</summary>
    internal static void End(bool cancelled)
    {
        if (OnWorld(null).Count > 0) return;
        if (IsPanning && !cancelled)
        {
            _speed.Update(Vector2.Zero);
            var slow = SlowRelease * Screen.Height / 1080;
            Flick = _speed.Value * MathF.Max(0, 1 - slow / MathF.Max(slow, _speed.Value.Length()));
        }
        IsPanning = false;
    }

    /// <summary>Adds the movement of a finger. Call this before the position of the finger is updated.</summary>
    internal static void Move(Finger finger, Vector2 position)
    {
        var (count, other) = OnWorld(finger);
        if (!finger.DragsWorldObject || other != null)
        {
            var movement = (position - finger.Position) / count;
            Pan += movement;
            _speed.Update(movement);
        }
        if (Vector2.Distance(position, finger.PressPosition) > Touches.TapRadius) IsPanning = true;
        if (other == null) return;
        var before = Vector2.Distance(finger.Position, other.Position);
        var after = Vector2.Distance(position, other.Position);
        if (before < 1 || after < 1) return;
        AddPinch((position + other.Position) / 2, before / after);
    }

    private static (int Count, Finger? Other) OnWorld(Finger? except)
    {
        var count = 0;
        Finger? other = null;
        for (var i = 0; i < Fingers.Count; i++)
        {
            var finger = Fingers.Down[i];
            if (finger.StartedOverUI) continue;
            count++;
            if (finger != except) other ??= finger;
        }
        return (count, other);
    }
}
