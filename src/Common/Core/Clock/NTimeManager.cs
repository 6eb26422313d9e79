namespace Fernhallow;

/// <summary>The game's clock, which all rules use. A restored snapshot or a developer can shift it against the device's clock.</summary>
public sealed class NTimeManager : Component
{
    public const string SnapshotKey = "SnapShotDateTime";
    public const string SnapshotRealKey = "SnapShotRealTime";

    private const string assetPath = "TimeConfig/TimeConfig";

    private static TimeConfiguration? config;
    private static (string Text, DateTime? Date) _snapshotCache;
    private static (string Text, DateTime? Date) _realSnapshotCache;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        config = null;
        overwrittenTime = TimeSpan.Zero;
        _snapshotCache = _realSnapshotCache = default;
    });

    public static TimeSpan overwrittenTime { get; set; }

    public static TimeSpan OverwrittenTime => overwrittenTime;

    /// <summary>Current time in the game. Use this property instead of the device's time.</summary>
    public static DateTime CurrentTime
    {
        get
        {
            var snapshot = SnapShotTime;
            if (snapshot == DateTime.MinValue) return VedadoTime.Now + overwrittenTime;
            return overwrittenTime == TimeSpan.Zero ? snapshot + (VedadoTime.Now - SnapShotRealTime) : snapshot + overwrittenTime;
        }
    }

    /// <summary>Current date in the game, at midnight.</summary>
    public static DateTime Today
    {
        get
        {
            var snapshot = SnapShotTime;
            if (snapshot == DateTime.MinValue) return VedadoTime.Now.Date.AddDays(overwrittenTime.Days);
            return overwrittenTime == TimeSpan.Zero
                ? snapshot.Date + (VedadoTime.Now.Date - SnapShotRealTime.Date) : snapshot.Date.AddDays(overwrittenTime.Days);
        }
    }

    /// <summary>Time at which the restored snapshot was taken. <see cref="DateTime.MinValue"/> if no snapshot is restored.</summary>
    public static DateTime SnapShotTime => Read(SnapshotKey, ref _snapshotCache) ?? DateTime.MinValue;

    public static DateTime SnapShotRealTime => Read(SnapshotRealKey, ref _realSnapshotCache) ?? VedadoTime.Now;

    public static TimeConfiguration Config => config ??= Resources.Load<TimeConfiguration>(assetPath) ?? new TimeConfiguration();

    public int DayLenght => Config.dayDuration;

    public static void OverwriteCurrentTime(TimeSpan overwrittenTime) => NTimeManager.overwrittenTime = overwrittenTime;

    public static void OverwriteCurrentTime(DateTime newTime) => overwrittenTime = newTime - Time.Device.GetLocalNow().Date;

    /// <summary>Runs a callback on the main thread, in the next frame. May be called from any thread.</summary>
    public void ExecuteInUpdate(Action? action)
    {
        if (action != null) MainThread.Post(action);
    }

    private static DateTime? Read(string key, ref (string Text, DateTime? Date) cache)
    {
        var text = Preferences.GetText(key);
        if (text.Length == 0) return null;
        if (text == cache.Text) return cache.Date;
        cache = (text, NumberText.TryReadDate(text, out var date) ? date : null);
        if (cache.Date == null) Log.Error($"The snapshot's date can't be read and is ignored: {text}");
        return cache.Date;
    }
}
