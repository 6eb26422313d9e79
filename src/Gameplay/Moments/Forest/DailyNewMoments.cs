namespace Fernhallow;

/// <summary>
/// Spreads the new moments over several weeks. At first, the next moment comes after a short pause. Later, each day brings a limited number
/// of moments, in the order of their ids. Whenever the game starts, all new moments except the next one are postponed until tomorrow. A
/// player who returns after weeks therefore finds one new moment, and not all of them. The moments of the missed days follow one by one
/// during long visits.
/// </summary>
internal static class DailyNewMoments
{
    private static readonly SavedRecord<SavedNews> _saved = new("5f6c1a0e-7d43-4b8e-9a35-c2e0b1d86f74", static () => new());
    private static readonly ResetAtRestart _reset = new(static () => _lastAdmittedAt = 0);
    private static double _lastAdmittedAt;

    /// <summary>
    /// All moments that are spread over the weeks: those with a dialogue. Moments that need a purchase are missing here, because they come
    /// as soon as the player has paid.
    /// </summary>
    private static List<NCharacterActivityData> All => AllWithDialogue.FindAll(static a => a.exclusions.ItemsToOwn.Count == 0);

    private static List<NCharacterActivityData> AllWithDialogue =>
        [.. SnuvelActivityLoader.FindCurrentSceneActivities().OfType<NCharacterActivityData>()];

    /// <summary>
    /// Latest new moment that came to the village, if the player has met it and it still has new lines. Null if a later part of its tale
    /// has begun, or if the moment doesn't fit now: its season is over, it needs the night, or the player has got its missing item.
    /// </summary>
    internal static NActivityData? LastMet => NActivityDatabase.GetActivityById(_saved.Value.last) is NCharacterActivityData last
        && CanReturn(last) && HasNewLines(last) ? last : null;

    private static string Today => NumberText.ShortOf(DailyGreeting.Today);

    /// <summary>
    /// Time at which the moments' hours are checked. If new moments always come by day, those for the night may also come by day. This is
    /// for players who never play in the evening, or who meet each day's new moment before the evening.
    /// </summary>
    private static DateTime TimeToFit => DaysSince(_saved.Value.lastEvening) > TalePacing.MaxDaysWithoutEvening
        ? NTimeManager.CurrentTime.Date.AddHours(23) : NTimeManager.CurrentTime;

    /// <summary>Postpones all moments that the player hasn't met, except the one that may come now.</summary>
    internal static void Postpone() => Postpone(All, CountKnown(All));

    /// <summary>
    /// Returns the new moment that waits for the player. If there is none and it is time for another one, makes the next moment available
    /// and returns it. A moment that the player has ignored for too long is replaced, and comes back later. Null if no moment is available.
    /// </summary>
    internal static NActivityData? AdmitNext()
    {
        var all = All;
        var known = CountKnown(all);
        if (known >= TalePacing.DailyLimitFrom) MomentProgress.BeginTales();
        Postpone(all, known);
        if (known < TalePacing.DailyLimitFrom) return null;
        var saved = _saved.Value;
        if (FindAdmitted(all) is { } waiting)
        {
            if (saved.day != Today) SaveAdmitted(waiting, 1);
            return waiting;
        }
        var (came, seconds) = (saved.day == Today ? saved.count : 0, PlayerPresence.PresentSeconds);
        var isLongSession = Loop.HasFocus && seconds > TalePacing.LongSessionSeconds;
        var isPauseOver = Loop.HasFocus && seconds - _lastAdmittedAt > TalePacing.SecondsBetweenExtras;
        var isWithinLimit = came < TalePacing.NewPerDay(known);
        var isForMissedDay = !isWithinLimit && isPauseOver && saved.missed > 0;
        var isExtra = !isWithinLimit && !isForMissedDay;
        if (isExtra && !(isLongSession && (isPauseOver || known < TalePacing.LowerLimitFrom))) return null;
        // While the player hasn't met the new moment in the village, no other one comes. A moment that was ignored for too long is an
        // exception, because it has to be replaced.
        if (all.Exists(a => IsNew(a) && UnseenMoments.IsWaitingInVillage(a) && a.id != saved.last)) return null;
        RememberEvening();
        var next = all.Where(a => (!isExtra || a.id < TalePacing.FirstLateTaleId) && IsNew(a) && a.exclusions.IsFitting(TimeToFit)
                && UnseenMoments.HasRoom(a))
            .OrderBy(a => a.id == saved.last).ThenBy(static a => a.IsFirstPart).ThenBy(static a => a.id).FirstOrDefault();
        if (next == null) return null;
        MomentProgress.Admit(next);
        SaveAdmitted(next, came + 1);
        if (isForMissedDay) _saved.Change(static s => s.missed--);
        _lastAdmittedAt = seconds;
        return next;
    }

    /// <summary>
    /// Lets the trader, a tortoise, come back with the next selection of moments, at any hour. The trader comes only if a moment still
    /// needs an item that the trader sells.
    /// </summary>
    internal static void CallTrader()
    {
        var trader = NActivityDatabase.GetActivityByName("Trader");
        if (trader == null || UnseenMoments.IsUnseen(trader) || CountKnown(All) < TalePacing.DailyLimitFrom) return;
        var isMissed = SnuvelActivityLoader.FindCurrentSceneActivities()
            .Exists(static a => a.exclusions.ItemsToOwn.Exists(static i => !i.IsMet && UnseenMoments.IsUseful(i.itemData!)));
        if (isMissed && trader.exclusions.IsFitting(TimeToFit)) MomentProgress.KeepAvailable(trader);
    }

    /// <summary>
    /// Selects a random moment that the player has met and that still has new lines. The moment may come outside its hours, because some
    /// players always play at the same time of day.
    /// </summary>
    /// <param name="selected">
    /// Moments that the village will show. The returned moment has room beside them, and beside the new moment.
    /// </param>
    /// <returns>Null if there is none.</returns>
    internal static NActivityData? SelectKnown(IReadOnlyCollection<NActivityData> selected)
    {
        var coming = FindAdmitted(All) is { } newMoment ? selected.Append(newMoment) : selected;
        var known = AllWithDialogue.FindAll(a => CanReturn(a) && !coming.Any(c => c == a || UnseenMoments.AreRivals(c, a)));
        var returning = Dice.RunIsolated(() =>
        {
            known.Shuffle();
            return known.Find(HasNewLines);
        });
        _saved.Change(s => s.returning = returning?.id ?? 0);
        return returning;
    }

    /// <summary>Whether the moment was selected by <see cref="SelectKnown"/>, and still fits.</summary>
    internal static bool IsReturning(NActivityData moment) => moment.id == _saved.Value.returning && CanReturn(moment);

    private static void SaveAdmitted(NActivityData moment, int count) => _saved.Change(s =>
    {
        if (moment.id != s.last) s.days = 1;
        else if (s.day != Today) s.days++;
        // If the clock was ahead, some days were counted as missed. They are subtracted again.
        if (s.day != Today) s.missed = Math.Clamp(s.missed + DaysSince(s.day) - 1, 0, TalePacing.MaxMissed);
        (s.day, s.count, s.last) = (Today, count, moment.id);
    });

    /// <summary>
    /// Saves today if the next moment is chosen in the evening or at night. The first choice counts as one in the evening, at any hour. A
    /// saved day in the future is replaced, because the clock was ahead.
    /// </summary>
    private static void RememberEvening()
    {
        var (last, isEvening) = (_saved.Value.lastEvening, NActivityExclusions.IsNight(NTimeManager.CurrentTime));
        if (last != Today && (isEvening || DaysSince(last) <= 0)) _saved.Change(static s => s.lastEvening = Today);
    }

    /// <summary>Returns the number of days from a saved day until today. Zero if no day was saved.</summary>
    private static int DaysSince(string day) => NumberText.TryReadDate(day, out var date) ? (DailyGreeting.Today - date).Days : 0;

    private static void Postpone(List<NCharacterActivityData> all, int knownCount)
    {
        var saved = _saved.Value;
        var overlooked = saved.day != Today && saved.days >= TalePacing.MaxIgnoredDays ? saved.last : 0;
        var early = all.FindAll(a => (knownCount >= TalePacing.DailyLimitFrom || a.id >= TalePacing.FirstLateTaleId)
            && a.State is MomentState.New or MomentState.Admitted);
        var waiting = early.Find(a =>
            a.State == MomentState.Admitted && a.id != overlooked && a.exclusions.IsFitting(TimeToFit));
        MomentProgress.Postpone(early.FindAll(a => a != waiting));
    }

    /// <summary>
    /// Returns how many moments the player knows. A tale consists of several moments, and a player who knows a later part also knows the
    /// earlier ones. Announced moments, such as the letters, count as known, because they don't wait for a certain day.
    /// </summary>
    private static int CountKnown(List<NCharacterActivityData> all) =>
        all.Count(static a => a.State is MomentState.Met or MomentState.Over or MomentState.Announced);

    /// <summary>Whether a moment is still waiting for the day on which it may come: it is new or postponed.</summary>
    private static bool IsNew(NActivityData moment) => moment.State is MomentState.New or MomentState.Postponed;

    /// <summary>Whether a moment that the player has met may come again now. Its hours don't matter.</summary>
    private static bool CanReturn(NActivityData moment) => moment.State == MomentState.Met && moment.exclusions.IsFitting(TimeToFit);

    /// <summary>
    /// Whether the moment has new lines. False for the letters and the trader: their dialogues have several lists of lines, and the player
    /// can hear only one of these lists at a time.
    /// </summary>
    private static bool HasNewLines(NCharacterActivityData moment) => NarrativeAssets.GetActiveFlowchart(moment.flowchartId)?.Blocks
        .SelectMany(static b => b.Commands).OfType<RunNextBlock>().ToArray() is [{ HasNewLines: true }];

    private static NCharacterActivityData? FindAdmitted(List<NCharacterActivityData> moments) =>
        moments.Find(static a => a.State == MomentState.Admitted);
}

/// <summary>Save data about the new moments of the current day.</summary>
public sealed class SavedNews
{
    public string day = "";
    public int count;

    /// <summary>Id of the latest new moment.</summary>
    public int last;

    /// <summary>Number of days on which the latest new moment has waited for the player.</summary>
    public int days;

    /// <summary>Number of days without a new moment that the player can still catch up on.</summary>
    public int missed;

    /// <summary>The last day on which a moment for the night could have come in the evening or at night.</summary>
    public string lastEvening = "";

    /// <summary>Id of the known moment that has returned because of its new lines. 0 if there is none.</summary>
    public int returning;
}
