namespace Fernhallow.Engine;

/// <summary>The one entry for fingers and mouse. Positions are pixels of the screen from the bottom left.</summary>
public static class Touches
{
    private const double TapInterval = 0.35;
    private const double Rest = 0.5;

    private static readonly Pointer _mouse = new();
    private static readonly ResetAtRestart _reset = new(Forget);

    private static bool _mouseSeen;
    private static (Vector2 At, double Time, int Count, object? Met) _lastTap;
    private static (double Until, double AtMost) _rest;

    /// <summary>A finger that moves less than this far, in pixels, still taps.</summary>
    public static float TapRadius => 12 * MathF.Max(0.5f, Screen.Height / 1080f);

    /// <summary>For developers: with Alt held the mouse presses a second point, too, opposite the first.</summary>
    public static bool MirrorsWithAlt { get; set; }

    /// <summary>When the player last touched, dragged or turned something, in real seconds.</summary>
    public static double LastTime { get; private set; } = double.NegativeInfinity;

    /// <summary>A finger has come and pressed what it met, or is about to be lifted: nothing has answered to that yet.</summary>
    public static event Action<Finger, TouchPhase>? Felt;

    /// <summary>A tap on the UI met nothing that can answer, or not yet; with the control that can't be used, if it was one.</summary>
    public static event Action<Pointer, Control?>? Missed;

    /// <summary>Acts at once: when it returns, handlers have run and the selection has moved.</summary>
    public static void Touch(int finger, TouchPhase phase, Vector2 position)
    {
        LastTime = Time.RealSeconds;
        var down = Fingers.Find(finger);
        if (phase == TouchPhase.Pressed)
        {
            if (down != null) Lift(down, cancelled: true); // its release was lost
            Press(down = new Finger(finger, position));
            Felt.Raise(down, phase);
        }
        else if (down != null)
        {
            Move(down, position);
            if (phase == TouchPhase.Moved) return;
            Felt.Raise(down, phase);
            Lift(down, phase == TouchPhase.Cancelled);
        }
    }

    /// <summary>Where the mouse is, on the screen; null without one.</summary>
    public static Vector2? Mouse => _mouseSeen ? _mouse.Position : null;

    /// <summary>The mouse is here, pressed or not.</summary>
    public static void Hover(Vector2 position)
    {
        _mouseSeen = true;
        _mouse.Delta = position - _mouse.Position;
        _mouse.Position = position;
        if (Fingers.Count == 0) EventSystem.HoverOver(_mouse.Over = EventSystem.Front(position), _mouse);
    }

    /// <summary>Turns of the wheel, up and right positive.</summary>
    public static void Wheel(Vector2 position, Vector2 amount)
    {
        LastTime = Time.RealSeconds;
        _mouse.Position = position;
        _mouse.Wheel = amount;
        if (!EventSystem.Scroll(_mouse)) Gestures.Turn(position, amount.Y);
    }

    /// <summary>Whether a tap would come too early for what has just opened.</summary>
    internal static bool AwaitsRest => Time.RealSeconds < _rest.Until;

    /// <summary>
    /// Something has come under the finger that must not take the taps meant for what was there before: none counts for a moment, nor, for
    /// somewhat longer, while somebody taps on quickly.
    /// </summary>
    /// <param name="seconds">Until somebody who was about to tap has seen it.</param>
    public static void AwaitRest(double seconds = Rest)
    {
        var until = Math.Max(_rest.Until, Time.RealSeconds + seconds);
        _rest = (until, until + Rest);
    }

    /// <summary>Forgets all fingers, as when the window loses focus.</summary>
    public static void Clear()
    {
        while (Fingers.Count > 0) Lift(Fingers.Down[^1], cancelled: true);
        _mouseSeen = false;
        EventSystem.HoverOver(null, _mouse);
    }

    internal static void EndFrame()
    {
        Gestures.Clear();
        foreach (var finger in Fingers.Down) finger.Pointer.Delta = Vector2.Zero; // one that rests sends nothing
        // What lies under a resting mouse may have changed.
        if (_mouseSeen && Fingers.Count == 0) EventSystem.HoverOver(_mouse.Over = EventSystem.Front(_mouse.Position), _mouse);
    }

    private static void Press(Finger finger)
    {
        FocusKeys.IsVisible = false;
        var pointer = finger.Pointer;
        var repeats = Time.RealSeconds - _lastTap.Time <= TapInterval && Vector2.Distance(_lastTap.At, finger.Position) <= 2 * TapRadius;
        pointer.TapCount = repeats ? _lastTap.Count + 1 : 1;
        pointer.Over = EventSystem.Front(finger.Position);
        finger.StartedOverUI = pointer.Over != null;
        finger.Met = finger.StartedOverUI ? Met(pointer.Over!) : TapArea.Under(finger.Position);
        // The second click of a double click is meant for what was there at the first one, not for what has come to light since.
        finger.IsHasty = IsHasty();
        var isMeant = !finger.IsHasty && (!repeats || finger.Met == _lastTap.Met);
        Fingers.Add(finger);
        if (finger.StartedOverUI)
        {
            if (isMeant) EventSystem.Press(pointer);
            return;
        }
        EventSystem.Selected = null;
        if (EventSystem.Enabled && isMeant) finger.Area = (TapArea?)finger.Met;
        Gestures.Begin();
    }

    private static bool IsHasty()
    {
        var now = Time.RealSeconds;
        if (now >= _rest.Until) return false;
        _rest.Until = Math.Max(_rest.Until, Math.Min(now + Rest, _rest.AtMost));
        return true;
    }

    private static object? Met(SceneObject over) => over.GetAbove<AlikeRow>() ?? (object?)EventSystem.Taker(over);

    private static void Move(Finger finger, Vector2 position)
    {
        var pointer = finger.Pointer;
        if (position == pointer.Position) return;
        if (!finger.StartedOverUI) Gestures.Move(finger, position);
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        pointer.HasTravelled |= Vector2.Distance(position, pointer.PressPosition) > TapRadius;
        pointer.Over = EventSystem.Front(position);
        if (finger.StartedOverUI || finger.Drags != null) EventSystem.Move(pointer);
    }

    private static void Lift(Finger finger, bool cancelled)
    {
        var pointer = finger.Pointer;
        Fingers.Remove(finger);
        _lastTap = (finger.PressPosition, Time.RealSeconds, cancelled || pointer.HasTravelled ? 0 : pointer.TapCount, finger.Met);
        // Whatever has come along with the finger, a second click right after it is not meant for that.
        if (finger.Carries && pointer.HasTravelled) (_lastTap.At, _lastTap.Met) = (finger.Position, finger);
        else if (pointer.HasTravelled) _lastTap.Time = double.NegativeInfinity; // a drag is no first click
        if (!cancelled) pointer.Over = EventSystem.Front(pointer.Position); // another finger may have opened something over it
        if (finger.StartedOverUI)
        {
            var isMissed = !cancelled && pointer is { Clicks: true, HasTravelled: false, Over: not null };
            var asleep = isMissed ? EventSystem.Sleeping(pointer.Over!, out isMissed) : null;
            EventSystem.Lift(pointer, cancelled);
            if (isMissed) Missed.Raise(pointer, asleep);
            else if (finger.IsHasty && !cancelled && pointer is { HasTravelled: false, Over: { } over })
                Missed.Raise(pointer, EventSystem.Handler<IClicked>(over)?.Get<Control>());
        }
        else if (finger.Drags != null && pointer.IsDragging) EventSystem.Lift(pointer, cancelled);
        else if (!cancelled && pointer.Over == null && !Gestures.IsPanning && !pointer.HasTravelled) finger.Area?.Tap(pointer);
        if (!cancelled && !Gestures.IsPanning && !pointer.HasTravelled) Gestures.Tap(finger);
        Gestures.End();
        // A finger that left is over nothing; the mouse is still where it was.
        if (Fingers.Count == 0 && !_mouseSeen) EventSystem.HoverOver(null, pointer);
    }

    private static void Forget()
    {
        (Felt, Missed) = (null, null);
        _rest = default;
        _mouseSeen = false;
        _lastTap = default;
        LastTime = double.NegativeInfinity;
        _mouse.Over = null;
    }
}
