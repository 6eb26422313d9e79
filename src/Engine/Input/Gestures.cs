namespace Fernhallow.Engine;

/// <summary>What fingers and wheel did to the world since the last frame. Touches that began over the UI don't count.</summary>
public static class Gestures
{
    private static readonly ResetAtRestart _reset = new(() =>
    {
        IsPanning = false;
        ZoomCenter = default;
        Tapped = null;
        Clear();
    });

    /// <summary>Any finger that was lifted without dragging, also one over the UI. What it tapped has acted already.</summary>
    public static event Action<Finger>? Tapped;

    /// <summary>How far the map is to follow, in pixels of the screen.</summary>
    public static Vector2 Pan { get; private set; }

    /// <summary>A finger moved so far, or a second one came, that no release is a tap any more.</summary>
    public static bool IsPanning { get; private set; }

    /// <summary>Old spread of two fingers ÷ new spread: multiplies the lens size. 1 for none.</summary>
    public static float Pinch { get; private set; } = 1;

    /// <summary>Turns of the wheel outside of the UI; up is positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>The middle between the two fingers, or the mouse when the wheel turned.</summary>
    public static Vector2 ZoomCenter { get; private set; }

    internal static void RaiseTapped(Finger finger) => Tapped.Raise(finger);

    internal static void Clear()
    {
        Pan = Vector2.Zero;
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

    internal static void Begin() => IsPanning |= OnWorld(null).Count > 1;

    internal static void End()
    {
        if (OnWorld(null).Count == 0) IsPanning = false;
    }

    /// <summary>Called before the finger stands at its new place.</summary>
    internal static void Move(Finger finger, Vector2 position)
    {
        var (count, other) = OnWorld(finger);
        if (!finger.DragsWorldObject || other != null) Pan += (position - finger.Position) / count;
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
