namespace Fernhallow.Engine;

/// <summary>
/// Clicks that follow each other quickly at one place are all meant for what lay there at the first one, and not for what it has brought or
/// taken away. So nothing that opens, goes or changes its place needs a guard of its own. How quick the hand is tells its own time; whether
/// there was time to look, that of the pictures.
/// </summary>
internal static class QuickHands
{
    /// <summary>Seconds from one click to the second of a double click, where the system doesn't tell.</summary>
    private const double DoubleClick = 0.5;

    /// <summary>Whoever clicks again so soon hasn't looked yet, however many clicks there were.</summary>
    internal const double Flurry = 0.3;

    /// <summary>Whoever taps on something, and on, sees later that something else has come there.</summary>
    private const double TappingOn = 2;

    /// <summary>A window that has come so lately, nobody has seen: an answer from far away may come long after the click.</summary>
    private const double Unseen = 0.3;

    private const double LongestWait = 20;
    private const int ManyTaps = 3;

    /// <summary>How far the hand may stray meanwhile, as a multiple of what is still a tap.</summary>
    private const float Stray = 3;

    private static readonly ResetAtRestart _reset = new(static () => (_last, _meant, _changed) = (default, default, null));

    private static (Vector2 At, double Time, double Seen, int Count) _last;
    private static (Vector2 At, double Seen, int Count, object? Met, bool IsInWorld) _meant; // the last one that was not late
    private static double? _changed; // when something else came to lie there

    /// <summary>Looks at a press before anybody is told of it.</summary>
    /// <param name="isSecond">The system calls it the second one of a double click.</param>
    internal static void Judge(Finger finger, bool isSecond)
    {
        var isSoon = isSecond || Touches.Now - _last.Time <= DoubleClick;
        finger.Pointer.TapCount = isSoon && AreNear(finger.Position, _last.At) ? _last.Count + 1 : 1;
        finger.Met = Met(finger.Position);
        finger.IsLate = IsLate(finger.Position, isSecond);
    }

    /// <summary>Whether a press there would be meant for what lay there before.</summary>
    internal static bool IsLate(Vector2 at, bool isSecond = false)
    {
        if (!AreNear(at, _meant.At)) return false;
        var now = Time.SeenAt(Touches.Now);
        var (passed, isCovered) = (now - _meant.Seen, EventSystem.HidesWorld(at));
        var isFlurry = _meant.Met != null && now - _last.Seen <= Flurry;
        var tapsOn = passed <= TappingOn && (isFlurry || (isCovered && _meant is { IsInWorld: true, Count: >= ManyTaps }));
        var isSoon = isSecond || passed <= DoubleClick || tapsOn || (isCovered && now - _changed <= Unseen);
        return isSoon && Met(at) != _meant.Met && HasChanged;
    }

    internal static void Remember(Finger finger, bool cancelled)
    {
        var (seen, isDrag) = (Time.SeenAt(Touches.Now), finger.Pointer.HasTravelled);
        if (isDrag && !finger.Carries)
        {
            (_last, _meant, _changed) = (default, default, null); // a drag is no first click
            return;
        }
        _last = (finger.PressPosition, Touches.Now, seen, cancelled || isDrag ? 0 : finger.TapCount);
        // Whatever has come along with the finger, a second click right after it is not meant for that.
        if (isDrag) _meant = (finger.Position, seen, 0, finger, true);
        else if (!finger.IsLate) _meant = (finger.PressPosition, seen, _last.Count, finger.Met, !finger.StartedOverUI);
        if (isDrag || !finger.IsLate) _changed = null;
    }

    /// <summary>Once a frame.</summary>
    internal static void Watch()
    {
        var awaits = _changed == null && _meant is { IsInWorld: false, Met: not null } && Time.SeenSeconds - _meant.Seen < LongestWait;
        if (awaits && HasChanged) _changed = Time.SeenSeconds;
    }

    private static bool HasChanged => Met(_meant.At) != _meant.Met;

    private static bool AreNear(Vector2 a, Vector2 b) => Vector2.Distance(a, b) <= Stray * Touches.TapRadius;

    /// <summary>What answers a tap there.</summary>
    private static object? Met(Vector2 at)
    {
        if (EventSystem.Front(at) is { } over) return Alike.Of(over) ?? EventSystem.Taker(over);
        return TapArea.Under(at) is { } area ? Alike.Of(area.Owner) ?? area : null;
    }
}
