namespace Fernhallow;

/// <summary>Detects that the device's clock was set back since the last check, and counts this in the save.</summary>
public sealed class TimeTravelerController : Component
{
    private string timeTravelerMark = "";

    public static TimeTravelerController? instance => Scenes.The<TimeTravelerController>();

    /// <summary>Id of the saved variable with the date of the last check.</summary>
    public string lastDateGuid { get; set; } = "";

    /// <summary>Id of the saved text that holds one star for each time the clock was set back.</summary>
    public string markGuid { get; set; } = "";

    /// <summary>Text with the number of times that the clock was set back, for mails to the support. Empty if there were none.</summary>
    public static string Mark => instance?.GetMarkString() ?? "";

    public string GetMarkString() => timeTravelerMark.Length == 0 ? "" : $"-({timeTravelerMark.Length})*";

    public void CompareDates()
    {
        Log.Info(nameof(TimeTravelerController) + " - CompareDates");
        if (markGuid.Length == 0 || lastDateGuid.Length == 0) return;
        timeTravelerMark = SaveManager.GetPersistentVariable(markGuid, timeTravelerMark)!;
        var currentDate = Time.Device.GetLocalNow().DateTime;
        var lastDate = SaveManager.GetPersistentVariable(lastDateGuid, currentDate);
        if (lastDate != DateTime.MinValue && lastDate > currentDate)
        {
            timeTravelerMark += "*";
            SaveManager.SetPersistentVariable(markGuid, timeTravelerMark);
        }
        SaveManager.SetPersistentVariable(lastDateGuid, currentDate);
    }

    protected override void OnCreated()
    {
        if (instance != this) Owner.Destroy();
    }

    protected override void OnEnabled()
    {
        if (instance == this) CompareDates();
    }
}
