/*
 * Supplies the end date for four countdowns whose ticking and display live in their base classes.
 * The tree's date is saved under a key of its own, while special buildings and construction sites
 * go through SpecialEnd, which keeps one date per DataId. The visitor countdown keeps its date in
 * memory only and takes it anew from the visitor when a request starts. It needs Initialize first,
 * which ties it to the events of its activity building.
 */
using System.Globalization;

namespace Fernhallow.Village;

/// <summary>The countdown of the great tree.</summary>
public sealed class TimerBuilding : SavedCountdown<TimerBuilding>
{
    /// <summary>"Collection:name" of the date.</summary>
    public string EndDateSaveKey { get; init; } = "";

    public override DateTime EndTime
    {
        // With nothing saved the end is DateTime.MinValue, which lies before any present time, so
        // a tree without a date does not wait.
        get => SaveManager.GetPersistentVariable(EndDateSaveKey, DateTime.MinValue);
        set => SaveManager.SetPersistentVariable(EndDateSaveKey, value);
    }
}

/// <summary>The countdown of farm and gem mine. All buildings of a kind share its end.</summary>
public sealed class TimerSpecialBuilding : SavedCountdown<TimerSpecialBuilding>
{
    public required BuildingObject buildingObject { get; init; }

    public override DateTime EndTime { get => SpecialEnd.Get(buildingObject); set => SpecialEnd.Set(buildingObject, value); }
}

/// <summary>The countdown of a construction site.</summary>
public sealed class TimerConstructionBuilding : SavedCountdown<TimerConstructionBuilding>
{
    public required BuildingObject buildingObject { get; init; }

    public override DateTime EndTime { get => SpecialEnd.Get(buildingObject); set => SpecialEnd.Set(buildingObject, value); }
}

/// <summary>Follows the work of one visitor. It ends with the visitor's own date and is not saved by itself.</summary>
public sealed class TimerRequestBuiling : BuildingCountdown
{
    private DateTime _endTime;

    public event Action? OnTimerFinished;

    public SceneObject? timerContainer { get; init; }
    public required BuildingSigns Signs { get; init; }
    public required ActivityBuilding activityBuilding { get; init; }
    public BuildingData? buildingData { get; set; }
    public bool isInitialized { get; private set; }

    public override DateTime EndTime { get => _endTime; set => _endTime = value; }

    private protected override float Tick => 0.7f;

    public void Initialize()
    {
        // Set buildingData before calling this, or nothing is subscribed. A second call returns
        // early, otherwise each event would run its handler twice. Rest stations get no countdown.
        if (isInitialized || buildingData is null or { BuildingType: BuildingType.RestStation }) return;
        activityBuilding.OnRequestStarted += StartTimer;
        activityBuilding.OnRequestFinished += DisableTimer;
        OnTimerFinished += DisableTimer;
        isInitialized = true;
    }

    public void StartTimer(ActivityBuilding started)
    {
        // The event may tell of another building, so the IDs are compared first. Without a visitor
        // at work there is no date to follow.
        if (started.BuildingData.ID != buildingData!.ID || started.CharacterDoingActivity is not { } visitor) return;
        // The invariant culture reads the saved text alike in each language of the device. Text
        // that is no date throws here, before the sign is touched.
        _endTime = DateTime.Parse(visitor.FinishTaskDate, CultureInfo.InvariantCulture);
        DisableTimer();
        StartLooking();
    }

    private protected override void Complete()
    {
        // The state is None before listeners hear of the end, so they don't find a countdown still
        // running.
        SetState(TimerBuildingState.None);
        OnTimerFinished.Raise();
    }

    private protected override void OnTimerStateChanged(TimerBuildingState state)
    {
        if (state == TimerBuildingState.None) timerFeedbacks?.StopState();
        else base.OnTimerStateChanged(state);
    }

    private protected override void Write(int time)
    {
        if (timerText != null) timerText.Text = RemainingTimeText;
    }

    private void DisableTimer() => Signs.Show(timerContainer, false);
}

/// <summary>The saved end dates by kind of building.</summary>
internal static class SpecialEnd
{
    internal static DateTime Get(BuildingObject building)
    {
        // The key is the DataId and not the single building: two buildings with the same DataId
        // read and overwrite one date, whichever kind of countdown asks.
        var (dates, key) = (SpecialsTimersManager.Instance, building.MySaveData.DataId);
        return dates.ExistsTimer(key) ? dates.GetNextTimer(key) : DateTime.MinValue;
    }

    internal static void Set(BuildingObject building, DateTime end) => SpecialsTimersManager.Instance.SetNextTimer(building.MySaveData.DataId, end);
}
