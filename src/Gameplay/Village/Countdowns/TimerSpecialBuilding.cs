namespace Fernhallow;

/// <summary>Countdown of a farm or a gem mine. All buildings of one kind share the end date.</summary>
public sealed class TimerSpecialBuilding : SavedCountdown<TimerSpecialBuilding>
{
    public required BuildingObject buildingObject { get; init; }

    public override DateTime EndTime { get => CountdownEndDates.Get(buildingObject); set => CountdownEndDates.Set(buildingObject, value); }
}
