namespace Fernhallow;

/// <summary>
/// Holds the states that tell what the player is busy with, and decides which actions are allowed meanwhile:
/// <c>if (!GameStates.Allows(PlayerAction.TapWorld)) return;</c> A component that needs the player's attention enters a state, with
/// <c>using (GameStates.Enter(GameState.Story, this))</c> in a routine, or with <c>_mode = GameStates.Enter(…)</c> until
/// <c>_mode.Dispose()</c>. The state also ends when the component is disabled or destroyed.
/// </summary>
public static class GameStates
{
    /// <summary>
    /// Seconds after the end of a state before the game may start something by itself. A window that closes may lead to another one, and
    /// the player may be about to tap.
    /// </summary>
    private const float SettleSeconds = 0.4f;

    /// <summary>
    /// Seconds without a touch before the game may start something by itself. Otherwise the player's next tap could hit a window that has
    /// just appeared.
    /// </summary>
    private const float IdleSeconds = 0.8f;

    /// <summary>
    /// Longest pause between two quick taps, in seconds. A window that opens later than this after a touch was not opened by that touch.
    /// </summary>
    private const float QuickTapSeconds = 0.25f;

    /// <summary>Seconds without a touch that count as a break.</summary>
    private const float PauseSeconds = 3;

    /// <summary>Seconds without a touch before the camera may move by itself.</summary>
    private const float LongIdleSeconds = 15;

    /// <summary>Longest time in seconds that the game waits for a break of the player before it starts something by itself.</summary>
    private const float MaxWaitSeconds = 25;

    private static readonly List<Entry> _entries = [];
    private static readonly ResetAtRestart _reset = new(() =>
    {
        _entries.Clear();
        _busySeconds = 0;
    });

    private static float _busySeconds;

    /// <summary>All active states.</summary>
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
    /// Whether the game may start something by itself: no state is active, the last one ended some time ago, and the player is not tapping.
    /// The caller waits for this value and then enters a state at once, so that the next caller has to wait: <c>yield return
    /// Wait.Until(static () => GameStates.CanInterrupt); using (GameStates.Enter(GameState.Modal, this)) { … }</c>
    /// </summary>
    public static bool CanInterrupt => CanInterruptFor(null) && NoInputFor(IdleSeconds) && !PlayerPresence.IsAway;

    /// <summary>
    /// Whether no state is active and the last one ended some time ago. In contrast to <see cref="CanInterrupt"/>, the player may be
    /// tapping. For components that have the player's attention already.
    /// </summary>
    /// <param name="holder">Component whose own states are ignored.</param>
    /// <param name="ignored">Other states to ignore. For example, a step of a tutorial must not wait for the end of the tutorial.</param>
    public static bool CanInterruptFor(Component? holder, GameState ignored = GameState.Free)
    {
        foreach (var entry in _entries)
        {
            if (entry.Holder != holder && (entry.State & ~ignored) != 0 && (entry.IsOn || entry.LastOn > Time.RealSeconds - SettleSeconds))
                return false;
        }
        return true;
    }

    /// <summary>
    /// Whether the player has touched nothing for a long time and no state is active, so that the camera may move by itself.
    /// </summary>
    public static bool IsPlayerIdle =>
        Current == GameState.Free && Fingers.Count == 0 && Time.RealSeconds - Touches.LastTime > LongIdleSeconds;

    /// <summary>
    /// Whether the player has touched nothing for this many seconds, which must be 3 at most. If the player has been tapping for a long
    /// time without a break, a very short pause is enough. Otherwise the game might wait for ever.
    /// </summary>
    public static bool NoInputFor(float seconds) => Fingers.Count == 0
        && Time.RealSeconds - Touches.LastTime >= (_busySeconds > MaxWaitSeconds ? QuickTapSeconds : seconds);

    /// <summary>
    /// Ignores taps for a moment after a window or popup has opened or closed by itself, because the player's next taps are meant for what
    /// was there before. If the player has caused the change by a touch or a key, taps are not ignored.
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

    /// <summary>Whether no active state forbids the action.</summary>
    public static bool Allows(PlayerAction action) => !Is(StatesForbidding(action));

    /// <summary>Enters a state. It ends when the result is disposed, or when the component is disabled or destroyed.</summary>
    public static Subscription Enter(GameState state, Component holder)
    {
        var isActive = holder is { Enabled: true, Owner.ActiveInScene: true };
        // An inactive component can't enter a state. The state ends when its component is disabled, so it would never end here.
        if (!isActive) Log.Error($"{holder} is not active and can't hold the mode {state}.");
        return isActive ? Register(holder, new Entry(state, holder, null), whileEnabled: true) : holder.Listen<Entry>(null, Add, End);
    }

    /// <summary>Registers a state that is active whenever the function returns true. For components that store this state anyway.</summary>
    public static void EnterWhile(GameState state, Component holder, Func<bool> isActive) =>
        Register(holder, new Entry(state, holder, isActive), whileEnabled: false);

    /// <summary>Updates the times since the end of each state and since the player's last break. Must be called once per frame.</summary>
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

    /// <summary>Ends a state. The entry is removed later, because a state still counts for a moment after its end.</summary>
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
