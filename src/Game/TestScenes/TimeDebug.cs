/*
 * Shows the game's time in a label that is written anew in each fixed step, so a change of the
 * clock appears without any call from the code that made it. The field and its button lead to
 * OverwriteHours, which passes the hours on to TimeCheatsUISection. The checkbox only shows or
 * hides the label and leaves the clock alone.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Test page that shows the game's clock and sets it ahead.</summary>
public sealed class TimeDebug : Component
{
    public Label? DateTimeUI { get; init; }
    public Label? DateTime { get; init; }
    public InputField? OverwritenHours { get; init; }
    public Toggle? checkTimer { get; init; }

    /// <summary>The game's time and its distance from the real time, such as "2026/05/01 12:00:00 (+1.02:00:00)".</summary>
    internal static string Text
    {
        get
        {
            var offset = NTimeManager.overwrittenTime;
            var sign = offset.Hours > 0 ? "+" : "";
            return string.Create(CultureInfo.InvariantCulture, $"{NTimeManager.CurrentTime:yyyy/MM/dd HH:mm:ss} ({sign}{offset})");
        }
    }

    internal static SceneObject Compose()
    {
        var time = DevUi.Text("", RectLayout.Row(1, 50), 32);
        var check = DevUi.Checkbox("shown", true, null, RectLayout.At(0, 1, 160, 42, 0, -60));
        var hours = DevUi.Field("Hours", "", null, RectLayout.At(0, 1, 160, 42, 0, -116), TextInputKind.Whole);
        var debug = new TimeDebug
        {
            DateTimeUI = time.Label(), OverwritenHours = hours.Get<InputField>()!, checkTimer = check.Get<Toggle>()!,
        };
        return Ui.Container(nameof(TimeDebug), RectLayout.Fill(), time, check, hours,
            DevUi.Button("OverwriteHours", debug.OverwriteHours, RectLayout.At(0, 1, 220, 42, 176, -116))).With(debug);
    }

    public void OverwriteHours()
    {
        var text = OverwritenHours?.Value ?? "";
        Log.Info(text);
        // Stops at an empty field, at text that isn't a whole number and at a number beyond the
        // range of int. The text "26" is passed on as 26 hours and isn't split into a day and two
        // hours.
        if (!int.TryParse(text, CultureInfo.InvariantCulture, out var hours)) return;
        Log.Info(Numbers.Format(hours));
        TimeCheatsUISection.TrySetAhead(0, hours);
    }

    protected override void OnCreated() => checkTimer?.Changed += Show;

    /// <summary>
    /// The checkbox follows the label, which holds the state; without a label it is off.
    /// </summary>
    protected override void OnEnabled() => checkTimer?.Value = DateTimeUI?.Owner.Active ?? false;

    protected override void OnFixedStep()
    {
        DateTimeUI?.Text = Text;
        DateTime?.Text = Text;
    }

    private void Show(bool isShown) => DateTimeUI?.Owner.Active = isShown;
}
