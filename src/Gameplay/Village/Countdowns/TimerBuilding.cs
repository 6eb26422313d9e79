namespace Fernhallow;

/// <summary>The countdown of the great tree.</summary>
public sealed class TimerBuilding : SavedCountdown<TimerBuilding>
{
    /// <summary>"Collection:name" of the date.</summary>
    public string EndDateSaveKey { get; init; } = "";

    public override DateTime EndTime
    {
        get => SaveManager.GetPersistentVariable(EndDateSaveKey, DateTime.MinValue);
        set => SaveManager.SetPersistentVariable(EndDateSaveKey, value);
    }
}
