namespace Fernhallow;

/// <summary>Saved: whether somebody has this small wish, or had it not long ago.</summary>
public sealed class ExtraTaskData
{
    public string ID = "";
    public string FinishTaskDate = "";
    public float TaskTime;
    public bool IsTaken;

    public ExtraTaskData() { }

    public ExtraTaskData(string id) => (ID, FinishTaskDate) = (id, NumberText.Of(VedadoTime.Now));
}

/// <summary>Saved: all small wishes.</summary>
public sealed class ExtraTaskSaveData
{
    public List<ExtraTaskData> SavedExtraTasks = [];
}
