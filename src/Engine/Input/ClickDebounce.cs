namespace Fernhallow.Engine;

/// <summary>
/// Detects quick clicks that were meant for an object that has disappeared or changed. When the player clicks quickly at one place, all
/// clicks are meant for the object that was there at the first click. This protects all windows and buttons that open, close or move. The
/// pause between two clicks is measured in real time. The time since a change became visible is measured in
/// <see cref="Time.PresentedSeconds"/>.
/// </summary>
internal static class ClickDebounce
{
    /// <summary>Longest time between the two clicks of a double click, if the system doesn't report double clicks.</summary>
    private const double DoubleClickSeconds = 0.5;

    /// <summary>
    /// Seconds that a player needs at least to react to a change. Clicks that follow each other more quickly are all meant for the first
    /// object.
    /// </summary>
    internal const double RapidClickSeconds = 0.3;

    /// <summary>Seconds after which a player who taps repeatedly has noticed that another object has appeared.</summary>
    private const double RepeatedTapSeconds = 2;

    /// <summary>
    /// Seconds after which a player has noticed a new window. The window may open long after the click, for example when a server answers.
    /// </summary>
    private const double UnseenSeconds = 0.3;

    /// <summary>
    /// Seconds between the player's last look at the target and the press. A finger or mouse can't follow what changes after that.
    /// </summary>
    private const double AimSeconds = 0.15;

    /// <summary>
    /// Seconds between two quick presses that were planned together. The player has chosen both targets before the first press.
    /// </summary>
    private const double PlannedSeconds = 0.2;

    /// <summary>Longest time between the player's last look at the target and the press.</summary>
    internal const double MaxAimSeconds = PlannedSeconds + AimSeconds;

    private const double MaxWaitSeconds = 20;
    private const int ManyTaps = 3;

    /// <summary>Largest distance between two clicks at the same place, as a multiple of <see cref="Touches.TapRadius"/>.</summary>
    private const float StrayFactor = 3;

    private static readonly ResetAtRestart _reset = new(static () => (_last, _lastAccepted, _changeTime) = (default, default, null));

    private static (Vector2 At, double Time, double Seen, int Count) _last;
    // Last click that was not ignored, with the object that it has hit.
    private static (Vector2 At, double Seen, int Count, object? Met, bool IsInWorld) _lastAccepted;
    private static double? _changeTime; // time at which another object has appeared at the position of the last click

    /// <summary>Classifies a press before any handler is called.</summary>
    /// <param name="isDoubleClick">Whether the system reports the press as the second one of a double click.</param>
    internal static void Classify(Finger finger, bool isDoubleClick)
    {
        var isSoon = isDoubleClick || Touches.EventTime - _last.Time <= DoubleClickSeconds;
        finger.Pointer.TapCount = isSoon && AreNear(finger.Position, _last.At) ? _last.Count + 1 : 1;
        finger.HitTarget = TargetAt(finger.Position);
        finger.HitsStaleTarget = HitsStaleTarget(finger.Position, isDoubleClick);
    }

    /// <summary>Whether a press at this position would be meant for an object that has just disappeared or changed.</summary>
    internal static bool HitsStaleTarget(Vector2 position, bool isDoubleClick = false)
    {
        if (!AreNear(position, _lastAccepted.At)) return false;
        var now = Time.PresentedAt(Touches.EventTime);
        var (passed, isCovered) = (now - _lastAccepted.Seen, EventSystem.HidesWorld(position));
        var isFlurry = _lastAccepted.Met != null && now - _last.Seen <= RapidClickSeconds;
        var tapsOn = passed <= RepeatedTapSeconds && (isFlurry || (isCovered && _lastAccepted is { IsInWorld: true, Count: >= ManyTaps }));
        var isSoon = isDoubleClick || passed <= DoubleClickSeconds || tapsOn || (isCovered && now - _changeTime <= UnseenSeconds);
        return isSoon && TargetAt(position) != _lastAccepted.Met && HasChanged;
    }

    /// <summary>
    /// Returns the point at which the player has aimed before pressing this point of the screen. The two points differ if an object has
    /// just moved away; see <see cref="Glide"/>.
    /// </summary>
    internal static Vector2 AimAt(Vector2 position)
    {
        var now = Time.PresentedAt(Touches.EventTime);
        var aimed = (now - _last.Seen <= PlannedSeconds ? _last.Seen : now) - AimSeconds;
        return Layouts.Follow(position, aimed) is { } moved && !EventSystem.IsCoveredOnlyAt(position, moved) ? moved : position;
    }

    internal static void Remember(Finger finger, bool cancelled)
    {
        var (seen, isDrag) = (Time.PresentedAt(Touches.EventTime), finger.Pointer.HasTravelled);
        if (isDrag && !finger.DragsWorldObject)
        {
            (_last, _lastAccepted, _changeTime) = (default, default, null); // a drag doesn't count as the first click of a double click
            return;
        }
        _last = (finger.PressPosition, Touches.EventTime, seen, cancelled || isDrag ? 0 : finger.TapCount);
        // A click right after the drag of an object is ignored, because something else may have appeared under the finger.
        if (isDrag) _lastAccepted = (finger.Position, seen, 0, finger, true);
        else if (!finger.HitsStaleTarget) _lastAccepted =
            (finger.PressPosition, seen, _last.Count, finger.HitTarget, !finger.StartedOverUI);
        if (isDrag || !finger.HitsStaleTarget) _changeTime = null;
    }

    /// <summary>Called once per frame.</summary>
    internal static void Update()
    {
        var awaits = _changeTime == null && _lastAccepted is { IsInWorld: false, Met: not null }
            && Time.PresentedSeconds - _lastAccepted.Seen < MaxWaitSeconds;
        if (awaits && HasChanged) _changeTime = Time.PresentedSeconds;
    }

    private static bool HasChanged => TargetAt(_lastAccepted.At) != _lastAccepted.Met;

    private static bool AreNear(Vector2 a, Vector2 b) => Vector2.Distance(a, b) <= StrayFactor * Touches.TapRadius;

    /// <summary>Returns the object that would react to a tap at this position.</summary>
    private static object? TargetAt(Vector2 position)
    {
        if (EventSystem.Front(AimAt(position)) is { } over) return DebounceGroup.Of(over) ?? EventSystem.PressTarget(over);
        return TapArea.TapTargetAt(position) is { } area ? DebounceGroup.Of(area.Owner) ?? area : null;
    }
}
