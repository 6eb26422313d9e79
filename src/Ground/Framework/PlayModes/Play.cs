namespace Fernhallow;

/// <summary>
/// The one answer to "who has the player?" and "may the player do this now?": <c>if (!Play.Allows(Act.TapWorld)) return;</c>
/// Whoever wants the player's attention enters a mode, <c>using (Play.Enter(PlayMode.Story, this))</c> inside a routine or
/// <c>_mode = Play.Enter(…)</c> until <c>_mode.Dispose()</c>. It ends by itself when its component is switched off or destroyed.
/// </summary>
public static class Play
{
    /// <summary>Seconds in which nobody has the player: a window that closes may lead to the next one, and a hand is still on its
    /// way.</summary>
    private const float Breath = 0.4f;

    /// <summary>Seconds without a touch, after which whatever comes by itself takes nobody's next tap.</summary>
    private const float Rest = 0.8f;

    /// <summary>Seconds between two touches of quick hands. What comes later than that after a touch, nobody has asked for.</summary>
    private const float Gap = 0.25f;

    /// <summary>Seconds without a touch, after which somebody has stopped for a while.</summary>
    private const float Pause = 3;

    /// <summary>Who touches nothing for so many seconds isn't about to: only then may the camera move by itself.</summary>
    private const float Idleness = 15;

    /// <summary>For so many seconds of free play without such a pause others wait for the hands, and no longer.</summary>
    private const float LongestPatience = 25;

    private static readonly List<Entry> _entries = [];
    private static readonly ResetAtRestart _reset = new(() =>
    {
        _entries.Clear();
        _tapped = 0;
    });

    private static float _tapped;

    /// <summary>All that hold now.</summary>
    public static PlayMode Modes
    {
        get
        {
            var modes = PlayMode.Free;
            foreach (var entry in _entries)
            {
                if (entry.IsOn) modes |= entry.Mode;
            }
            return modes;
        }
    }

    /// <summary>
    /// Whether nobody has the player, nobody had a moment ago, and the hands rest. Whoever begins by itself waits for it, then enters a
    /// mode at once, so that the next one waits on:
    /// <c>yield return Wait.Until(static () => Play.IsCalm); using (Play.Enter(PlayMode.Occupied, this)) { … }</c>
    /// </summary>
    public static bool IsCalm => IsCalmFor(null) && HaveHandsRested(Rest);

    /// <summary>The same, whatever the hands do, for somebody who has the player already or belongs to what has.</summary>
    /// <param name="holder">Its own modes don't count.</param>
    /// <param name="within">Nor do these: a step of a lesson must not wait for the end of the lesson.</param>
    public static bool IsCalmFor(Component? holder, PlayMode within = PlayMode.Free)
    {
        foreach (var entry in _entries)
        {
            if (entry.Teller != holder && (entry.Mode & ~within) != 0 && (entry.IsOn || entry.LastOn > Time.RealSeconds - Breath))
                return false;
        }
        return true;
    }

    /// <summary>Whether the player only watches, so that the camera can show what lies aside.</summary>
    public static bool IsWatched => Modes == PlayMode.Free && Fingers.Count == 0 && Time.RealSeconds - Touches.LastTime > Idleness;

    /// <summary>Whether nothing was touched for so long, up to three seconds; sooner or later also for those who never rest.</summary>
    public static bool HaveHandsRested(float seconds) => Fingers.Count == 0
        && Time.RealSeconds - Touches.LastTime >= (_tapped > LongestPatience ? Gap : seconds);

    /// <summary>
    /// For every window and question that opens, and for what comes to light when one goes. If that happens by itself in the village, the
    /// first taps are meant for what was there. What the player asks for answers a touch or a key, comes right after a press on another
    /// window, or while a finger holds something.
    /// </summary>
    internal static void ComeUp()
    {
        var isFresh = Time.RealSeconds - Touches.LastTime < Gap;
        var isAskedFor = Touches.IsAnswered || (isFresh ? Touches.WasOverUI : Fingers.Count > 0);
        if (Scenes.The<PlayWatch>() != null && !isAskedFor) Touches.AwaitRest();
    }

    public static bool Is(PlayMode mode)
    {
        foreach (var entry in _entries)
        {
            if ((entry.Mode & mode) != 0 && entry.IsOn) return true;
        }
        return false;
    }

    /// <summary>Whether none of the present modes forbids it.</summary>
    public static bool Allows(Act act) => !Is(Forbidding(act));

    /// <summary>Begins a mode until the result is disposed, or its component switched off or destroyed.</summary>
    public static Listening Enter(PlayMode mode, Component holder)
    {
        var isActive = holder is { Enabled: true, Owner.ActiveInScene: true };
        if (!isActive) Log.Error($"{holder} is not active and can't hold the mode {mode}."); // nothing would end it
        return isActive ? Keep(holder, new Entry(mode, holder, null), whileEnabled: true) : holder.Listen<Entry>(null, Add, End);
    }

    /// <summary>For a state that its component keeps anyway: the mode holds whenever the function says so.</summary>
    public static void Follow(PlayMode mode, Component teller, Func<bool> isOn) =>
        Keep(teller, new Entry(mode, teller, isOn), whileEnabled: false);

    /// <summary>Once a frame, or nobody would know how long it has been calm.</summary>
    internal static void Look()
    {
        _entries.RemoveAll(static e => e.HasEnded && e.LastOn < Time.RealSeconds - Breath);
        foreach (var entry in _entries)
        {
            if (entry.IsOn) entry.LastOn = Time.RealSeconds;
        }
        if (Modes is not (PlayMode.Free or PlayMode.Explained)) return;
        _tapped = Time.RealSeconds - Touches.LastTime > Pause ? 0 : _tapped + Time.UnscaledDelta;
    }

    private static PlayMode Forbidding(Act act) => act switch
    {
        Act.TapWorld => PlayMode.Placing | PlayMode.Story | PlayMode.Photo,
        Act.Stir => PlayMode.Placing | PlayMode.Story,
        Act.UseFeature => PlayMode.Placing | PlayMode.Taught | PlayMode.Story | PlayMode.Photo,
        Act.TapSign => PlayMode.Placing | PlayMode.Taught | PlayMode.Story | PlayMode.Photo,
        Act.PickCrop => PlayMode.Taught | PlayMode.Shown | PlayMode.Story | PlayMode.Photo,
        Act.MoveBuilding =>
            PlayMode.Placing | PlayMode.Taught | PlayMode.Shown | PlayMode.Story | PlayMode.Photo | PlayMode.Occupied,
        Act.PlaceByTap => PlayMode.Taught | PlayMode.Story | PlayMode.Photo,
        Act.Sell => PlayMode.Shown | PlayMode.Story | PlayMode.Photo | PlayMode.Occupied,
        Act.Leave => PlayMode.Placing | PlayMode.Story | PlayMode.Photo,
        _ => throw new ArgumentOutOfRangeException(nameof(act), act, null),
    };

    private static Listening Keep(Component holder, Entry entry, bool whileEnabled) => holder.Listen(entry, Add, End, whileEnabled);

    private static void Add(Entry entry) => _entries.Add(entry);

    /// <summary>It is kept for a moment, as somebody had the player just now.</summary>
    private static void End(Entry entry)
    {
        if (entry.IsOn) entry.LastOn = Time.RealSeconds;
        entry.HasEnded = true;
    }

    private sealed class Entry(PlayMode mode, Component teller, Func<bool>? isOn)
    {
        internal PlayMode Mode => mode;
        internal Component Teller => teller;
        internal bool IsOn => !HasEnded && !teller.Destroyed && isOn?.Invoke() != false;
        internal bool HasEnded { get; set; }
        internal double LastOn { get; set; } = double.NegativeInfinity;
    }
}
