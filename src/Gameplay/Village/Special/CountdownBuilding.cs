namespace Fernhallow;

/// <summary>Special building with a countdown. The countdown starts when the player places the building for the first time.</summary>
public abstract class CountdownBuilding : SpecialBuildingRequest
{
    private Subscription? _placing;

    /// <summary>Object that shows the countdown.</summary>
    public SceneObject? timerObject { get; set; }
    public required BuildingIcons Icons { get; init; }

    private protected string Id => BuildingObject.MySaveData.DataId;

    /// <summary>Called when the player has placed this building for the first time.</summary>
    private protected abstract void OnPlacedFirstTime();

    /// <summary>Connects the building with its timer.</summary>
    /// <param name="totalSeconds">Returns the full length of the countdown in seconds.</param>
    /// <param name="isRunning">Returns whether the building is still waiting for the end of the countdown.</param>
    /// <param name="onEnd">Called when the countdown is over.</param>
    /// <returns>False if there is no timer.</returns>
    private protected bool SubscribeToTimer<T>(T? timer, Func<double> totalSeconds, Func<bool> isRunning, Action<T> onEnd) where T
        : SavedCountdown<T>
    {
        if (timer == null)
        {
            Log.Error("TimerBuilding is null".SetColor("#F3E919"));
            return false;
        }
        timer.TotalSeconds = totalSeconds;
        timer.OnCompleteTimer += onEnd;
        // The building ignores the end of a countdown while the player moves it. So the end is checked again when the building is placed.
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
