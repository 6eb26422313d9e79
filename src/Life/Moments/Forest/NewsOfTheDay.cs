namespace Fernhallow;

/// <summary>
/// Lets what is new last for weeks. The first moments come as fast as there is time for them, later ones by the day and in the order of
/// their numbers, so that the youngest tale is the last. All but the next one are put off until tomorrow, and at each start anew: whoever
/// returns after weeks finds one that is new, and not all of them.
/// </summary>
internal static class NewsOfTheDay
{
    /// <summary>How long something is put off. A later date was set while the clock was ahead, or by a story.</summary>
    internal static readonly TimeSpan LongestRest = TimeSpan.FromDays(1);

    /// <summary>Seconds without a story until the next one.</summary>
    internal const float Pause = 285;

    /// <summary>Moments that a village gets to know as fast as it can.</summary>
    private const int AtOnce = 22;

    /// <summary>The tales with higher numbers come one part a day, however long somebody plays: they are for the fifth and sixth week.
    /// </summary>
    private const int LastAtOnce = 65;

    /// <summary>From here on they are spared. Any earlier, the first visits of ten minutes would bring nothing new.</summary>
    private const int Many = 29;

    /// <summary>Seconds of a visit after which it brings more than its day has.</summary>
    private const double LongVisit = 1800;

    private const double SecondsBetweenMore = 1200;

    private static readonly SavedRecord<SavedNews> _saved = new("5f6c1a0e-7d43-4b8e-9a35-c2e0b1d86f74", static () => new());
    private static readonly ResetAtRestart _reset = new(static () => _last = 0);
    private static double _last;

    /// <summary>What was bought for comes at once, and sights tell nothing.</summary>
    private static List<NCharacterActivityData> All =>
        [.. SnuvelActivityLoader.FindCurrentSceneActivities().OfType<NCharacterActivityData>()
            .Where(static a => a.exclusions.requiredItems.Count == 0)];

    private static string Today => NumberText.ShortOf(GoodMorning.Today);

    /// <summary>Keeps out of the next drawing what the player hasn't met, but for the one that was let in.</summary>
    internal static void PutOff() => PutOff(All, CountMet(All) >= AtOnce);

    /// <summary>
    /// The one that waits for the player, or a new one when its time has come. It comes whatever the hour, but nothing that needs the night
    /// comes by day. What was overlooked for two days makes room for another one, and comes back later.
    /// </summary>
    internal static NActivityData? LetIn()
    {
        var all = All;
        var met = CountMet(all);
        if (met >= AtOnce) UnseenMoments.BeginTales();
        PutOff(all, met >= AtOnce);
        if (met < AtOnce) return null;
        var (now, saved) = (NTimeManager.CurrentTime, _saved.Value);
        var came = saved.day == Today ? saved.count : 0;
        if (all.Find(IsLetIn) is { } waiting)
        {
            if (saved.day != Today) Note(waiting, 1);
            return waiting;
        }
        var isDue = came < met switch { < Many => 4, < Many + 4 => 2, _ => 1 };
        var isMoreDue = Loop.HasFocus && Time.Seconds > LongVisit && (met < Many || Time.Seconds - _last > SecondsBetweenMore);
        if (!(isDue || isMoreDue) || all.Exists(a => a.id != saved.last && IsNew(a) && UnseenMoments.IsStanding(a))) return null;
        var next = all.Where(a => (isDue || a.id <= LastAtOnce) && IsNew(a) && a.exclusions.IsFitting(now) && UnseenMoments.HasRoom(a))
            .OrderBy(a => a.id == saved.last).ThenBy(a => IsFirstPart(a, all)).ThenBy(static a => a.id).FirstOrDefault();
        if (next == null) return null;
        next.exclusions.AppearDateRange = NDateRange.Default;
        NActivityExclusionsManager.AddForcedActivity(next);
        Note(next, came + 1);
        _last = Time.Seconds;
        return next;
    }

    /// <summary>The tortoise is back for the next drawing, whatever the hour, as long as it has something that is missing.</summary>
    internal static void CallTrader()
    {
        var trader = NActivityDatabase.GetActivityByName("Trader");
        if (trader == null || UnseenMoments.IsUnseen(trader) || CountMet(All) < AtOnce) return;
        var isMissed = SnuvelActivityLoader.FindCurrentSceneActivities()
            .Exists(static a => a.exclusions.requiredItems.Exists(static i => !i.Holds && UnseenMoments.HasUse(i.itemData!)));
        if (isMissed && trader.exclusions.IsFitting(NTimeManager.CurrentTime)) NActivityExclusionsManager.AddForcedActivity(trader);
    }

    private static void Note(NActivityData moment, int count)
    {
        var saved = _saved.Value;
        var days = moment.id == saved.last ? saved.days + (saved.day == Today ? 0 : 1) : 1;
        _saved.Value = new SavedNews { day = Today, count = count, last = moment.id, days = days };
    }

    private static void PutOff(List<NCharacterActivityData> all, bool hasBegun)
    {
        var now = NTimeManager.CurrentTime;
        var early = all.FindAll(a => (hasBegun || a.id > LastAtOnce) && IsNew(a) && !a.exclusions.IsPutOff(now));
        var saved = _saved.Value;
        var overlooked = saved.day != Today && saved.days > 1 ? saved.last : 0;
        if (early.Find(a => IsLetIn(a) && a.id != overlooked && a.exclusions.IsFitting(now)) is { } first) early.Remove(first);
        if (early.Count == 0) return;
        foreach (var moment in early)
        {
            if (moment.exclusions.IsUnlockedByForce()) NActivityExclusionsManager.RemoveForcedActivity(moment);
            NActivitiesAppearDates.AddDate(
                moment.id, moment.exclusions.AppearDateRange with { startDate = now + LongestRest }, updateSavedDataAfter: false);
        }
        NActivitiesAppearDates.UpdateSavedData();
    }

    /// <summary>Tales take back their first parts: who has heard of a later one knows them.</summary>
    private static int CountMet(List<NCharacterActivityData> all)
    {
        var earlier = all.Where(static a => IsTold(a) && a.exclusions.AppearDateSet)
            .SelectMany(static a => a.exclusions.excludedActivities).ToHashSet();
        return all.Count(a => earlier.Contains(a) || IsToldAnew(a) || !UnseenMoments.IsUnseen(a));
    }

    /// <summary>Nobody has met it, and it lacks nothing but its time.</summary>
    private static bool IsNew(NActivityData moment) => UnseenMoments.IsUnseen(moment) && !IsToldAnew(moment)
        && (!IsTold(moment) || moment.exclusions.AppearDateSet)
        && moment.exclusions.AppearDateRange.startDate != DateTime.MaxValue && !moment.exclusions.AwaitsItsDay(NTimeManager.CurrentTime)
        && moment.exclusions.IsUnlockedBasedOnItems();

    private static bool IsLetIn(NActivityData moment) => IsNew(moment) && moment.exclusions.IsUnlockedByForce();

    private static bool IsTold(NActivityData moment) => moment.exclusions.availabilityMode == AvailabilityMode.WaitForAppearDateSet;

    private static bool IsFirstPart(NActivityData moment, List<NCharacterActivityData> all) =>
        moment.exclusions.excludedActivities.Count == 0 && all.Exists(a => IsTold(a) && a.exclusions.excludedActivities.Contains(moment));

    /// <summary>Letters come with every neighbour, and wait for no day.</summary>
    private static bool IsToldAnew(NActivityData moment) => !IsTold(moment) && moment.exclusions.AppearDateSet
        && moment.exclusions.AppearDateRange.startDate == DateTime.MinValue && !moment.exclusions.IsUnlockedByForce();
}

/// <summary>Saved: how much that was new a day has brought.</summary>
public sealed class SavedNews
{
    public string day = "";
    public int count;

    /// <summary>The number of the latest one.</summary>
    public int last;

    /// <summary>On which it waited.</summary>
    public int days;
}
