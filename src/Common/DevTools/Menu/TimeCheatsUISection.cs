/*
 * Shifts the game's clock by an offset and shows the time with and without it. The offset lives in
 * the static NTimeManager.overwrittenTime, so it acts outside this page too. Compose builds the
 * controls, OnCreated connects the buttons, and OnFrame refreshes both times. A new offset
 * replaces the old one instead of adding to it, and starting the page sets it back to zero.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Page for setting the game's clock ahead or back.</summary>
public sealed class TimeCheatsUISection : CheatsUISection
{
    /// <summary>
    /// A 12-hour clock, so the tt part is needed to tell 03:05 PM from 03:05 AM.
    /// </summary>
    private const string Form = "dd/MM/yyyy hh:mm tt";

    public override string name => "Time";
    public required Label currentTimeText { get; init; }
    public required Label overwrittenTimeText { get; init; }
    public required InputField daysInputField { get; init; }
    public required InputField hoursInputField { get; init; }
    public required Button overwriteTimeButton { get; init; }
    public required Button resetTimeButton { get; init; }
    public required Button reloadSceneButton { get; init; }

    internal static TimeCheatsUISection Compose()
    {
        var (now, then) = (DevUi.Text("", Line(0), 27), DevUi.Text("", Line(1), 27, DevUi.Accent, FontWeight.Bold));
        var days = DevUi.Field("0", "", null, At(142, 2, 80), TextInputKind.Whole);
        var hours = DevUi.Field("0", "", null, At(310, 2, 90), TextInputKind.Whole);
        var set = DevUi.Button("Set", null, At(500, 2, 100), isMain: true);
        var (reset, reload) =
            (DevUi.Button("Reset the clock", null, At(0, 4, 220)), DevUi.Button("Reload the game", null, At(236, 4, 220)));
        var section = new TimeCheatsUISection
        {
            currentTimeText = now.Label(), overwrittenTimeText = then.Label(),
            daysInputField = days.Get<InputField>()!, hoursInputField = hours.Get<InputField>()!,
            overwriteTimeButton = set.Button(), resetTimeButton = reset.Button(), reloadSceneButton = reload.Button(),
        };
        _ = Ui.Container("Time", RectLayout.Fill(), now, then,
            DevUi.Text("Set ahead by", At(0, 2, 130)), days, DevUi.Text("days", At(232, 2, 70)), hours, DevUi.Text("hours", At(412, 2, 70)),
            set,
            DevUi.Text("Negative numbers set it back. A reload, or opening this page anew, puts it right.", At(142, 3, 740), 18,
                DevUi.DisabledTint),
            reset, reload).With(section);
        return section;

        static RectLayout Line(int row) => RectLayout.Row(1, 44, -row * 56);
        // Uses the same row distance as Line but sits 8 lower: row 2 starts at 120 instead of 112.
        static RectLayout At(float x, int row, float width) => RectLayout.At(0, 1, width, 42, x, -row * 56 - 8);
    }

    public void OnOverwriteHoursButtonClick()
    {
        // Both fields must be readable before anything changes. Otherwise the old offset stays and
        // no message appears.
        if (!Read(daysInputField, out var days) || !Read(hoursInputField, out var hours)) return;
        NotifyResult(TrySetAhead(days, hours) ? "Time Overwritten" : "There is no such day");
    }

    /// <summary>Sets the game's clock ahead, or back with negative numbers. Returns false if the date would be out of range.</summary>
    internal static bool TrySetAhead(int days, int hours)
    {
        try
        {
            // The parts may have different signs: 1 day and -2 hours give 22 hours. A number of
            // days too large for a TimeSpan throws OverflowException.
            var offset = TimeSpan.FromDays(days) + TimeSpan.FromHours(hours);
            // The sum is discarded; it is computed only to throw if the date can't exist.
            // 3,000,000 days fit into a TimeSpan but lead past the year 9999. This must come
            // before the assignment, so that a refused offset leaves the old one in force.
            _ = VedadoTime.Now + offset;
            NTimeManager.overwrittenTime = offset;
            return true;
        }
        catch (Exception exception) when (exception is OverflowException or ArgumentOutOfRangeException)
        {
            return false;
        }
    }

    public void OnResetTimeButtonClick()
    {
        NTimeManager.overwrittenTime = TimeSpan.Zero;
        NotifyResult("Time Reset");
    }

    public void OnReloadSceneButtonClick()
    {
        NotifyResult("Scene Reloaded");
        CheatsManager.ReloadScene();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        overwriteTimeButton.Clicked += OnOverwriteHoursButtonClick;
        resetTimeButton.Clicked += OnResetTimeButtonClick;
        reloadSceneButton.Clicked += OnReloadSceneButtonClick;
    }

    /// <summary>
    /// The static offset would otherwise carry over from an earlier page.
    /// </summary>
    protected override void OnStarted() => NTimeManager.overwrittenTime = TimeSpan.Zero;

    protected override void OnFrame()
    {
        // Both clocks keep running, so the texts are written anew on each frame.
        currentTimeText.Text = "Current: " + VedadoTime.Now.ToString(Form, CultureInfo.InvariantCulture);
        overwrittenTimeText.Text = "Overwritten: " + NTimeManager.CurrentTime.ToString(Form, CultureInfo.InvariantCulture);
    }

    private static bool Read(InputField field, out int number)
    {
        // An empty field counts as 0, so the tester can fill in just the days or just the hours.
        // The value is set first because TryParse is skipped in that case.
        number = 0;
        return field.Value.Length == 0 || int.TryParse(field.Value, CultureInfo.InvariantCulture, out number);
    }
}
