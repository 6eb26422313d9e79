/*
 * Checks which dates a date modifier accepts and which start and end it calculates. The groups of
 * a modifier are alternatives, while the lapses that a group's flags select must all match. Group
 * and Date build the test data from short values and texts. Most tests pass their dates in; only
 * the last one needs a game with a set clock.
 */
using System.Globalization;

namespace Fernhallow.Tests;

public sealed class DateModifierTests
{
    private static DateTime Date(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// All four lapses get the same values, but only the one named by the flag is used. The others
    /// may hold numbers that make no sense for them, such as 30 as an hour.
    /// </summary>
    private static NDateModifierGroup Group(string flagName, bool isRange, params int[] values)
    {
        var (flag, mode) = (Enum.Parse<NDateLapseFlags>(flagName), isRange ? NModifierLapseMode.Range : NModifierLapseMode.Multiple);
        return new NDateModifierGroup
        {
            lapseFlags = flag,
            internalMonth = new NMonthLapse { mode = mode, lapse = [.. values] },
            internalMonthDay = new NMonthDayLapse { mode = mode, lapse = [.. values] },
            internalWeekDay = new NWeekDayLapse { mode = mode, lapse = [.. values] },
            internalHour = new NHourLapse { mode = mode, lapse = [.. values] },
        };
    }

    /// <summary>
    /// The two modes count differently. In a list, 0 is January and 6 is Sunday; in a range, months
    /// and weekdays start at 1, so 11 to 2 is November to February and 6 to 7 is the weekend. The
    /// last hour counts in full: 22 to 2 ends at 02:59.
    /// </summary>
    [Theory]
    [InlineData("Month", false, new[] { 0 }, "2026-01-31 12:00", "2026-02-01 12:00")]
    [InlineData("Month", true, new[] { 11, 2 }, "2026-12-31 12:00 2027-02-28 23:59 2026-11-01 00:00", "2026-03-01 00:00 2026-10-31 12:00")]
    [InlineData("MonthDay", true, new[] { 30, 2 }, "2026-03-31 12:00 2026-04-01 12:00", "2026-04-03 12:00")]
    [InlineData("WeekDay", false, new[] { 6 }, "2026-05-03 12:00", "2026-05-04 12:00")]
    [InlineData("WeekDay", true, new[] { 6, 7 }, "2026-05-02 12:00 2026-05-03 12:00", "2026-05-04 12:00 2026-05-01 12:00")]
    [InlineData("Hour", true, new[] { 22, 2 }, "2026-05-01 23:59 2026-05-02 02:59", "2026-05-02 03:00 2026-05-01 21:59")]
    [InlineData("Hour", true, new[] { 22 }, "", "2026-05-01 22:00")] // a range without an end never matches
    public void Date_ranges_include_both_ends_and_can_continue_in_the_next_month_or_year(string flagName, bool isRange, int[] values,
        string inside, string outside)
    {
        var modifier = new NDateModifier { groups = { Group(flagName, isRange, values) } };
        Assert.All(Dates(inside), d => Assert.True(modifier.TimeInRange(d), $"{d} is outside"));
        Assert.All(Dates(outside), d => Assert.False(modifier.TimeInRange(d), $"{d} is inside"));

        // Date and time are separated by a space as well, so the pieces are joined again in pairs.
        // An empty text gives no dates, and its check passes.
        static IEnumerable<DateTime> Dates(string text) =>
            text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Chunk(2).Select(static d => Date(string.Join(' ', d)));
    }

    [Fact]
    public void A_date_matches_if_it_meets_all_conditions_of_at_least_one_group()
    {
        var evenings = Group("Month", true, 12, 1);
        evenings.lapseFlags |= NDateLapseFlags.Hour;
        // Replaces the hours 12 to 1 that Group has filled in along with the months.
        evenings.internalHour = new NHourLapse { mode = NModifierLapseMode.Range, lapse = [18, 20] };
        var modifier = new NDateModifier { groups = { evenings, Group("WeekDay", false, 5) } };
        string[] open = ["2026-12-31 19:30", "2026-06-06 03:00"];
        // The first date is in December but an hour too late, and it's a Thursday. The second has
        // a fitting hour but the wrong month, and it's a Sunday.
        string[] closed = ["2026-12-31 21:00", "2026-02-15 19:00"];
        Assert.All(open, d => Assert.True(modifier.TimeInRange(Date(d))));
        Assert.All(closed, d => Assert.False(modifier.TimeInRange(Date(d))));
        // A modifier without groups sets no conditions and accepts the date.
        Assert.True(new NDateModifier().TimeInRange(Date("2026-02-15")));
    }

    [Fact]
    public void Yearly_date_ranges_contain_the_same_days_in_leap_years()
    {
        // Only month and day count, not the year. An end before the start means that the range
        // runs past New Year.
        var (christmas, spring) = (new NDateLapse { fromDate = "2023-12-20", toDate = "2023-01-06" },
            new NDateLapse { fromDate = "2024-03-01", toDate = "2024-03-31" });
        // The years include the leap years 2024 and 2028. If days were compared by their number in
        // the year, dates from March on would be off by one.
        for (var year = 2023; year <= 2028; year++)
        {
            string[] inside = ["12-20", "12-31", "01-01", "01-06"];
            string[] outside = ["12-19", "01-07"];
            Assert.All(inside, d => Assert.True(christmas.TimeInRange(Date($"{year}-{d}"))));
            Assert.All(outside, d => Assert.False(christmas.TimeInRange(Date($"{year}-{d}"))));
            Assert.Equal((true, true, false),
                (spring.TimeInRange(Date($"{year}-03-01")),
                    spring.TimeInRange(Date($"{year}-03-31")), spring.TimeInRange(Date($"{year}-04-01"))));
            Assert.False(spring.TimeInRange(Date($"{year}-02-28")));
        }
    }

    [Fact]
    public void An_event_with_one_day_on_and_two_days_off_is_shown_every_third_day()
    {
        var trader = new NDaysEventLapse { waitDays = 2, showDays = 1 };
        var days = Enumerable.Range(0, 300).Select(i => trader.TimeInRange(Date("2026-01-01 23:00").AddDays(i))).ToArray();
        Assert.Equal(100, days.Count(static d => d));
        // The count alone would also fit an uneven pattern, so each day is compared with the one
        // three days earlier. The first three have no such day.
        Assert.True(days.Index().Skip(3).All(d => d.Item == days[d.Index - 3]));
    }

    [Fact]
    public void The_start_and_the_latest_end_of_the_next_date_range_are_calculated()
    {
        // FindLatestEndDate and GetStartDate take no date and start from this clock: they keep the
        // 10th as the day and take the month from the range.
        using var game = new HeadlessGame(at: "2026-05-10 12:00");
        var modifier = new NDateModifier { groups = { Group("Month", true, 6, 8) } };
        Assert.Equal(Date("2026-06-01 13:00"), modifier.TimeRemaining(Date("2026-05-10 12:00")));
        Assert.Equal(Date("2026-08-10 23:59:59"), modifier.FindLatestEndDate());
        Assert.Equal(Date("2026-06-10"), modifier.GetStartDate());
        // Without groups there is nothing to wait for, so the given date comes back unchanged.
        Assert.Equal(Date("2026-05-10 12:00"), new NDateModifier().TimeRemaining(Date("2026-05-10 12:00")));
    }
}
