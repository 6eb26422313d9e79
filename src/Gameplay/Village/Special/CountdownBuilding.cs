namespace Fernhallow;

/// <summary>A special building with a countdown, which begins when the building is placed for the first time.</summary>
public abstract class CountdownBuilding : SpecialBuildingRequest
{
    private Subscription? _placing;

    /// <summary>What shows the countdown.</summary>
    public SceneObject? timerObject { get; set; }
    public required BuildingIcons Icons { get; init; }

    private protected string Id => BuildingObject.MySaveData.DataId;

    /// <summary>This building stands for the first time.</summary>
    private protected abstract void OnPlacedFirstTime();

    /// <param name="totalSeconds">Seconds.</param>
    /// <param name="isRunning">Whether the building still waits for the end.</param>
    private protected bool Follow<T>(T? timer, Func<double> totalSeconds, Func<bool> isRunning, Action<T> onEnd) where T : SavedCountdown<T>
    {
        if (timer == null)
        {
            Log.Error("TimerBuilding is null".SetColor("#F3E919"));
            return false;
        }
        timer.TotalSeconds = totalSeconds;
        timer.OnCompleteTimer += onEnd;
        // An end that comes while the player moves the building is not heard.
        BuildingObject.OnBuildingIsPlacing += (_, state) =>
        {
            if (state == PlacingObjectState.Placed && isRunning() && TimeUtils.TimeHasPassed(timer.EndTime)) onEnd(timer);
        };
        if (BuildingObject.PlacingState == PlacingObjectState.Confirming)
        {
            _placing = Listen(
                () => BuildingObject.OnBuildingPlacedGlobal += OnPlaced, () => BuildingObject.OnBuildingPlacedGlobal -= OnPlaced);
        }
        return true;
    }

    private void OnPlaced(BuildingObject building, PlacingType placingType)
    {
        Log.Info("OnBuildingPlaced, placed: " + building.MySaveData.DataId + ", placingType: " + placingType);
        if (placingType != PlacingType.ByPlacingFirstTime || building.MySaveData.DataId != Id) return;
        _placing?.Dispose();
        OnPlacedFirstTime();
    }
}
