namespace Fernhallow.Engine;

/// <summary>
/// Knows whether the player is at the game. Input, a restored window and a window that gets the focus are signs of the player. Time is
/// measured with the device's clock, which also counts the hours in which the computer was suspended.
/// </summary>
public static class PlayerPresence
{
    /// <summary>Minutes without a sign after which the player counts as away. A phone would have switched off its screen.</summary>
    public const int TimeoutMinutes = 3;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _lastSign = 0;
        PresentSeconds = 0;
        Returned = null;
    });

    /// <summary>Time of the last sign in ticks of UTC, or 0 before the first frame. Other threads read it, too.</summary>
    private static long _lastSign;

    /// <summary>
    /// Raised with the length of the absence when the player returns. If a subscriber restarts the game, the first tap or key after the
    /// absence has no other effect.
    /// </summary>
    public static event Action<TimeSpan>? Returned;

    /// <summary>Whether the player is away. Nothing should happen now that the player has to see.</summary>
    public static bool IsAway => Absence.TotalMinutes >= TimeoutMinutes;

    /// <summary>Seconds since the start in which the player was there.</summary>
    public static double PresentSeconds { get; private set; }

    /// <summary>Local time of the last sign of the player.</summary>
    internal static DateTime LastSeen => Time.Device.GetLocalNow().DateTime - Absence;

    /// <summary>Time since the last sign of the player.</summary>
    internal static TimeSpan Absence => new(_lastSign is > 0 and var last ? Time.Device.GetUtcNow().Ticks - last : 0);

    /// <summary>Records a sign of the player.</summary>
    /// <returns>False if the input must have no effect, because the game is about to restart.</returns>
    internal static bool Report()
    {
        if (!Loop.IsRestartDue && Absence is { TotalMinutes: >= TimeoutMinutes } absence) Returned.Raise(absence);
        if (Loop.IsRestartDue) return false; // the player is there from the next session on
        Refresh();
        return true;
    }

    /// <summary>Marks the player as present, without raising <see cref="Returned"/>.</summary>
    internal static void Refresh() => _lastSign = Time.Device.GetUtcNow().Ticks;

    /// <summary>Called once a frame.</summary>
    internal static void Update()
    {
        if (_lastSign == 0 || Absence < TimeSpan.Zero) Refresh(); // the clock may have been set back
        if (!IsAway) PresentSeconds += Time.UnscaledDelta;
    }
}
