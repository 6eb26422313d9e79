/*
 * Fills a page with buttons that query the time configuration and show the answers in a label or
 * the log. The timer takes a longer path: SetTimer stores its end in Preferences and schedules
 * OnTimeUp through Wait, and OnStarted schedules the stored date again when the page is reopened.
 * OnTimeUp deletes the date, so that a finished timer is not scheduled again.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Test page for the periods of the day, and for a timer of five seconds that also ends after a restart.</summary>
public sealed class TimeTest : Component
{
    private const string prefKey = "TIME_MANAGER_TEST";

    public required Label feedback { get; init; }

    internal static SceneObject Compose()
    {
        var block = DevUi.Field("Block", "8", null, RectLayout.At(0, 1, 140, 42), TextInputKind.Whole);
        var said = DevUi.Text("", RectLayout.Row(1, 42, 0, 160), 24);
        var test = new TimeTest { feedback = said.Label() };
        return Ui.Container(nameof(TimeTest), RectLayout.Fill(), block, said, DevUi.OperationButtons(RectLayout.Fill(top: 60),
            ("SetTimer", test.SetTimer), ("GetPeriodNameByBlock", () => test.GetPeriodNameByBlock(Number())),
            ("GetTotalDays", test.GetTotalDays),
            ("GetArrangedInfo", GetArrangedInfo), ("GetCurrentBlock", GetCurrentBlock),
            ("GetTotalBlockByPeriod", GetTotalBlockByPeriod))).With(test);

        // Reads the field at the moment of the press. Empty text, other text that is no whole
        // number, and numbers too large for an int all give -1.
        int Number() => int.TryParse(block.Get<InputField>()!.Value, CultureInfo.InvariantCulture, out var number) ? number : -1;
    }

    public void SetTimer()
    {
        var date = Time.Device.GetLocalNow().DateTime.AddSeconds(5);
        // OnStarted parses this text with the same culture, so the two calls must change together.
        Preferences.Set(prefKey, date.ToString(CultureInfo.CurrentCulture));
        feedback.Text = "It rings at " + date.ToString("T", CultureInfo.CurrentCulture);
        Wait(date);
    }

    public void OnTimeUp()
    {
        if (!Running) return; // while the page is closed, the date stays stored, so that the timer can end when the page is opened again
        feedback.Text = "Time Up";
        Preferences.Delete(prefKey);
    }

    public void GetPeriodNameByBlock(int index) => feedback.Text = NTimeManager.Config.GetPeriobByBlockIndex(index).ToString();

    /// <summary>
    /// Shows 0 while there is no time manager.
    /// </summary>
    public void GetTotalDays() => feedback.Text = Numbers.Format(Zelt.TimeManager?.DayLenght ?? 0);

    public static void GetArrangedInfo() =>
        Log.Info(string.Join(' ', NTimeManager.Config.GetArrangedTimeDay().Select(static shown => shown.ownerPeriod)));

    public static void GetCurrentBlock()
    {
        var block = NTimeManager.Config.GetCurrentTimePeriod(NTimeManager.CurrentTime);
        Log.Info("Curernt Block : " + Numbers.Format(block));
        Log.Info("Curren Period Name : " + NTimeManager.Config.GetPeriobByBlockIndex(block));
    }

    /// <summary>Empty method for experiments.</summary>
    public static void GetTotalBlockByPeriod() { }

    protected override void OnStarted()
    {
        // A stored date that has already passed is handed on as well, unchanged.
        if (DateTime.TryParse(Preferences.GetText(prefKey), CultureInfo.CurrentCulture, out var date)) Wait(date);
    }

    /// <summary>
    /// This removes the task but leaves the stored date, which OnTimeUp alone deletes.
    /// </summary>
    protected override void OnDestroyed() => Zelt.TimeManager?.RemoveActiveTask(OnTimeUp);

    private void Wait(DateTime date) => Zelt.TimeManager?.ScheduleNewTask(OnTimeUp, date);
}
