namespace Fernhallow.Engine;

/// <summary>Clock of the frame loop, and the only access to the device's clock.</summary>
public static class Time
{
    public const float FixedDelta = 0.02f;

    /// <summary>
    /// Maximum length of a frame in seconds. Hosts shorten longer frames, so that the game continues after a pause instead of jumping
    /// ahead.
    /// </summary>
    public const float MaxDelta = 1f / 3;

    /// <summary>
    /// Longest part of a frame, in seconds, that counts for <see cref="PresentedSeconds"/>. The player sees the same image during the whole
    /// frame, so a longer frame doesn't help to notice a change.
    /// </summary>
    private const double MaxPresentedFrame = 0.125;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        Scale = 1;
        Delta = UnscaledDelta = 0;
        Seconds = RealSeconds = PresentedSeconds = _sceneBegan = 0;
        Frame = 0;
    });

    private static double _sceneBegan;

    /// <summary>Clock and timers of the device. Tests replace them.</summary>
    public static TimeProvider Device { get; set; } = TimeProvider.System;

    /// <summary>Speed of scaled time. 0 freezes it.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Length of this frame in scaled seconds. Always 0.02 in a fixed step.</summary>
    public static float Delta { get; internal set; }

    public static float UnscaledDelta { get; private set; }

    /// <summary>Scaled seconds since the start of the game.</summary>
    public static double Seconds { get; private set; }

    /// <summary>
    /// Unscaled seconds since the start of the game. Long frames count in full, so that waits in real time don't last longer than intended.
    /// </summary>
    public static double RealSeconds { get; private set; }

    /// <summary>Scaled seconds since the last load of a scene that replaced the other scenes.</summary>
    public static double SinceSceneLoad => Seconds - _sceneBegan;

    /// <summary>
    /// Seconds since the start of the game in which the player could react to what the screen shows. Each frame counts with at most 0.125
    /// seconds, because the screen doesn't change during a frame.
    /// </summary>
    public static double PresentedSeconds { get; private set; }

    public static int Frame { get; private set; }

    /// <summary>Returns <see cref="PresentedSeconds"/> for a time within the current frame.</summary>
    /// <param name="realSeconds">Time on the clock of <see cref="RealSeconds"/>.</param>
    internal static double PresentedAt(double realSeconds) => PresentedSeconds + Math.Min(realSeconds - RealSeconds, MaxPresentedFrame);

    /// <param name="realSeconds">Measured length of the frame if <paramref name="seconds"/> was shortened.</param>
    internal static void Advance(float seconds, float realSeconds)
    {
        UnscaledDelta = Math.Max(0, seconds);
        Delta = UnscaledDelta * Scale;
        Seconds += Delta;
        var whole = Math.Max(UnscaledDelta, realSeconds);
        RealSeconds += whole;
        PresentedSeconds += Math.Min(whole, MaxPresentedFrame);
        Frame++;
    }

    internal static void OnSceneChanged() => _sceneBegan = Seconds;
}
