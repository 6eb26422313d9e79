namespace Fernhallow.Engine;

/// <summary>
/// Entry point for all input of fingers and mouse. Positions are in pixels of the screen, counted from the bottom left corner.
/// </summary>
public static class Touches
{
    private const double LockoutSeconds = 0.5;

    private static readonly Pointer _mouse = new();
    private static readonly ResetAtRestart _reset = new(Forget);

    private static bool _mouseSeen;
    private static double _mouseMoved;
    private static (double Until, double AtMost, double Extension) _lockout;

    /// <summary>Largest distance in pixels that a finger may move during a tap.</summary>
    public static float TapRadius => 12 * MathF.Max(0.5f, Screen.Height / 1080f);

    /// <summary>Whether the mouse presses a second, mirrored point while Alt is held. Developers use this to test two fingers.</summary>
    public static bool MirrorsWithAlt { get; set; }

    /// <summary>
    /// Time of the input that is being handled, in real seconds. During a long frame, several inputs may have happened at different times.
    /// If the host sets no time, this is the current time.
    /// </summary>
    public static double EventTime { get => Math.Max(field, Time.RealSeconds); internal set; }

    /// <summary>Time of the last touch, drag or turn of the mouse wheel, in real seconds.</summary>
    public static double LastTime { get; private set; } = double.NegativeInfinity;

    /// <summary>Whether the last touch began on the UI.</summary>
    public static bool WasOverUI { get; private set; }

    /// <summary>Raised for a press after its handlers have run, and for a release before its handlers run.</summary>
    public static event Action<Finger, TouchPhase>? RawTouch;

    /// <summary>
    /// Raised when a tap on the UI has no effect. Receives the control if there is one that can't be used now, otherwise null.
    /// </summary>
    public static event Action<Pointer, Control?>? Missed;

    /// <summary>Handles a touch. All handlers have run when this method returns.</summary>
    /// <param name="isDoubleClick">Whether the system reports the press as the second one of a double click.</param>
    public static void Touch(int finger, TouchPhase phase, Vector2 position, bool isDoubleClick = false)
    {
        if (!PlayerPresence.Report()) return;
        LastTime = EventTime;
        using var _ = new InputScope();
        var down = Fingers.Find(finger);
        if (phase == TouchPhase.Pressed)
        {
            if (down != null) Lift(down, cancelled: true); // the earlier release of this finger was not reported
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

    /// <summary>
    /// Whether a touch or key is being handled at the moment. Changes that happen now are a direct result of the player's input.
    /// </summary>
    public static bool IsHandlingInput => InputScope.Depth > 0;

    /// <summary>Position of the mouse on the screen. Null if there is none.</summary>
    public static Vector2? Mouse => _mouseSeen ? _mouse.Position : null;

    /// <summary>Whether the player has touched nothing and not moved the mouse for this number of seconds.</summary>
    public static bool IsIdleFor(double seconds) =>
        Fingers.Count == 0 && Time.RealSeconds - Math.Max(LastTime, _mouseMoved) >= seconds;

    /// <summary>Sets the position of the mouse, whether its button is pressed or not.</summary>
    public static void Hover(Vector2 position)
    {
        _mouseSeen = true;
        if (position != _mouse.Position)
        {
            PlayerPresence.Report();
            _mouseMoved = EventTime;
        }
        _mouse.Delta = position - _mouse.Position;
        _mouse.Position = position;
        if (Fingers.Count == 0) EventSystem.HoverOver(_mouse.Over = EventSystem.Front(position), _mouse);
    }

    /// <summary>Handles turns of the mouse wheel. Up and right are positive.</summary>
    public static void Wheel(Vector2 position, Vector2 amount)
    {
        if (!PlayerPresence.Report()) return;
        LastTime = EventTime;
        _mouse.Position = position;
        _mouse.Wheel = amount;
        if (!EventSystem.Scroll(_mouse)) Gestures.AddWheel(position, amount.Y);
    }

    /// <summary>Handles two fingers on a touchpad that move apart or together.</summary>
    /// <param name="ratio">Previous distance between the fingers divided by their new distance.</param>
    public static void Pinch(float ratio)
    {
        if (!PlayerPresence.Report()) return;
        LastTime = EventTime;
        var at = Mouse ?? Screen.Size / 2;
        if (Fingers.Count == 0 && !EventSystem.HidesWorld(at)) Gestures.AddPinch(at, ratio);
    }

    /// <summary>Whether a tap at this position would be ignored, because an object has just appeared there.</summary>
    public static bool IsLockedAt(Vector2 position) => Time.PresentedSeconds < _lockout.Until || ClickDebounce.HitsStaleTarget(position);

    /// <summary>
    /// Ignores taps for a moment. Call this when one object has replaced another, so that taps that were meant for the old object don't
    /// reach the new one. The lock lasts somewhat longer if the player keeps tapping quickly.
    /// </summary>
    /// <param name="seconds">Time until a player who was about to tap has noticed the change.</param>
    /// <param name="extension">Seconds for which taps are still ignored after an ignored tap. All ignored taps together prolong the lock by
    /// this time at most.</param>
    public static void LockInput(double seconds = LockoutSeconds, double extension = LockoutSeconds)
    {
        var now = Time.PresentedSeconds;
        var until = Math.Max(_lockout.Until, now + seconds);
        if (now < _lockout.Until) extension = Math.Max(_lockout.Extension, extension); // the new lock must not shorten the old one
        _lockout = (until, Math.Max(_lockout.AtMost, until + extension), extension);
    }

    /// <summary>Cancels all touches, for example when the window loses the focus.</summary>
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
        // a finger that stops sends no event, so its last movement would count again in the next frame
        foreach (var finger in Fingers.Down) finger.Pointer.Delta = Vector2.Zero;
        // Another object may have appeared under a mouse that doesn't move.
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
        pointer.AimPosition = ClickDebounce.AimAt(finger.Position);
        pointer.Over = EventSystem.Front(pointer.AimPosition);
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

    /// <summary>Whether input is ignored now; see <see cref="LockInput"/>. If it is, the lock lasts somewhat longer.</summary>
    internal static bool IsLockedOut()
    {
        var now = Time.PresentedAt(EventTime);
        if (now >= _lockout.Until) return false;
        _lockout.Until = Math.Max(_lockout.Until, Math.Min(now + _lockout.Extension, _lockout.AtMost));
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
        // finds the object again, because another finger may have opened a window there
        if (!cancelled) pointer.Over = EventSystem.Left(pointer);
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
        Gestures.End(cancelled);
        // After its release, a finger is over no object. The mouse keeps its position.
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
        (_mouse.Over, _mouse.Position) = (null, default);
    }
}
