namespace Fernhallow;

/// <summary>Saved state of a small wish: whether a neighbour has it, and when its cooldown ends.</summary>
public sealed class ExtraTaskData
{
    public string ID = "";
    public string FinishTaskDate = "";
    public float TaskTime;
    public bool IsTaken;

    public ExtraTaskData() { }

    public ExtraTaskData(string id) => (ID, FinishTaskDate) = (id, NumberText.Of(VedadoTime.Now));
}

/// <summary>Saved states of all small wishes.</summary>
public sealed class ExtraTaskSaveData
{
    public List<ExtraTaskData> SavedExtraTasks = [];
}
