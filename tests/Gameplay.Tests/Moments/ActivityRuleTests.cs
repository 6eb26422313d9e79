namespace Fernhallow.Tests;

public sealed class ActivityRuleTests : IDisposable
{
    private const string PlayerName = "24b32d6e-8b9b-5de4-a238-8b0317bfb116"; // a saved text
    private const string LastLoad = "f26554ba-e297-4a67-8884-7d340fc6b222"; // a saved date

    private readonly HeadlessGame _game = new(at: "2026-05-01 12:00");

    public ActivityRuleTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    private static NTimeInterval AllDay => new([new NTimeIntervalElement(new IntRange(0, 23))]);

    /// <summary>An activity of the database's number 500 and up, that is always open unless told otherwise.</summary>
    private static NCharacterActivityData Make(int id = 500, NNarrativeActivityExclusions? rules = null) =>
        new() { id = id, dataName = "a" + id, exclusions = rules ?? new NNarrativeActivityExclusions { timeInterval = AllDay } };

    [Fact]
    public void An_activity_is_open_within_its_window_and_hours_unless_forced()
    {
        var told = Make(rules: new NNarrativeActivityExclusions
        { timeInterval = AllDay, availabilityMode = AvailabilityMode.WaitForAppearDateSet });
        var never = Make(501, new NNarrativeActivityExclusions());
        Assert.False(told.exclusions.IsUnlocked());
        Assert.False(never.exclusions.IsUnlocked());
        Assert.True(new NActivityExclusions().IsUnlocked()); // rules of nobody ask for no hours
        told.exclusions.AppearDateRange = new NDateRange(NTimeManager.CurrentTime, NTimeManager.CurrentTime);
        Assert.True(told.exclusions.IsUnlocked());
        _game.Clock.Advance(TimeSpan.FromSeconds(1));
        Assert.False(told.exclusions.IsUnlocked());

        var scout = NActivityDatabase.GetActivityByName("Lanterns")!; // by noon, in spring
        Assert.False(scout.exclusions.IsUnlocked());
        NActivityExclusionsManager.AddForcedActivity(scout);
        NActivityExclusionsManager.AddForcedActivity(scout);
        NActivityExclusionsManager.RemoveForcedActivity(scout);
        _game.Restart();
        GameSetup.Register();
        Assert.True(NActivityDatabase.GetActivityByName("Lanterns")!.exclusions.IsUnlocked());
        NActivityExclusionsManager.ClearForcedActivities();
        Assert.False(NActivityDatabase.GetActivityByName("Lanterns")!.exclusions.IsUnlocked());
    }

    /// <summary>Once a week, or every third day: the same days are never the closed ones for ever.</summary>
    [Fact]
    public void Whoever_comes_now_and_then_meets_the_tortoise_whatever_the_rhythm()
    {
        var (trader, day) = (NActivityDatabase.GetActivityByName("Trader")!.exclusions.dateModifierPreset!, new DateTime(2026, 5, 1));
        var missed = from rhythm in Enumerable.Range(1, 13)
                     from first in Enumerable.Range(0, rhythm)
                     where !Enumerable.Range(0, 7).Any(visit => trader.TimeInRange(day.AddDays(first + visit * rhythm)))
                     select $"every {rhythm} days from day {first}";
        Assert.Equal([], missed);
        Assert.InRange(Enumerable.Range(0, 300).Count(d => trader.TimeInRange(day.AddDays(d))), 190, 210);
    }

    /// <summary>Whoever paid for it would wait in vain.</summary>
    [Fact]
    public void The_tortoise_has_nothing_for_a_moment_that_a_story_has_ended()
    {
        var (pie, picnic) = (InventoryDatabase.GetItemByName("WarmPie")!, NActivityDatabase.GetActivityByName("PicnicPie")!.exclusions);
        Assert.False(UnseenMoments.IsUseful(pie)); // nobody has told of it
        foreach (var wasMet in (bool[])[false, true])
        {
            foreach (var (window, isMissed) in (ReadOnlySpan<(NDateRange, bool)>)[
                (NDateRange.Default, true), (NDateRange.Default with { startDate = DateTime.MaxValue }, false),
                (NDateRange.Default with { endDate = NTimeManager.CurrentTime.AddHours(-1) }, false)])
            {
                picnic.AppearDateRange = window;
                picnic.AppearDateRecentlyChanged = !wasMet;
                Assert.Equal((wasMet, window, isMissed), (wasMet, window, UnseenMoments.IsUseful(pie)));
            }
        }
    }

    [Fact]
    public void Items_open_and_close()
    {
        var string1 = InventoryDatabase.GetItemByName("KiteString")!;
        var needs = new NActivityRequiredInventoryItem { itemData = string1 };
        var more = new NActivityRequiredInventoryItem { itemData = string1, mode = RequiredInventoryItem.Mode.GreaterThan, quantity = 1 };
        var fewer = new NActivityRequiredInventoryItem { itemData = string1, mode = RequiredInventoryItem.Mode.SmallerThan, quantity = 1 };
        var without = new NActivityExclusions { excludedItems = { new NActivityInventoryItem { itemData = string1 } } };
        Assert.Equal((false, false, true, true), (needs.IsMet, more.IsMet, fewer.IsMet, without.IsUnlocked()));
        string1.SetAmount(1);
        Assert.Equal((true, false, false, false), (needs.IsMet, more.IsMet, fewer.IsMet, without.IsUnlocked()));
        // nobody has to buy anything to have less of it
        Assert.Equal([needs, more], new NActivityExclusions { requiredItems = { needs, fewer, more } }.ItemsToOwn);
    }

    [Theory]
    [InlineData("Ada", "Equals", true)]
    [InlineData("ada", "Equals", false)]
    [InlineData("ada", "NotEquals", true)]
    [InlineData("Bob", "LessThan", false)] // texts have no order
    public void Saved_texts_are_compared_letter_by_letter(string with, string how, bool holds)
    {
        SaveManager.SetPersistentVariable(PlayerName, "Ada");
        Assert.Equal(holds, new NActivitySMVariable
        { variableGUID = PlayerName, comparedValue = with, compareOperator = Enum.Parse<VariableCompareOperator>(how) }.Validate());
    }

    [Theory]
    [InlineData("05/12/2024")]
    [InlineData("05/12/2024 13:30:00")] // an afternoon in December, not in May
    [InlineData("2024-12-05T13:30:00")]
    public void Saved_dates_are_read_as_they_were_meant(string date)
    {
        SaveManager.SetPersistentVariable(LastLoad, new DateTime(2024, 12, 5, 14, 0, 0));
        Assert.True(Compare(date, VariableCompareOperator.GreaterThan));
        SaveManager.SetPersistentVariable(LastLoad, new DateTime(2024, 11, 30));
        Assert.True(Compare(date, VariableCompareOperator.LessThan));
        Assert.False(Compare("no date", VariableCompareOperator.NotEquals));

        static bool Compare(string with, VariableCompareOperator how) =>
            new NActivitySMVariable { variableGUID = LastLoad, comparedValue = with, compareOperator = how }.Validate();
    }

    [Fact]
    public void Variables_of_different_types_are_never_alike()
    {
        _game.Expect("Cannot compare String type with DateTime type.");
        Assert.False(new NActivitySMVariable
        {
            variableGUID = PlayerName, comparedVariableGUID = LastLoad, comparisonMode = NActivitySMVariableComparisonMode.Variable,
        }.Validate());
    }

    [Fact]
    public void Whoever_needs_somebody_comes_only_with_them()
    {
        var (a, b, c, d) = (Make(1), Make(2), Make(3), Make(4));
        a.exclusions.requiredActivities.Add(b);
        b.exclusions.requiredActivities.Add(a); // a circle ends
        Assert.Equal((true, "a1 a2"), Check(a, a, b));
        Assert.False(Check(a, a, c).Holds);
        c.exclusions.optionalRequiredActivities.AddRange([b, d]);
        Assert.Equal((true, "a3 a4"), Check(c, c, b, d)); // b lacks a, and leaves nothing behind
        Assert.False(Check(c, c, b).Holds);

        static (bool Holds, string Needs) Check(NActivityData activity, params NActivityData[] candidates)
        {
            var all = new List<NActivityData>();
            return (activity.exclusions.CheckRequiredActivities(candidates, [], ref all),
                string.Join(' ', all.Select(static n => n.dataName)));
        }
    }

    [Fact]
    public void Whoever_takes_a_place_takes_it_in_any_order_but_not_from_those_who_are_needed()
    {
        var (a, b, c) = (Make(1), Make(2), Make(3));
        a.exclusions.excludedActivities.Add(b);
        Assert.Equal(["a2"], Removed(a, b, c));
        Assert.Equal(["a2"], Removed(b, c, a));
        c.exclusions.requiredActivities.Add(b);
        Assert.Equal(["a1"], Removed(c, a, b)); // c has brought b already
        Assert.Equal(["a3", "a2"], Removed(a, c, b));

        static string[] Removed(params NActivityData[] order) =>
            [.. FilterSteps.FilterCandidatesByShowableCandidates([.. order.Select(FilterSteps.WithLinks)], [])
                .Select(static r => r.data.dataName)];
    }

    /// <summary>Each line stands for a moment, and says in which columns it asks for something.</summary>
    [Fact]
    public void The_table_says_all_that_decides_about_a_moment()
    {
        var scene = Read(
            "name=Fair saved=User:Days>=3", "name=Choice savedAny=User:Days=1;User:Days=$Currency:Coins",
            "name=Market item=KiteString=1 uses=KiteString", "name=Guest needs=Fair needsAny=Market;Choice with=Market",
            "name=Harvest first=TRUE raisedUntil=Interaction appears=OnlyShowThis");
        var (fair, choice, market, guest, harvest) = (Rules(0), Rules(1), Rules(2), Rules(3), Rules(4));
        SaveManager.SetPersistentVariable("Currency", "Coins", 3);
        Assert.Equal((false, false, false), (fair.IsUnlocked(), choice.IsUnlocked(), market.IsUnlocked()));
        SaveManager.SetPersistentVariable("User", "Days", 3);
        InventoryDatabase.GetItemByName("KiteString")!.SetAmount(1);
        Assert.Equal((true, true, true), (fair.IsUnlocked(), choice.IsUnlocked(), market.IsUnlocked()));
        Assert.Equal("KiteString", Assert.Single(market.consumableItems).itemData!.Name);
        Assert.Equal(("Fair", "Market Choice", "Market"),
            (Names(guest.requiredActivities), Names(guest.optionalRequiredActivities), Names(guest.overwrittenActivities)));
        Assert.Equal((true, true, ActivityPriorityRemoveTrigger.Interaction, ActivityAppearMode.OnlyShowThis),
            (harvest.prioritizeWhenDateModifierIsInRange, harvest.prioritizeWhenAppearDateChange, harvest.priorityRemoveTrigger,
            harvest.appearMode));

        string[] faults = ["compares no saved variable", "there is no activity \"Nobody\"", "is no amount"];
        foreach (var fault in faults) _game.Expect(fault);
        Assert.False(Read("name=Odd saved=User:Nothing=1 with=Nobody item=KiteString>many").activities[0].exclusions.IsUnlocked());

        NNarrativeActivityExclusions Rules(int at) => scene.activities[at].exclusions;
        static string Names(List<NActivityData> activities) => string.Join(' ', activities.Select(static a => a.dataName));

        static NSceneData Read(params string[] lines)
        {
            string[] columns = [.. File.ReadLines(Path.Combine(GameContent.Folder, "tables", "activities.csv")).ElementAt(1).Split(',')];
            return VillageMoments.Read([.. lines.Select((line, i) =>
            {
                var cells = $"id={600 + i} kind=Sight hours=0-23 {line}".Split(' ').Select(static c => c.Split('=', 2))
                    .ToDictionary(static c => c[0], static c => c[1].Replace(';', ' '));
                return new TableRow("activities.csv", i, columns, [.. columns.Select(c => cells.GetValueOrDefault(c, ""))]);
            })]);
        }
    }

    [Fact]
    public void Dates_of_stories_last_and_raise_activities()
    {
        var picnic = NActivityDatabase.GetActivityByName("Picnic")!;
        var window = new NDateRange(new DateTime(2026, 5, 1, 9, 0, 0).AddTicks(7), DateTime.MaxValue);
        NActivitiesAppearDates.AddDate(picnic.id, window, updateSavedDataAfter: true);
        NActivitiesAppearDates.AddDate(7, NDateRange.Default, updateSavedDataAfter: true);
        NActivitiesAppearDates.SetRecentlyChangedState(7, newState: false, updateSavedDataAfter: true);
        _game.Restart();
        Assert.Equal([picnic.id, 7], NActivitiesAppearDates.AppearDates.Keys);
        Assert.Equal((window, true, false),
            (NActivitiesAppearDates.GetDate(picnic.id), NActivitiesAppearDates.GetRecentlyChangedState(picnic.id),
            NActivitiesAppearDates.GetRecentlyChangedState(7)));
        NActivitiesAppearDates.RemoveSetDate(picnic.id, updateSavedDataAfter: true);
        Assert.Equal((false, NDateRange.Default), (NActivitiesAppearDates.IsDateSet(picnic.id), NActivitiesAppearDates.GetDate(picnic.id)));
        SaveManager.SetPersistentVariable("Activities:ActivitiesAppearDates", "{\"members\":"); // a save that broke off closes nothing
        Assert.Empty(NActivitiesAppearDates.AppearDates);
    }

    [Theory]
    [InlineData("Picnic", "Picnic (4),Picnic", "Picnic (5)")]
    [InlineData("Picnic", "Picnic", "Picnic (1)")]
    [InlineData("Picnic", "Soup", "Picnic")]
    public void A_taken_name_gets_the_next_number(string name, string taken, string free) =>
        Assert.Equal(free, NActivityDatabase.ValidateName(name, taken.Split(',')));

    [Theory]
    [InlineData("1-3 6-8", 5, true, "1-3 5-8")]
    [InlineData("1-3", 2, false, "1-1 3-3")]
    [InlineData("1-3", 2, true, "1-2 2-3")] // it is on twice now
    [InlineData("", 23, true, "23-23")]
    [InlineData("4-4", 4, false, "")]
    public void Blocks_of_the_day_are_switched_one_by_one(string before, int block, bool isOn, string after)
    {
        var interval = new NTimeInterval(before.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static r =>
            new NTimeIntervalElement(new IntRange(r[0] - '0', r[2] - '0'))));
        interval.SetBlockState(block, isOn);
        Assert.Equal(after, string.Join(' ', interval.intervals.Select(static i => $"{i.ExecutionRange.start}-{i.ExecutionRange.end}")));
        Assert.Equal(interval.GetAllBlocks().Contains(14), interval.TimeInRange(new DateTime(2026, 1, 1, 14, 59, 59)));
    }
}
