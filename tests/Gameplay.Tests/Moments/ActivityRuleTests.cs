/*
 * Tests the rules that decide whether an activity can appear: its dates and hours, items, saved
 * variables, and the activities it requires or excludes. Most tests build small activities in code
 * and ask their exclusions, while others look up real ones in the database or read them from table
 * lines. Rules for a single activity are checked with IsUnlocked or Validate. Rules between
 * activities need a list of candidates, which CheckRequiredActivities and FilterSteps work
 * through. Further tests cover the saved appear dates, the numbering of names and the editing of
 * hour intervals.
 */
namespace Fernhallow.Tests;

/// <summary>
/// The test framework creates a new instance for each test case, so each case has its own game,
/// which Dispose ends.
/// </summary>
public sealed class ActivityRuleTests : IDisposable
{
    private const string PlayerName = "24b32d6e-8b9b-5de4-a238-8b0317bfb116"; // id of a saved text
    private const string LastLoad = "f26554ba-e297-4a67-8884-7d340fc6b222"; // id of a saved date

    /// <summary>
    /// The start at noon on a day in spring matters, as some tests rely on the hour or the season.
    /// </summary>
    private readonly HeadlessGame _game = new(at: "2026-05-01 12:00");

    public ActivityRuleTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Both ends of the range belong to it, so 0 to 23 covers the whole day. Each use creates a new
    /// interval, so a change to one doesn't affect another activity.
    /// </summary>
    private static NTimeInterval AllDay => new([new NTimeIntervalElement(new IntRange(0, 23))]);

    /// <summary>Creates an activity. It is available at any hour, unless other rules are given.</summary>
    private static NCharacterActivityData CreateActivity(int id = 500, NNarrativeActivityExclusions? rules = null) =>
        new() { id = id, dataName = "a" + id, exclusions = rules ?? new NNarrativeActivityExclusions { timeInterval = AllDay } };

    [Fact]
    public void An_activity_is_available_within_its_dates_and_hours_or_when_forced()
    {
        // In this mode the hours alone are not enough. The activity stays locked until a date
        // range has been set.
        var announced = CreateActivity(rules: new NNarrativeActivityExclusions
        { timeInterval = AllDay, availabilityMode = AvailabilityMode.WaitForAppearDateSet });
        // Narrative rules without an interval allow no hour at all, unlike the plain rules checked
        // below.
        var never = CreateActivity(501, new NNarrativeActivityExclusions());
        Assert.False(announced.exclusions.IsUnlocked());
        Assert.False(never.exclusions.IsUnlocked());
        Assert.True(new NActivityExclusions().IsUnlocked()); // rules without any interval allow all hours
        // Start and end are the same moment and both count, so the activity is available now and
        // no longer one second later.
        announced.exclusions.AppearDateRange = new NDateRange(NTimeManager.CurrentTime, NTimeManager.CurrentTime);
        Assert.True(announced.exclusions.IsUnlocked());
        _game.Clock.Advance(TimeSpan.FromSeconds(1));
        Assert.False(announced.exclusions.IsUnlocked());

        // the lanterns only come on evenings in autumn, and it is noon in spring
        var lanterns = NActivityDatabase.GetActivityByName("Lanterns")!;
        Assert.False(lanterns.exclusions.IsUnlocked());
        NActivityExclusionsManager.AddForcedActivity(lanterns);
        // The activity is forced twice and released once, so it must still be forced, and the
        // restart must keep this.
        NActivityExclusionsManager.AddForcedActivity(lanterns);
        NActivityExclusionsManager.RemoveForcedActivity(lanterns);
        _game.Restart();
        GameSetup.Register();
        // The activity is looked up again, because the restart and the new registration come after
        // the first lookup.
        Assert.True(NActivityDatabase.GetActivityByName("Lanterns")!.exclusions.IsUnlocked());
        NActivityExclusionsManager.ClearForcedActivities();
        Assert.False(NActivityDatabase.GetActivityByName("Lanterns")!.exclusions.IsUnlocked());
    }

    /// <summary>
    /// The trader is away on some days. Even a player who comes once a week or every third day must not always meet these days.
    /// </summary>
    [Fact]
    public void A_player_who_comes_at_regular_intervals_meets_the_trader_within_seven_visits()
    {
        var (trader, day) = (NActivityDatabase.GetActivityByName("Trader")!.exclusions.dateModifierPreset!, new DateTime(2026, 5, 1));
        // Tries 91 rhythms: visits every 1 to 13 days, with each possible first day. Every third
        // day from day 1, for example, gives the days 1, 4, 7, 10, 13, 16 and 19, and the trader
        // must be there on at least one of them.
        var missed = from rhythm in Enumerable.Range(1, 13)
                     from first in Enumerable.Range(0, rhythm)
                     where !Enumerable.Range(0, 7).Any(visit => trader.TimeInRange(day.AddDays(first + visit * rhythm)))
                     select $"every {rhythm} days from day {first}";
        // Comparing with an empty list makes a failure name the rhythms that miss the trader.
        Assert.Equal([], missed);
        // The trader must be there on about two of three days, so the rule above can't be met by a
        // trader who is present all the time.
        Assert.InRange(Enumerable.Range(0, 300).Count(d => trader.TimeInRange(day.AddDays(d))), 190, 210);
    }

    /// <summary>The trader must not sell an item for a moment that will never come again.</summary>
    [Fact]
    public void The_trader_stops_selling_an_item_when_the_moment_that_needs_it_has_ended()
    {
        var (pie, picnic) = (InventoryDatabase.GetItemByName("WarmPie")!, NActivityDatabase.GetActivityByName("PicnicPie")!.exclusions);
        Assert.False(UnseenMoments.IsUseful(pie)); // no dialogue has announced the picnic yet
        foreach (var wasMet in (bool[])[false, true])
        {
            // The second value is the result expected from IsUseful. The pie is useful while the
            // window is open, but not if the window starts at the end of time or ended an hour
            // ago.
            foreach (var (window, isMissed) in (ReadOnlySpan<(NDateRange, bool)>)[
                (NDateRange.Default, true), (NDateRange.Default with { startDate = DateTime.MaxValue }, false),
                (NDateRange.Default with { endDate = NTimeManager.CurrentTime.AddHours(-1) }, false)])
            {
                picnic.AppearDateRange = window;
                // The result must not depend on whether the player has already met the moment, so
                // all three windows are checked with both values.
                picnic.AppearDateRecentlyChanged = !wasMet;
                // The first two values are the same on both sides. They make a failure show which
                // case it was.
                Assert.Equal((wasMet, window, isMissed), (wasMet, window, UnseenMoments.IsUseful(pie)));
            }
        }
    }

    [Fact]
    public void Required_and_excluded_items_decide_whether_an_activity_is_available()
    {
        var kiteString = InventoryDatabase.GetItemByName("KiteString")!;
        // Without a mode and a quantity, the condition is met by one piece and not by none.
        var needs = new NActivityRequiredInventoryItem { itemData = kiteString };
        var more =
            new NActivityRequiredInventoryItem { itemData = kiteString, mode = RequiredInventoryItem.Mode.GreaterThan, quantity = 1 };
        // Fewer than one piece means none, so this condition is met at the start and fails as soon
        // as the player owns one.
        var fewer =
            new NActivityRequiredInventoryItem { itemData = kiteString, mode = RequiredInventoryItem.Mode.SmallerThan, quantity = 1 };
        var without = new NActivityExclusions { excludedItems = { new NActivityInventoryItem { itemData = kiteString } } };
        Assert.Equal((false, false, true, true), (needs.IsMet, more.IsMet, fewer.IsMet, without.IsUnlocked()));
        kiteString.SetAmount(1);
        Assert.Equal((true, false, false, false), (needs.IsMet, more.IsMet, fewer.IsMet, without.IsUnlocked()));
        // ItemsToOwn leaves out the condition "fewer", because buying items doesn't help to meet it.
        Assert.Equal([needs, more], new NActivityExclusions { requiredItems = { needs, fewer, more } }.ItemsToOwn);
    }

    /// <summary>
    /// The saved text is "Ada". In the alphabet it comes before "Bob", so the last case would be
    /// true if texts were ordered.
    /// </summary>
    [Theory]
    [InlineData("Ada", "Equals", true)]
    [InlineData("ada", "Equals", false)]
    [InlineData("ada", "NotEquals", true)]
    [InlineData("Bob", "LessThan", false)] // texts can't be ordered
    public void Comparisons_of_saved_texts_are_case_sensitive(string text, string comparison, bool expected)
    {
        SaveManager.SetPersistentVariable(PlayerName, "Ada");
        Assert.Equal(expected, new NActivitySMVariable
        { variableGUID = PlayerName, comparedValue = text, compareOperator = Enum.Parse<VariableCompareOperator>(comparison) }.Validate());
    }

    /// <summary>
    /// All three texts mean 5 December 2024, with the month first in the forms with slashes.
    /// </summary>
    [Theory]
    [InlineData("05/12/2024")]
    [InlineData("05/12/2024 13:30:00")] // an afternoon in December, not in May
    [InlineData("2024-12-05T13:30:00")]
    public void Saved_dates_are_parsed_in_every_supported_format(string date)
    {
        // Two o'clock in the afternoon is later than all three times, the latest of which is
        // 13:30.
        SaveManager.SetPersistentVariable(LastLoad, new DateTime(2024, 12, 5, 14, 0, 0));
        Assert.True(Compare(date, VariableCompareOperator.GreaterThan));
        // This catches a swap of day and month. Read as 12 May, the text would be earlier than 30
        // November, and the check would fail.
        SaveManager.SetPersistentVariable(LastLoad, new DateTime(2024, 11, 30));
        Assert.True(Compare(date, VariableCompareOperator.LessThan));
        // A text that is no date makes the condition false, even when it asks for a difference.
        Assert.False(Compare("no date", VariableCompareOperator.NotEquals));

        // The saved date stands on the left of the comparison and the text on the right.
        static bool Compare(string text, VariableCompareOperator comparison) =>
            new NActivitySMVariable { variableGUID = LastLoad, comparedValue = text, compareOperator = comparison }.Validate();
    }

    [Fact]
    public void Variables_of_different_types_are_never_equal()
    {
        // The message is expected, because comparing a saved text with a saved date is reported as
        // well as refused.
        _game.Expect("Cannot compare String type with DateTime type.");
        Assert.False(new NActivitySMVariable
        {
            variableGUID = PlayerName, comparedVariableGUID = LastLoad, comparisonMode = NActivitySMVariableComparisonMode.Variable,
        }.Validate());
    }

    [Fact]
    public void An_activity_appears_only_with_the_activities_that_it_requires()
    {
        var (a, b, c, d) = (CreateActivity(1), CreateActivity(2), CreateActivity(3), CreateActivity(4));
        a.exclusions.requiredActivities.Add(b);
        b.exclusions.requiredActivities.Add(a); // the circular requirement must not lead to an endless loop
        // The list of needed activities contains the activity itself, followed by the one it
        // requires.
        Assert.Equal((true, "a1 a2"), Check(a, a, b));
        Assert.False(Check(a, a, c).Holds);
        // One of the optional activities has to be possible, but not all of them.
        c.exclusions.optionalRequiredActivities.AddRange([b, d]);
        Assert.Equal((true, "a3 a4"), Check(c, c, b, d)); // the optional activity b is left out, because b requires the missing activity a
        // Here b is the only optional candidate. It can't appear without a, so nothing is left for
        // c.
        Assert.False(Check(c, c, b).Holds);

        // The first argument is the activity to check, and the others are the candidates that
        // could appear with it. The method adds what is needed to the list passed by reference.
        static (bool Holds, string Needs) Check(NActivityData activity, params NActivityData[] candidates)
        {
            var all = new List<NActivityData>();
            return (activity.exclusions.CheckRequiredActivities(candidates, [], ref all),
                string.Join(' ', all.Select(static n => n.dataName)));
        }
    }

    [Fact]
    public void An_activity_excludes_other_activities_unless_they_are_already_required()
    {
        var (a, b, c) = (CreateActivity(1), CreateActivity(2), CreateActivity(3));
        a.exclusions.excludedActivities.Add(b);
        Assert.Equal(["a2"], Removed(a, b, c));
        // Although b comes before a in this order, it is still removed, so an exclusion also works
        // on earlier candidates.
        Assert.Equal(["a2"], Removed(b, c, a));
        c.exclusions.requiredActivities.Add(b);
        Assert.Equal(["a1"], Removed(c, a, b)); // activity c requires b, so b is already in the scene when a is checked
        // Here a is checked before c has brought b in. So b is excluded, and c has to go too
        // because it requires b.
        Assert.Equal(["a3", "a2"], Removed(a, c, b));

        // Gives the names of the removed activities in the order in which the filter returns them.
        static string[] Removed(params NActivityData[] order) =>
            [.. FilterSteps.FilterCandidatesByShowableCandidates([.. order.Select(FilterSteps.WithLinks)], [])
                .Select(static r => r.data.dataName)];
    }

    /// <summary>Creates moments from single lines of the table, and checks the conditions in its columns.</summary>
    [Fact]
    public void All_conditions_of_a_moment_are_read_from_the_table()
    {
        // Each text stands for one line of the table, and a space separates its cells. A space
        // inside a cell is written as a semicolon, as in savedAny.
        var scene = Read(
            "name=Fair saved=User:Days>=3", "name=Choice savedAny=User:Days=1;User:Days=$Currency:Coins",
            "name=Market item=KiteString=1 uses=KiteString", "name=Guest needs=Fair needsAny=Market;Choice with=Market",
            "name=Harvest first=TRUE raisedUntil=Interaction appears=OnlyShowThis");
        var (fair, choice, market, guest, harvest) = (Rules(0), Rules(1), Rules(2), Rules(3), Rules(4));
        // Coins are 3 while Days is not set yet, so the second condition of Choice fails at first.
        // When Days becomes 3, it equals the coins and the choice is unlocked, although Days=1 is
        // still wrong.
        SaveManager.SetPersistentVariable("Currency", "Coins", 3);
        Assert.Equal((false, false, false), (fair.IsUnlocked(), choice.IsUnlocked(), market.IsUnlocked()));
        SaveManager.SetPersistentVariable("User", "Days", 3);
        InventoryDatabase.GetItemByName("KiteString")!.SetAmount(1);
        Assert.Equal((true, true, true), (fair.IsUnlocked(), choice.IsUnlocked(), market.IsUnlocked()));
        Assert.Equal("KiteString", Assert.Single(market.consumableItems).itemData!.Name);
        // The columns needs, needsAny and with fill three separate lists, and the names keep the
        // order of the cell.
        Assert.Equal(("Fair", "Market Choice", "Market"),
            (Names(guest.requiredActivities), Names(guest.optionalRequiredActivities), Names(guest.overwrittenActivities)));
        Assert.Equal((true, true, ActivityPriorityRemoveTrigger.Interaction, ActivityAppearMode.OnlyShowThis),
            (harvest.prioritizeWhenDateModifierIsInRange, harvest.prioritizeWhenAppearDateChange, harvest.priorityRemoveTrigger,
            harvest.appearMode));

        // The line below contains three mistakes, and each must be reported. The activity is still
        // read, but it stays locked.
        string[] errors = ["isn't a condition on a saved variable", "there is no activity \"Nobody\"", "is no valid condition"];
        foreach (var error in errors) _game.Expect(error);
        Assert.False(Read("name=Odd saved=User:Nothing=1 with=Nobody item=KiteString>many").activities[0].exclusions.IsUnlocked());

        NNarrativeActivityExclusions Rules(int at) => scene.activities[at].exclusions;
        static string Names(List<NActivityData> activities) => string.Join(' ', activities.Select(static a => a.dataName));

        static NSceneData Read(params string[] lines)
        {
            // The second line of the real table holds the names of the columns, so the test
            // follows the table when its columns change.
            string[] columns = [.. File.ReadLines(Path.Combine(GameContent.Folder, "tables", "activities.csv")).ElementAt(1).Split(',')];
            return VillageMoments.Read([.. lines.Select((line, i) =>
            {
                // The id, the kind and the hours are given here for all lines. A line must not
                // repeat them, as a key can't occur twice in the dictionary. Cells are split at
                // the first equals sign alone, so "saved=User:Days>=3" keeps its condition
                // "User:Days>=3".
                var cells = $"id={600 + i} kind=Sight hours=0-23 {line}".Split(' ').Select(static c => c.Split('=', 2))
                    .ToDictionary(static c => c[0], static c => c[1].Replace(';', ' '));
                // Columns that the line doesn't mention stay empty. A key that is no column of the
                // table is left out.
                return new TableRow("activities.csv", i, columns, [.. columns.Select(c => cells.GetValueOrDefault(c, ""))]);
            })]);
        }
    }

    [Fact]
    public void Dates_that_a_dialogue_has_set_for_an_activity_survive_a_restart()
    {
        var picnic = NActivityDatabase.GetActivityByName("Picnic")!;
        // The seven extra ticks are less than a microsecond. They show that the save keeps the
        // full precision of a date.
        var window = new NDateRange(new DateTime(2026, 5, 1, 9, 0, 0).AddTicks(7), DateTime.MaxValue);
        NActivitiesAppearDates.AddDate(picnic.id, window, updateSavedDataAfter: true);
        NActivitiesAppearDates.AddDate(7, NDateRange.Default, updateSavedDataAfter: true);
        // Adding a date marks it as recently changed. The mark is removed for activity 7 but not
        // for the picnic, so the restart has to keep both states.
        NActivitiesAppearDates.SetRecentlyChangedState(7, newState: false, updateSavedDataAfter: true);
        _game.Restart();
        Assert.Equal([picnic.id, 7], NActivitiesAppearDates.AppearDates.Keys);
        Assert.Equal((window, true, false),
            (NActivitiesAppearDates.GetDate(picnic.id), NActivitiesAppearDates.GetRecentlyChangedState(picnic.id),
            NActivitiesAppearDates.GetRecentlyChangedState(7)));
        NActivitiesAppearDates.RemoveSetDate(picnic.id, updateSavedDataAfter: true);
        // After the removal the date counts as not set, and reading it gives the default range.
        Assert.Equal((false, NDateRange.Default), (NActivitiesAppearDates.IsDateSet(picnic.id), NActivitiesAppearDates.GetDate(picnic.id)));
        // a damaged save leaves all activities available
        SaveManager.SetPersistentVariable("Activities:ActivitiesAppearDates", "{\"members\":");
        Assert.Empty(NActivitiesAppearDates.AppearDates);
    }

    /// <summary>
    /// The new number follows the highest one in use, so "Picnic (4)" leads to 5 and not to the
    /// free number 1. A name that nobody uses stays as it is.
    /// </summary>
    [Theory]
    [InlineData("Picnic", "Picnic (4),Picnic", "Picnic (5)")]
    [InlineData("Picnic", "Picnic", "Picnic (1)")]
    [InlineData("Picnic", "Soup", "Picnic")]
    public void A_new_activity_gets_a_number_if_its_name_is_already_used(string name, string taken, string free) =>
        Assert.Equal(free, NActivityDatabase.ValidateName(name, taken.Split(',')));

    /// <summary>
    /// Adding hour 5 extends 6-8 to 5-8 but doesn't join it with 1-3, because hour 4 is missing.
    /// Removing hour 2 from 1-3 splits it into two intervals of one hour, and removing the single
    /// hour of 4-4 leaves nothing.
    /// </summary>
    [Theory]
    [InlineData("1-3 6-8", 5, true, "1-3 5-8")]
    [InlineData("1-3", 2, false, "1-1 3-3")]
    [InlineData("1-3", 2, true, "1-2 2-3")] // two intervals that overlap at hour 2
    [InlineData("", 23, true, "23-23")]
    [InlineData("4-4", 4, false, "")]
    public void Single_hours_can_be_added_to_an_interval_and_removed_from_it(string before, int block, bool isOn, string after)
    {
        // The first and the third character are read as digits, so the hours in "before" must have
        // one digit. An empty text gives an interval without any hours.
        var interval = new NTimeInterval(before.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static r =>
            new NTimeIntervalElement(new IntRange(r[0] - '0', r[2] - '0'))));
        interval.SetBlockState(block, isOn);
        Assert.Equal(after, string.Join(' ', interval.intervals.Select(static i => $"{i.ExecutionRange.start}-{i.ExecutionRange.end}")));
        Assert.Equal(interval.GetAllBlocks().Contains(14), interval.TimeInRange(new DateTime(2026, 1, 1, 14, 59, 59)));
    }
}
