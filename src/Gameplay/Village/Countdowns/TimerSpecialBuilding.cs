namespace Fernhallow;

/// <summary>The countdown of farm and gem mine. All buildings of a kind share its end.</summary>
public sealed class TimerSpecialBuilding : SavedCountdown<TimerSpecialBuilding>
{
    public required BuildingObject buildingObject { get; init; }

    public override DateTime EndTime { get => CountdownEndDates.Get(buildingObject); set => CountdownEndDates.Set(buildingObject, value); }
}
