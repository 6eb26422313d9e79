namespace Fernhallow.Framework;

/// <summary>
/// The one answer to "may the player do this now?": <c>if (!Play.Allows(Act.TapWorld)) return;</c>
/// Whoever wants the player's attention enters a mode, <c>using (Play.Enter(PlayMode.Story, this))</c> inside a routine or
/// <c>_mode = Play.Enter(…)</c> until <c>_mode.Dispose()</c>. It ends by itself when its component is switched off or destroyed.
/// </summary>
public static class Play
{
    private static readonly List<Entry> _entries = [];
    private static readonly ResetAtRestart _reset = new(_entries.Clear);

    /// <summary>All that hold now.</summary>
    public static PlayMode Modes
    {
        get
        {
            var modes = PlayMode.Free;
            foreach (var entry in _entries)
            {
                if (!entry.Teller.Destroyed && entry.IsOn?.Invoke() != false) modes |= entry.Mode;
            }
            return modes;
        }
    }

    /// <summary>
    /// Whether nobody has the player. Whoever begins by itself waits for it, then enters a mode at once, so that the next one waits on:
    /// <c>yield return Wait.Until(static () => Play.IsCalm); using (Play.Enter(PlayMode.Occupied, this)) { … }</c>
    /// </summary>
    public static bool IsCalm => Modes == PlayMode.Free;

    public static bool Is(PlayMode mode) => (Modes & mode) != 0;

    /// <summary>Whether none of the present modes forbids it.</summary>
    public static bool Allows(Act act) => (Modes & Forbidding(act)) == 0;

    /// <summary>Begins a mode until the result is disposed, or its component switched off or destroyed.</summary>
    public static Listening Enter(PlayMode mode, Component holder)
    {
        var isActive = holder is { Enabled: true, Owner.ActiveInScene: true };
        if (!isActive) Log.Error($"{holder} is not active and can't hold the mode {mode}."); // nothing would end it
        return Keep(holder, isActive ? new Entry(mode, holder, null) : null, whileEnabled: true);
    }

    /// <summary>For a state that its component keeps anyway: the mode holds whenever the function says so.</summary>
    public static void Follow(PlayMode mode, Component teller, Func<bool> isOn) =>
        Keep(teller, new Entry(mode, teller, isOn), whileEnabled: false);

    private static PlayMode Forbidding(Act act) => act switch
    {
        Act.TapWorld => PlayMode.Placing | PlayMode.Story | PlayMode.Photo,
        Act.UseFeature => PlayMode.Placing | PlayMode.Taught | PlayMode.Story | PlayMode.Photo,
        Act.TapSign => PlayMode.Placing | PlayMode.Taught | PlayMode.Story | PlayMode.Photo,
        Act.PickCrop => PlayMode.Taught | PlayMode.Shown | PlayMode.Story | PlayMode.Photo,
        Act.MoveBuilding => PlayMode.Placing | PlayMode.Taught | PlayMode.Shown | PlayMode.Story | PlayMode.Photo,
        Act.PlaceByTap => PlayMode.Taught | PlayMode.Story | PlayMode.Photo,
        _ => throw new ArgumentOutOfRangeException(nameof(act), act, null),
    };

    private static Listening Keep(Component holder, Entry? entry, bool whileEnabled) =>
        holder.Listen(entry, static e => _entries.Add(e), static e => _entries.Remove(e), whileEnabled);

    private sealed class Entry(PlayMode mode, Component teller, Func<bool>? isOn)
    {
        internal PlayMode Mode => mode;
        internal Component Teller => teller;
        internal Func<bool>? IsOn => isOn;
    }
}
