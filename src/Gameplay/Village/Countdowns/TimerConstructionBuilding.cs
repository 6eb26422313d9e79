/*
 * Keeps its end date in CountdownEndDates under the building's DataId, so sites with the same id
 * share one date.
 */
namespace Fernhallow;

/// <summary>Countdown of a construction site.</summary>
public sealed class TimerConstructionBuilding : SavedCountdown<TimerConstructionBuilding>
{
    public required BuildingObject buildingObject { get; init; }

    public override DateTime EndTime { get => CountdownEndDates.Get(buildingObject); set => CountdownEndDates.Set(buildingObject, value); }
}
