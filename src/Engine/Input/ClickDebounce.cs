namespace Fernhallow.Engine;

/// <summary>
/// Clicks that follow each other quickly at one place are all meant for what lay there at the first one, and not for what it has brought or
/// taken away. So nothing that opens, goes or changes its place needs a guard of its own. How quick the hand is tells its own time; whether
/// there was time to look, that of the pictures.
/// </summary>
internal static class ClickDebounce
{
    /// <summary>Seconds from one click to the second of a double click, where the system doesn't tell.</summary>
    private const double DoubleClickSeconds = 0.5;

    /// <summary>Whoever clicks again so soon hasn't looked yet, however many clicks there were.</summary>
    internal const double RapidClickSeconds = 0.3;

    /// <summary>Whoever taps on something, and on, sees later that something else has come there.</summary>
    private const double RepeatedTapSeconds = 2;

    /// <summary>A window that has come so lately, nobody has seen: an answer from far away may come long after the click.</summary>
    private const double UnseenSeconds = 0.3;

    private const double MaxWaitSeconds = 20;
    private const int ManyTaps = 3;

    /// <summary>How far the hand may stray meanwhile, as a multiple of what is still a tap.</summary>
    private const float StrayFactor = 3;

    private static readonly ResetAtRestart _reset = new(static () => (_last, _lastAccepted, _changeTime) = (default, default, null));

    private static (Vector2 At, double Time, double Seen, int Count) _last;
    private static (Vector2 At, double Seen, int Count, object? Met, bool IsInWorld) _lastAccepted; // the last one that was not late
    private static double? _changeTime; // when something else came to lie there

    /// <summary>Looks at a press before anybody is told of it.</summary>
    /// <param name="isDoubleClick">The system calls it the second one of a double click.</param>
    internal static void Classify(Finger finger, bool isDoubleClick)
    {
        var isSoon = isDoubleClick || Touches.EventTime - _last.Time <= DoubleClickSeconds;
        finger.Pointer.TapCount = isSoon && AreNear(finger.Position, _last.At) ? _last.Count + 1 : 1;
        finger.HitTarget = TargetAt(finger.Position);
        finger.HitsStaleTarget = HitsStaleTarget(finger.Position, isDoubleClick);
    }

    /// <summary>Whether a press there would be meant for what lay there before.</summary>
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

    internal static void Remember(Finger finger, bool cancelled)
    {
        var (seen, isDrag) = (Time.PresentedAt(Touches.EventTime), finger.Pointer.HasTravelled);
        if (isDrag && !finger.DragsWorldObject)
        {
            (_last, _lastAccepted, _changeTime) = (default, default, null); // a drag is no first click
            return;
        }
        _last = (finger.PressPosition, Touches.EventTime, seen, cancelled || isDrag ? 0 : finger.TapCount);
        // Whatever has come along with the finger, a second click right after it is not meant for that.
        if (isDrag) _lastAccepted = (finger.Position, seen, 0, finger, true);
        else if (!finger.HitsStaleTarget) _lastAccepted =
            (finger.PressPosition, seen, _last.Count, finger.HitTarget, !finger.StartedOverUI);
        if (isDrag || !finger.HitsStaleTarget) _changeTime = null;
    }

    /// <summary>Once a frame.</summary>
    internal static void Update()
    {
        var awaits = _changeTime == null && _lastAccepted is { IsInWorld: false, Met: not null }
            && Time.PresentedSeconds - _lastAccepted.Seen < MaxWaitSeconds;
        if (awaits && HasChanged) _changeTime = Time.PresentedSeconds;
    }

    private static bool HasChanged => TargetAt(_lastAccepted.At) != _lastAccepted.Met;

    private static bool AreNear(Vector2 a, Vector2 b) => Vector2.Distance(a, b) <= StrayFactor * Touches.TapRadius;

    /// <summary>What answers a tap there.</summary>
    private static object? TargetAt(Vector2 position)
    {
        if (EventSystem.Front(position) is { } over) return DebounceGroup.Of(over) ?? EventSystem.PressTarget(over);
        return TapArea.TapTargetAt(position) is { } area ? DebounceGroup.Of(area.Owner) ?? area : null;
    }
}
