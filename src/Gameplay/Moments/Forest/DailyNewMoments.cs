namespace Fernhallow;

/// <summary>
/// Lets what is new last for weeks. The first moments come as fast as there is time for them, later ones by the day and in the order of
/// their numbers, so that the youngest tale is the last. All but the next one are put off until tomorrow, and at each start anew: whoever
/// returns after weeks finds one that is new, and not all of them.
/// </summary>
internal static class DailyNewMoments
{
    private static readonly SavedRecord<SavedNews> _saved = new("5f6c1a0e-7d43-4b8e-9a35-c2e0b1d86f74", static () => new());
    private static readonly ResetAtRestart _reset = new(static () => _lastAdmittedAt = 0);
    private static double _lastAdmittedAt;

    /// <summary>What was bought for comes at once, and sights tell nothing.</summary>
    private static List<NCharacterActivityData> All =>
        [.. SnuvelActivityLoader.FindCurrentSceneActivities().OfType<NCharacterActivityData>()
            .Where(static a => a.exclusions.ItemsToOwn.Count == 0)];

    private static string Today => NumberText.ShortOf(DailyGreeting.Today);

    /// <summary>Keeps out of the next drawing what the player hasn't met, but for the one that was let in.</summary>
    internal static void Postpone() => Postpone(All, CountKnown(All));

    /// <summary>
    /// The one that waits for the player, or a new one when its time has come. It comes whatever the hour, but nothing that needs the night
    /// comes by day. What was overlooked for too long makes room for another one, and comes back later.
    /// </summary>
    internal static NActivityData? AdmitNext()
    {
        var all = All;
        var known = CountKnown(all);
        if (known >= TalePacing.DailyLimitFrom) MomentProgress.BeginTales();
        Postpone(all, known);
        if (known < TalePacing.DailyLimitFrom) return null;
        var (now, saved) = (NTimeManager.CurrentTime, _saved.Value);
        var came = saved.day == Today ? saved.count : 0;
        if (all.Find(static a => a.State == MomentState.Admitted) is { } waiting)
        {
            if (saved.day != Today) SaveAdmitted(waiting, 1);
            return waiting;
        }
        var isDue = came < TalePacing.NewPerDay(known);
        var isMoreDue = Loop.HasFocus && Time.Seconds > TalePacing.LongSessionSeconds
            && (known < TalePacing.LowerLimitFrom || Time.Seconds - _lastAdmittedAt > TalePacing.SecondsBetweenExtras);
        if (!isDue && !isMoreDue) return null;
        // one after the other, but what was overlooked holds nobody up
        if (all.Exists(a => IsNew(a) && UnseenMoments.IsWaitingInVillage(a) && a.id != saved.last)) return null;
        var next = all.Where(a => (isDue || a.id < TalePacing.FirstLateTaleId) && IsNew(a) && a.exclusions.IsFitting(now)
                && UnseenMoments.HasRoom(a))
            .OrderBy(a => a.id == saved.last).ThenBy(static a => a.IsFirstPart).ThenBy(static a => a.id).FirstOrDefault();
        if (next == null) return null;
        MomentProgress.Admit(next);
        SaveAdmitted(next, came + 1);
        _lastAdmittedAt = Time.Seconds;
        return next;
    }

    /// <summary>The tortoise is back for the next drawing, whatever the hour, as long as it has something that is missing.</summary>
    internal static void CallTrader()
    {
        var trader = NActivityDatabase.GetActivityByName("Trader");
        if (trader == null || UnseenMoments.IsUnseen(trader) || CountKnown(All) < TalePacing.DailyLimitFrom) return;
        var isMissed = SnuvelActivityLoader.FindCurrentSceneActivities()
            .Exists(static a => a.exclusions.ItemsToOwn.Exists(static i => !i.IsMet && UnseenMoments.IsUseful(i.itemData!)));
        if (isMissed && trader.exclusions.IsFitting(NTimeManager.CurrentTime)) MomentProgress.HoldOpen(trader);
    }

    private static void SaveAdmitted(NActivityData moment, int count)
    {
        var saved = _saved.Value;
        var days = moment.id == saved.last ? saved.days + (saved.day == Today ? 0 : 1) : 1;
        _saved.Value = new SavedNews { day = Today, count = count, last = moment.id, days = days };
    }

    private static void Postpone(List<NCharacterActivityData> all, int knownCount)
    {
        var saved = _saved.Value;
        var overlooked = saved.day != Today && saved.days >= TalePacing.MaxIgnoredDays ? saved.last : 0;
        var early = all.FindAll(a => (knownCount >= TalePacing.DailyLimitFrom || a.id >= TalePacing.FirstLateTaleId)
            && a.State is MomentState.New or MomentState.Admitted);
        var waiting = early.Find(a =>
            a.State == MomentState.Admitted && a.id != overlooked && a.exclusions.IsFitting(NTimeManager.CurrentTime));
        MomentProgress.Postpone(early.FindAll(a => a != waiting));
    }

    /// <summary>Whoever has heard a later part of a tale knows the earlier ones. Letters wait for no day, and aren't among what is new.
    /// </summary>
    private static int CountKnown(List<NCharacterActivityData> all) =>
        all.Count(static a => a.State is MomentState.Met or MomentState.Over or MomentState.Announced);

    /// <summary>Nobody has let it in. What was put off may come as well as the others, as soon as a day has room for it.</summary>
    private static bool IsNew(NActivityData moment) => moment.State is MomentState.New or MomentState.Postponed;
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
