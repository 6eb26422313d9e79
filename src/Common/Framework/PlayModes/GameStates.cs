namespace Fernhallow;

/// <summary>
/// The one answer to "who has the player?" and "may the player do this now?": <c>if (!GameStates.Allows(PlayerAction.TapWorld)) return;</c>
/// Whoever wants the player's attention enters a mode, <c>using (GameStates.Enter(GameState.Story, this))</c> inside a routine or
/// <c>_mode = GameStates.Enter(…)</c> until <c>_mode.Dispose()</c>. It ends by itself when its component is switched off or destroyed.
/// </summary>
public static class GameStates
{
    /// <summary>Seconds in which nobody has the player: a window that closes may lead to the next one, and a hand is still on its
    /// way.</summary>
    private const float SettleSeconds = 0.4f;

    /// <summary>Seconds without a touch, after which whatever comes by itself takes nobody's next tap.</summary>
    private const float IdleSeconds = 0.8f;

    /// <summary>Seconds between two touches of quick hands. What comes later than that after a touch, nobody has asked for.</summary>
    private const float QuickTapSeconds = 0.25f;

    /// <summary>Seconds without a touch, after which somebody has stopped for a while.</summary>
    private const float PauseSeconds = 3;

    /// <summary>Who touches nothing for so many seconds isn't about to: only then may the camera move by itself.</summary>
    private const float LongIdleSeconds = 15;

    /// <summary>For so many seconds of free play without such a pause others wait for the hands, and no longer.</summary>
    private const float MaxWaitSeconds = 25;

    private static readonly List<Entry> _entries = [];
    private static readonly ResetAtRestart _reset = new(() =>
    {
        _entries.Clear();
        _busySeconds = 0;
    });

    private static float _busySeconds;

    /// <summary>All that hold now.</summary>
    public static GameState Current
    {
        get
        {
            var modes = GameState.Free;
            foreach (var entry in _entries)
            {
                if (entry.IsOn) modes |= entry.State;
            }
            return modes;
        }
    }

    /// <summary>
    /// Whether nobody has the player, nobody had a moment ago, and the hands rest. Whoever begins by itself waits for it, then enters a
    /// mode at once, so that the next one waits on:
    /// <c>yield return Wait.Until(static () => GameStates.CanInterrupt); using (GameStates.Enter(GameState.Modal, this)) { … }</c>
    /// </summary>
    public static bool CanInterrupt => CanInterruptFor(null) && NoInputFor(IdleSeconds);

    /// <summary>The same, whatever the hands do, for somebody who has the player already or belongs to what has.</summary>
    /// <param name="holder">Its own modes don't count.</param>
    /// <param name="ignored">Nor do these: a step of a lesson must not wait for the end of the lesson.</param>
    public static bool CanInterruptFor(Component? holder, GameState ignored = GameState.Free)
    {
        foreach (var entry in _entries)
        {
            if (entry.Holder != holder && (entry.State & ~ignored) != 0 && (entry.IsOn || entry.LastOn > Time.RealSeconds - SettleSeconds))
                return false;
        }
        return true;
    }

    /// <summary>Whether the player only watches, so that the camera can show what lies aside.</summary>
    public static bool IsPlayerIdle =>
        Current == GameState.Free && Fingers.Count == 0 && Time.RealSeconds - Touches.LastTime > LongIdleSeconds;

    /// <summary>Whether nothing was touched for so long, up to three seconds; sooner or later also for those who never rest.</summary>
    public static bool NoInputFor(float seconds) => Fingers.Count == 0
        && Time.RealSeconds - Touches.LastTime >= (_busySeconds > MaxWaitSeconds ? QuickTapSeconds : seconds);

    /// <summary>
    /// For every window and question that opens, and for what comes to light when one goes. If that happens by itself in the village, the
    /// first taps are meant for what was there. What the player asks for answers a touch or a key, comes right after a press on another
    /// window, or while a finger holds something.
    /// </summary>
    internal static void GuardTaps()
    {
        var isFresh = Time.RealSeconds - Touches.LastTime < QuickTapSeconds;
        var isAskedFor = Touches.IsHandlingInput || (isFresh ? Touches.WasOverUI : Fingers.Count > 0);
        if (Scenes.The<GameStatesUpdater>() != null && !isAskedFor) Touches.LockInput();
    }

    public static bool Is(GameState state)
    {
        foreach (var entry in _entries)
        {
            if ((entry.State & state) != 0 && entry.IsOn) return true;
        }
        return false;
    }

    /// <summary>Whether none of the present modes forbids it.</summary>
    public static bool Allows(PlayerAction action) => !Is(StatesForbidding(action));

    /// <summary>Begins a mode until the result is disposed, or its component switched off or destroyed.</summary>
    public static Subscription Enter(GameState state, Component holder)
    {
        var isActive = holder is { Enabled: true, Owner.ActiveInScene: true };
        if (!isActive) Log.Error($"{holder} is not active and can't hold the mode {state}."); // nothing would end it
        return isActive ? Register(holder, new Entry(state, holder, null), whileEnabled: true) : holder.Listen<Entry>(null, Add, End);
    }

    /// <summary>For a state that its component keeps anyway: the mode holds whenever the function says so.</summary>
    public static void EnterWhile(GameState state, Component holder, Func<bool> isActive) =>
        Register(holder, new Entry(state, holder, isActive), whileEnabled: false);

    /// <summary>Once a frame, or nobody would know how long it has been calm.</summary>
    internal static void Update()
    {
        _entries.RemoveAll(static e => e.HasEnded && e.LastOn < Time.RealSeconds - SettleSeconds);
        foreach (var entry in _entries)
        {
            if (entry.IsOn) entry.LastOn = Time.RealSeconds;
        }
        if (Current is not (GameState.Free or GameState.TutorialPending)) return;
        _busySeconds = Time.RealSeconds - Touches.LastTime > PauseSeconds ? 0 : _busySeconds + Time.UnscaledDelta;
    }

    private static GameState StatesForbidding(PlayerAction action) => action switch
    {
        PlayerAction.TapWorld => GameState.Placing | GameState.Story | GameState.Photo,
        PlayerAction.TriggerReaction => GameState.Placing | GameState.Story,
        PlayerAction.UseFeature => GameState.Placing | GameState.MainTutorial | GameState.Story | GameState.Photo,
        PlayerAction.TapSign => GameState.Placing | GameState.MainTutorial | GameState.Story | GameState.Photo,
        PlayerAction.PickCrop => GameState.MainTutorial | GameState.FeatureTutorial | GameState.Story | GameState.Photo,
        PlayerAction.MoveBuilding =>
            GameState.Placing | GameState.MainTutorial | GameState.FeatureTutorial | GameState.Story | GameState.Photo | GameState.Modal,
        PlayerAction.PlaceByTap => GameState.MainTutorial | GameState.Story | GameState.Photo,
        PlayerAction.Sell => GameState.FeatureTutorial | GameState.Story | GameState.Photo | GameState.Modal,
        PlayerAction.LeaveGame => GameState.Placing | GameState.Story | GameState.Photo,
        _ => throw new ArgumentOutOfRangeException(nameof(action), action, null),
    };

    private static Subscription Register(Component holder, Entry entry, bool whileEnabled) => holder.Listen(entry, Add, End, whileEnabled);

    private static void Add(Entry entry) => _entries.Add(entry);

    /// <summary>It is kept for a moment, as somebody had the player just now.</summary>
    private static void End(Entry entry)
    {
        if (entry.IsOn) entry.LastOn = Time.RealSeconds;
        entry.HasEnded = true;
    }

    private sealed class Entry(GameState state, Component holder, Func<bool>? isActive)
    {
        internal GameState State => state;
        internal Component Holder => holder;
        internal bool IsOn => !HasEnded && !holder.Destroyed && isActive?.Invoke() != false;
        internal bool HasEnded { get; set; }
        internal double LastOn { get; set; } = double.NegativeInfinity;
    }
}
