namespace Fernhallow.Engine;

/// <summary>The clock of the frame loop, and the one source of the device's time.</summary>
public static class Time
{
    public const float FixedDelta = 0.02f;

    /// <summary>A longer frame counts as this long where frames are measured: after a pause the game goes on instead of jumping.</summary>
    public const float MaxDelta = 1f / 3;

    /// <summary>A longer frame is one picture all the while: there is no more to see in it than in one of this length.</summary>
    private const double MaxPresentedFrame = 0.125;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        Scale = 1;
        Delta = UnscaledDelta = 0;
        Seconds = RealSeconds = PresentedSeconds = _sceneBegan = 0;
        Frame = 0;
    });

    private static double _sceneBegan;

    /// <summary>The device's clock and one-shot timers. Tests put their own here.</summary>
    public static TimeProvider Device { get; set; } = TimeProvider.System;

    /// <summary>Speed of scaled time; 0 freezes it.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Scaled seconds of this frame; in a fixed step 0.02.</summary>
    public static float Delta { get; internal set; }

    public static float UnscaledDelta { get; private set; }

    /// <summary>Scaled seconds since the start.</summary>
    public static double Seconds { get; private set; }

    /// <summary>Unscaled seconds since the start. A long frame counts in full, so that nobody waits longer than asked.</summary>
    public static double RealSeconds { get; private set; }

    /// <summary>Scaled seconds since the last scene that replaced the others.</summary>
    public static double SinceSceneLoad => Seconds - _sceneBegan;

    /// <summary>Seconds that the player had to look, since the start. What has come is seen only when its frame is over.</summary>
    public static double PresentedSeconds { get; private set; }

    public static int Frame { get; private set; }

    /// <summary>The same for a moment within this frame.</summary>
    internal static double PresentedAt(double realSeconds) => PresentedSeconds + Math.Min(realSeconds - RealSeconds, MaxPresentedFrame);

    /// <param name="realSeconds">How long the frame really was, when it was cut.</param>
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
