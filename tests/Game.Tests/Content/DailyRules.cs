/*
 * Joins four independent checks into one list: daily tasks, gifts, star signs, and the hours and
 * seasons of the calendar. Some compare rows of a table with each other, and others compare them
 * with the loaded data or an enum, because a row can be well formed and still never take effect in
 * the game.
 */
namespace Fernhallow.Tests;

/// <summary>Checks content that returns regularly: one task of each kind, seven gifts a week, and twelve star signs a year.</summary>
public sealed class DailyRules : IContentCheck
{
    private const int DaysOfAWeek = 7;

    /// <summary>
    /// The spreads run all four checks to the end before the caller sees the first error.
    /// </summary>
    public IEnumerable<string> FindErrors() => [.. Tasks(), .. Gifts(), .. Signs(), .. Dates()];

    private static IEnumerable<string> Tasks()
    {
        var kinds = TableFile.Read("daily-tasks").GroupBy(static r => r.Text("kind"));
        // Groups keep the order of the table, so Skip(1) spares the first task of a kind: of three
        // rows, the second and third are reported. Tutorial tasks may share their kind.
        foreach (var row in kinds.Where(static k => k.Key != SnuvelDailyTaskTypes.TUTORIAL_TASKS).SelectMany(static k => k.Skip(1)))
        {
            yield return $"{row.SourceLocation}: only the first task of a kind ever appears; "
                + $"give this one a new kind, and write \"{row.Text("kind")}\" into the column \"like\"";
        }
        // The ids that arrived in the loaded data. A row whose id is missing here was in the table
        // but got no place under any type of task.
        var counted = Resources.Load<DailyTasksData>(DailyTasksData.Path)!.TypeDailyTasks
            .SelectMany(static k => k.DailyTaskItemsData).Select(static t => t.ID).ToHashSet();
        foreach (var row in TableFile.Read("daily-tasks").Where(r => !counted.Contains(r.Text("id"))))
            yield return $"{row.SourceLocation}: kind: the code doesn't count \"{row.Text("kind")}\", and \"like\" names no other kind";
        // Two tasks with the same text must count the same action.
        foreach (var notes in TableFile.Read("daily-tasks").GroupBy(static r => r.Text("text")))
        {
            // The first row with a text sets the measure, so an error appears at a later row even
            // if the first one is wrong.
            foreach (var row in notes.Where(r => Counted(r) != Counted(notes.First())))
                yield return $"{row.SourceLocation}: like: it has the same text as {notes.First().Text("id")}, but counts something else";
        }

        // The kind that a task really counts: "like" if it is filled in, otherwise its own kind.
        static string Counted(TableRow row) => row.Text("like") is { Length: > 0 } other ? other : row.Text("kind");
    }

    /// <summary>Checks that every hour has its light and music, and that every season occurs at least once a year.</summary>
    private static IEnumerable<string> Dates()
    {
        var day = Resources.Load<DayNightData>(DayNightData.Path)!.dayNightElements;
        // Tests the hours 0 to 23 one by one, so parts of the day may overlap but must leave no
        // gap.
        foreach (var hour in Enumerable.Range(0, 24).Where(h => !day.Exists(e => e.Contains(h))))
            yield return $"DayNightData.json: starHour, finishedHour: no part of the day contains {hour} o'clock";
        foreach (var season in Resources.LoadAll<NDateModifierPreset>(NDateModifierPreset.Folder))
        {
            // 2028 is a leap year, so the 366 days run from 1 January to 31 December and include
            // 29 February. Each day is tested at noon only.
            if (!Enumerable.Range(0, 366).Any(d => season.TimeInRange(new DateTime(2028, 1, 1, 12, 0, 0).AddDays(d))))
                yield return $"{season.Name}.json: it contains no day of the year";
            foreach (var lapse in season.dateModifier.groups.SelectMany(
                static g => (NListedLapse[])[g.internalMonth, g.internalMonthDay, g.internalWeekDay, g.internalHour]))
            {
                // Only the upper limit is tested. Total belongs to the lapse, so months, days and
                // hours each have their own maximum.
                foreach (var value in lapse.lapse.Where(v => v > lapse.Total))
                    yield return $"{season.Name}.json: {lapse.Type}: {value} is more than the maximum, {lapse.Total}";
            }
        }
    }

    private static IEnumerable<string> Gifts()
    {
        var file = Path.Combine(GameContent.Folder, "data", DailyRewardData.Path + ".json");
        // Counts lines of text instead of parsing the JSON, to have a line number for the error.
        // Each gift must therefore have its "Reward" on a line of its own.
        var lines = File.ReadLines(file).Index().Where(static l => l.Item.Contains("\"Reward\"", StringComparison.Ordinal)).ToArray();
        if (lines.Length != DaysOfAWeek)
            yield return $"{SourceFile.Of(file)}({lines[^1].Index + 1}): a week has {DaysOfAWeek} gifts, not {lines.Length}";
    }

    /// <summary>Checks that the quiz can find every star sign.</summary>
    private static IEnumerable<string> Signs()
    {
        // A cell with points can name several signs, separated by spaces. Both answers are joined
        // before splitting, so a sign counts as found if either one gives points to it.
        var found = TableFile.Read("star-quiz").SelectMany(static r => $"{r.Text("pointsA")} {r.Text("pointsB")}".Split(' ')).ToHashSet();
        var asked = TableFile.Read("star-quiz").SelectMany(static r => (string[])[r.Text("nextA"), r.Text("nextB")]).ToHashSet();
        // Only rows of the kind "Next" must be the target of an answer; the others may stand
        // alone.
        foreach (var row in TableFile.Read("star-quiz").Where(r => r.Text("kind") == "Next" && !asked.Contains(r.Text("id"))))
            yield return $"{row.SourceLocation}: no answer leads to \"{row.Text("id")}\"";
        foreach (var row in TableFile.Read("star-signs"))
        {
            // The same spelling must occur in the quiz, as the search in the set is
            // case-sensitive.
            var sign = row.Text("sign");
            if (!Enum.TryParse<ConstellationTypes>(sign,
                out _)) yield return $"{row.SourceLocation}: \"{sign}\" is none of the twelve signs of the year";
            else if (!found.Contains(sign)) yield return $"{row.SourceLocation}: the quiz never finds {sign}";
        }
    }
}
