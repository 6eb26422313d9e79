namespace Fernhallow;

/// <summary>The saved end dates by kind of building.</summary>
internal static class CountdownEndDates
{
    internal static DateTime Get(BuildingObject building) =>
        SpecialsTimersManager.Instance.TempSpecialsTimersData.Find(building.MySaveData.DataId) ?? DateTime.MinValue;

    internal static void Set(BuildingObject building, DateTime end) =>
        SpecialsTimersManager.Instance.SetNextTimer(building.MySaveData.DataId, end);
}
