/*
 * Starts counting when the activity building reports a request for this building, using the date
 * parsed from the visitor's FinishTaskDate. The inherited tick then updates colour and text until
 * that date passes. Complete then stops the feedback and raises OnTimerFinished, which hides the
 * container. Initialize must run first, because it makes these subscriptions.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Countdown for the work of one neighbour. It ends at the date that is saved for the neighbour's task, and saves nothing itself.
/// </summary>
public sealed class TimerRequestBuiling : BuildingCountdown
{
    private DateTime _endTime;

    public event Action? OnTimerFinished;

    public SceneObject? timerContainer { get; init; }
    public required BuildingIcons Icons { get; init; }
    public required ActivityBuilding activityBuilding { get; init; }
    public BuildingData? buildingData { get; set; }
    public bool isInitialized { get; private set; }

    public override DateTime EndTime { get => _endTime; set => _endTime = value; }

    private protected override float Tick => 0.7f;

    public void Initialize()
    {
        // A call without building data leaves isInitialized false, so a later call can still
        // subscribe. After success, further calls do nothing, which keeps the handlers from being
        // attached twice.
        if (isInitialized || buildingData is null or { BuildingType: BuildingType.RestStation }) return;
        activityBuilding.OnRequestStarted += StartTimer;
        activityBuilding.OnRequestFinished += DisableTimer;
        OnTimerFinished += DisableTimer;
        isInitialized = true;
    }

    public void StartTimer(ActivityBuilding started)
    {
        if (started.BuildingData.ID != buildingData!.ID || started.CharacterDoingActivity is not { } visitor) return;
        // the neighbour's work has no end date yet
        if (!DateTime.TryParse(visitor.FinishTaskDate, CultureInfo.InvariantCulture, out _endTime)) return;
        DisableTimer();
        StartChecking();
    }

    private protected override void Complete()
    {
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
        // Ignores the whole seconds passed in and formats RemainingTime directly, without the
        // extra second and the length cap of the base method.
        if (timerText != null) timerText.Text = RemainingTimeText;
    }

    private void DisableTimer() => Icons.Show(timerContainer, false);
}
