namespace Fernhallow;

/// <summary>Reads and writes the saved end dates of countdowns. All buildings of one kind share a date.</summary>
internal static class CountdownEndDates
{
    internal static DateTime Get(BuildingObject building) =>
        SpecialsTimersManager.Instance.TempSpecialsTimersData.Find(building.MySaveData.DataId) ?? DateTime.MinValue;

    internal static void Set(BuildingObject building, DateTime end) =>
        SpecialsTimersManager.Instance.SetNextTimer(building.MySaveData.DataId, end);
}
