/*
 * Checks the rules of time and chance behind the wardrobe's offers: when a timer ends, when an
 * offer is renewed, how long a box rests and what a weighted draw returns. The timing tests pass
 * the current time in as an argument, so they need no running game and don't depend on the hour.
 * The draw test starts a headless game first and has a random outcome, so it compares a count with
 * a range.
 */
namespace Fernhallow.Tests;

public class OfferTests
{
    private static DateTime At(string time) => DateTime.Parse("2026-05-01 " + time, null);

    private static TimerData Daily(int hour) => new(hour, 0, 0, TimerType.SpecificTime);

    /// <summary>
    /// The end is strictly later than now: at exactly 20:00:00 the timer already points to the next
    /// day.
    /// </summary>
    [Theory]
    [InlineData("19:59:59", "2026-05-01 20:00")]
    [InlineData("20:00:00", "2026-05-02 20:00")]
    public void A_timer_set_to_an_earlier_time_of_day_ends_on_the_next_day(string now, string end) =>
        Assert.Equal(DateTime.Parse(end, null), Daily(20).GetTimerEndTime(At(now)));

    [Theory]
    [InlineData("08:00", 9, 21, "2026-05-01 09:00")]
    [InlineData("10:00", 9, 21, "2026-05-01 21:00")]
    [InlineData("22:00", 9, 21, "2026-05-02 09:00")]
    [InlineData("08:00", 21, 9, "2026-05-01 21:00")] // the first time in the list wins, not the earliest one
    public void An_offer_is_renewed_at_the_first_listed_time_that_is_still_to_come(string now, int first, int second, string end)
    {
        var timing = new ClothesTimingConfig { DailyTimers = [Daily(first), Daily(second)] };
        Assert.Equal(DateTime.Parse(end, null), timing.NextRenewal(At(now)));
    }

    [Fact]
    public void The_cooldown_of_a_box_grows_with_each_use_and_is_short_again_after_a_long_pause()
    {
        static TimerData Hours(int hours) => new(hours, 0, 0, TimerType.TimeInterval);
        var timing = new ClothesTimingConfig { TutorialTimers = [Hours(1)], DailyTimers = [Hours(2), Hours(3), Hours(4)] };
        var (now, end, daily, cooldowns) = (At("08:00"), DateTime.MinValue, 0, new List<double>());
        for (var claimed = 1; claimed <= 7; claimed++)
        {
            // If the player leaves the box alone for 6 hours after a cooldown, the next cooldown is short again. A pause of 5.9 hours isn't
            // enough.
            if (claimed == 6) now = end.AddHours(6);
            // The ref argument carries the position in DailyTimers from one use to the next. The
            // first use takes the tutorial time of 1 hour, then 2, 3 and 4 follow, and the last
            // entry repeats until the pause before the sixth use leads back to 2. The first pass
            // has no earlier end, so it passes now.
            end = timing.NextCooldownEnd(now, claimed, ref daily, end == DateTime.MinValue ? now : end);
            cooldowns.Add((end - now).TotalHours);
            now = end.AddHours(5.9);
        }
        Assert.Equal([1, 2, 3, 4, 4, 2, 3], cooldowns);
    }

    [Fact]
    public void A_random_selection_contains_no_item_twice_and_follows_the_weights_of_the_items()
    {
        using var game = new HeadlessGame();
        static LookBoxItemRatios Entry(LooksBoxItem kind, float weight) => new() { ItemType = kind, Probability = weight };
        LookBoxItemRatios[] pool = [Entry(LooksBoxItem.HairColor, 0), Entry(LooksBoxItem.HairStyle, 1), Entry(LooksBoxItem.Accesory, 3)];
        // Weight 0 keeps the hair colour out, so a request for five returns two.
        Assert.Equal(2, DropTable.Draw(pool, 5, static e => e.Probability).Distinct().Count());
        Assert.Empty(DropTable.Draw(pool, 5, static e => e.Probability, ["HairStyle", "Accesory"]));
        var heavy = Enumerable.Range(0, 4000).Count(_ =>
            DropTable.Draw(pool, 1, static e => e.Probability)[0].ItemType == LooksBoxItem.Accesory);
        // Weights 1 and 3 give the accessory 3/4 of 4000 draws, about 3000. A margin of 150 is
        // more than five standard deviations, so bad luck hardly ever fails this.
        Assert.InRange(heavy, 2850, 3150);

        var hits = new List<object>();
        foreach (var entry in pool) entry.Drop.Drawn += hits.Add;
        pool[0].Drop.Always = true; // this item is drawn every time, although its weight is 0
        var drawn = DropTable.Draw(pool, 2, static e => e.Probability);
        Assert.Equal((2, pool[0]), (drawn.Count, drawn[0]));
        Assert.Equal(drawn, hits);
        Assert.NotNull(pool[0].Drop.Table);
        Assert.Same(pool[0].Drop.Table, pool[1].Drop.Table);
    }
}
