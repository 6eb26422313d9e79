namespace Fernhallow.Engine;

/// <summary>The one entry for fingers and mouse. Positions are pixels of the screen from the bottom left.</summary>
public static class Touches
{
    private const double LockoutSeconds = 0.5;

    private static readonly Pointer _mouse = new();
    private static readonly ResetAtRestart _reset = new(Forget);

    private static bool _mouseSeen;
    private static double _mouseMoved;
    private static (double Until, double AtMost) _lockout;

    /// <summary>A finger that moves less than this far, in pixels, still taps.</summary>
    public static float TapRadius => 12 * MathF.Max(0.5f, Screen.Height / 1080f);

    /// <summary>For developers: with Alt held the mouse presses a second point, too, opposite the first.</summary>
    public static bool MirrorsWithAlt { get; set; }

    /// <summary>When what comes now has happened, in real seconds: a frame may last long, and bring many touches at its end. Where nobody
    /// tells, it is now.</summary>
    public static double EventTime { get => Math.Max(field, Time.RealSeconds); internal set; }

    /// <summary>When the player last touched, dragged or turned something, in real seconds.</summary>
    public static double LastTime { get; private set; } = double.NegativeInfinity;

    /// <summary>That touch began over the UI.</summary>
    public static bool WasOverUI { get; private set; }

    /// <summary>A finger has come and pressed what it met, or is about to be lifted: nothing has answered to that yet.</summary>
    public static event Action<Finger, TouchPhase>? RawTouch;

    /// <summary>A tap on the UI met nothing that can answer, or not yet; with the control that can't be used, if it was one.</summary>
    public static event Action<Pointer, Control?>? Missed;

    /// <summary>Acts at once: when it returns, handlers have run and the selection has moved.</summary>
    /// <param name="isDoubleClick">The system calls this press the second one of a double click.</param>
    public static void Touch(int finger, TouchPhase phase, Vector2 position, bool isDoubleClick = false)
    {
        LastTime = EventTime;
        using var _ = new InputScope();
        var down = Fingers.Find(finger);
        if (phase == TouchPhase.Pressed)
        {
            if (down != null) Lift(down, cancelled: true); // its release was lost
            Press(down = new Finger(finger, position), isDoubleClick);
            RawTouch.Raise(down, phase);
        }
        else if (down != null)
        {
            Move(down, position);
            if (phase == TouchPhase.Moved) return;
            RawTouch.Raise(down, phase);
            Lift(down, phase == TouchPhase.Cancelled);
        }
    }

    /// <summary>What happens now follows a touch or a key at once, so the player has meant it.</summary>
    public static bool IsHandlingInput => InputScope.Depth > 0;

    /// <summary>Where the mouse is, on the screen; null without one.</summary>
    public static Vector2? Mouse => _mouseSeen ? _mouse.Position : null;

    /// <summary>Whether for so many seconds nothing was touched, and the mouse hasn't moved either: no hand is on its way.</summary>
    public static bool IsIdleFor(double seconds) =>
        Fingers.Count == 0 && Time.RealSeconds - Math.Max(LastTime, _mouseMoved) >= seconds;

    /// <summary>The mouse is here, pressed or not.</summary>
    public static void Hover(Vector2 position)
    {
        _mouseSeen = true;
        if (position != _mouse.Position) _mouseMoved = EventTime;
        _mouse.Delta = position - _mouse.Position;
        _mouse.Position = position;
        if (Fingers.Count == 0) EventSystem.HoverOver(_mouse.Over = EventSystem.Front(position), _mouse);
    }

    /// <summary>Turns of the wheel, up and right positive.</summary>
    public static void Wheel(Vector2 position, Vector2 amount)
    {
        LastTime = EventTime;
        _mouse.Position = position;
        _mouse.Wheel = amount;
        if (!EventSystem.Scroll(_mouse)) Gestures.AddWheel(position, amount.Y);
    }

    /// <summary>Two fingers on a touchpad moved apart, or together.</summary>
    /// <param name="ratio">Their old spread ÷ the new one.</param>
    public static void Pinch(float ratio)
    {
        LastTime = EventTime;
        var at = Mouse ?? Screen.Size / 2;
        if (Fingers.Count == 0 && !EventSystem.HidesWorld(at)) Gestures.AddPinch(at, ratio);
    }

    /// <summary>Whether a tap there would come too early for what has just opened.</summary>
    public static bool IsLockedAt(Vector2 position) => Time.PresentedSeconds < _lockout.Until || ClickDebounce.HitsStaleTarget(position);

    /// <summary>
    /// Something has come under the finger that must not take the taps meant for what was there before: none counts for a moment, nor, for
    /// somewhat longer, while somebody taps on quickly.
    /// </summary>
    /// <param name="seconds">Until somebody who was about to tap has seen it.</param>
    public static void LockInput(double seconds = LockoutSeconds)
    {
        var until = Math.Max(_lockout.Until, Time.PresentedSeconds + seconds);
        _lockout = (until, until + LockoutSeconds);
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
        ClickDebounce.Update();
        foreach (var finger in Fingers.Down) finger.Pointer.Delta = Vector2.Zero; // one that rests sends nothing
        // What lies under a resting mouse may have changed.
        if (_mouseSeen && Fingers.Count == 0) EventSystem.HoverOver(_mouse.Over = EventSystem.Front(_mouse.Position), _mouse);
    }

    internal readonly struct InputScope : IDisposable
    {
        public InputScope() => Depth++;

        internal static int Depth { get; private set; }

        public void Dispose() => Depth--;
    }

    private static void Press(Finger finger, bool isDoubleClick)
    {
        FocusKeys.IsVisible = false;
        var pointer = finger.Pointer;
        pointer.Over = EventSystem.Front(finger.Position);
        finger.StartedOverUI = pointer.Over != null;
        ClickDebounce.Classify(finger, isDoubleClick);
        finger.IsLockedOut = IsLockedOut();
        var isMeant = !finger.IsLockedOut && !finger.HitsStaleTarget;
        WasOverUI = finger.StartedOverUI;
        Fingers.Add(finger);
        if (finger.StartedOverUI)
        {
            EventSystem.Press(pointer, isMeant);
            return;
        }
        EventSystem.Selected = null;
        if (EventSystem.Enabled && isMeant) finger.TapArea = TapArea.TapTargetAt(finger.Position);
        Gestures.Begin();
    }

    private static bool IsLockedOut()
    {
        var now = Time.PresentedAt(EventTime);
        if (now >= _lockout.Until) return false;
        _lockout.Until = Math.Max(_lockout.Until, Math.Min(now + LockoutSeconds, _lockout.AtMost));
        return true;
    }

    private static void Move(Finger finger, Vector2 position)
    {
        var pointer = finger.Pointer;
        if (position == pointer.Position) return;
        if (!finger.StartedOverUI) Gestures.Move(finger, position);
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        pointer.HasTravelled |= Vector2.Distance(position, pointer.PressPosition) > TapRadius;
        pointer.Over = EventSystem.Front(position);
        if (finger.StartedOverUI || finger.DragTarget != null) EventSystem.Move(pointer);
    }

    private static void Lift(Finger finger, bool cancelled)
    {
        var pointer = finger.Pointer;
        Fingers.Remove(finger);
        ClickDebounce.Remember(finger, cancelled);
        if (!cancelled) pointer.Over = EventSystem.Left(pointer); // another finger may have opened something over it
        if (finger.StartedOverUI)
        {
            var isMissed = !cancelled && pointer is { CanClick: true, HasTravelled: false, Over: not null };
            var asleep = isMissed ? EventSystem.DisabledControlAt(pointer.Over!, out isMissed) : null;
            EventSystem.Lift(pointer, cancelled);
            if (isMissed) Missed.Raise(pointer, asleep);
            else if (finger.IsLockedOut && !cancelled && pointer is { HasTravelled: false, Over: { } over })
                Missed.Raise(pointer, EventSystem.Handler<IClicked>(over)?.Get<Control>());
        }
        else if (finger.DragTarget != null && pointer.IsDragging) EventSystem.Lift(pointer, cancelled);
        else if (!cancelled && pointer.Over == null && !Gestures.IsPanning && !pointer.HasTravelled) finger.TapArea?.Tap(pointer);
        if (!cancelled && !Gestures.IsPanning && !pointer.HasTravelled) Gestures.RaiseTapped(finger);
        Gestures.End();
        // A finger that left is over nothing; the mouse is still where it was.
        if (Fingers.Count == 0 && !_mouseSeen) EventSystem.HoverOver(null, pointer);
    }

    private static void Forget()
    {
        (RawTouch, Missed) = (null, null);
        _lockout = default;
        _mouseSeen = false;
        WasOverUI = false;
        _mouseMoved = EventTime = 0;
        LastTime = double.NegativeInfinity;
        _mouse.Over = null;
    }
}
