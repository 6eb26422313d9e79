/*
 * Edits a date whose parts live in two places: the date field supplies the day, hour and minute,
 * and the two text fields supply the seconds and milliseconds. Text joins them whenever it is
 * read. Show fills both places from a text, while a pick or typed input goes through RaiseChanged,
 * which passes the joined text to the Changed callback. The picker is laid over the panel of the
 * testers' menu, so the editor must be placed below a CheatsController.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Editor for a date in one row. Day and time are chosen in a picker; seconds and milliseconds are typed.</summary>
public sealed class DateEditor : Component
{
    /// <summary>
    /// Its seconds and milliseconds may be outdated, because typing doesn't update them. Text takes
    /// these two from the text fields instead.
    /// </summary>
    private DateTime date;

    public required Label dateText { get; init; }
    public required Label timeText { get; init; }
    public required InputField seconds { get; init; }
    public required InputField milliseconds { get; init; }

    /// <summary>Called after every change, with the whole date as text.</summary>
    public required Action<string> Changed { get; init; }

    /// <summary>The date as text, such as "2024-3-7 9:5:12.250".</summary>
    public string Text => string.Create(CultureInfo.InvariantCulture,
        $"{date:yyyy-M-d H:m}:{ParseNumber(seconds)}.{ParseNumber(milliseconds)}");

    internal static SceneObject Compose(RectLayout rect, Action<string> changed)
    {
        // The controls need callbacks before the editor exists. The lambdas capture the variable,
        // not its value, so they find the editor that is assigned below.
        DateEditor editor = null!;
        var day = DevUi.Button("", () => editor.onClickDate(), At(0, 160));
        var time = DevUi.Button("", () => editor.onClickTime(), At(168, 100));
        var seconds = DevUi.Field("s", "", _ => editor.RaiseChanged(), At(276, 90), TextInputKind.Whole);
        var milliseconds = DevUi.Field("ms", "", _ => editor.RaiseChanged(), At(374, 110), TextInputKind.Whole);
        editor = new DateEditor
        {
            dateText = day.Label(), timeText = time.Label(), Changed = changed,
            seconds = seconds.Get<InputField>()!, milliseconds = milliseconds.Get<InputField>()!,
        };
        return Ui.Container("Date", rect, day, time, seconds, milliseconds).With(editor);

        static RectLayout At(float x, float width) => RectLayout.At(0, 0.5f, width, 40, x, 0);
    }

    /// <summary>Shows a date. If the text is no date, returns false and changes nothing.</summary>
    public bool Show(string text)
    {
        if (!DateTime.TryParse(text, CultureInfo.CurrentCulture, out var read)) return false;
        Set(read);
        seconds.SetQuietly(read.Second.ToString(CultureInfo.InvariantCulture));
        // Padded to three digits because Text puts the number after a decimal point: 5
        // milliseconds must be "005", since ".5" would mean half a second.
        milliseconds.SetQuietly(read.Millisecond.ToString("000", CultureInfo.InvariantCulture));
        return true;
    }

    public void onClickDate() => ShowPicker(isTime: false);

    public void onClickTime() => ShowPicker(isTime: true);

    /// <summary>
    /// An empty field counts as 0, so that Text stays complete while the tester retypes a number,
    /// for example "9:5:0.250".
    /// </summary>
    private static string ParseNumber(InputField field) => field.Value.Length > 0 ? field.Value : "0";

    /// <summary>
    /// Leaves the fields for seconds and milliseconds alone, so that a pick of day or time keeps
    /// what was typed there.
    /// </summary>
    private void Set(DateTime value)
    {
        date = value;
        dateText.Text = value.ToString("yyyy-M-d", CultureInfo.InvariantCulture);
        timeText.Text = value.ToString("H:m", CultureInfo.InvariantCulture);
    }

    private void RaiseChanged() => Changed(Text);

    private void ShowPicker(bool isTime)
    {
        var menu = Owner.GetAbove<CheatsController>()!.Owner.Part("Panel");
        // Declared before it is built, because the Done button inside the overlay has to destroy
        // the overlay.
        SceneObject shade = null!;
        var picker = Ui.DatePicker(date, picked =>
        {
            // Must come before RaiseChanged, which reads the new date through Text. A pick takes
            // effect here, so the Done button only removes the overlay and there is nothing to
            // confirm.
            Set(picked);
            RaiseChanged();
        }, RectLayout.Row(1, 150, -20), date: !isTime, time: isTime);
        picker.Get<DatePicker>()!.Min = DateTime.MinValue;
        shade = Ui.Container("Picker", RectLayout.Fill(), Ui.Container("Box", RectLayout.Center(420, 250), picker,
                DevUi.Button("Done", () => shade.Destroy(), RectLayout.At(0.5f, 0, 150, 42, 0, 18), isMain: true))
            .With(new Image { Tint = DevUi.Paper })).With(new Image { Tint = DevUi.Ink.Fade(0.5f) });
        menu.Children.Add(shade);
    }
}
