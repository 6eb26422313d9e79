namespace Fernhallow;

/// <summary>Countdown of the great tree.</summary>
public sealed class TimerBuilding : SavedCountdown<TimerBuilding>
{
    /// <summary>Saved variable with the end date, as "Collection:name".</summary>
    public string EndDateSaveKey { get; init; } = "";

    public override DateTime EndTime
    {
        get => SaveManager.GetPersistentVariable(EndDateSaveKey, DateTime.MinValue);
        set => SaveManager.SetPersistentVariable(EndDateSaveKey, value);
    }
}
