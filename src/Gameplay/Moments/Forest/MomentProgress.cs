namespace Fernhallow;

/// <summary>How far the player and a moment have got with each other. Its hours, its season and its place are another matter.</summary>
internal enum MomentState
{
    /// <summary>Nobody has told of it yet.</summary>
    Untold,

    /// <summary>The player hasn't met it, and nothing keeps it away.</summary>
    New,

    /// <summary>The day brings enough without it: it is new again tomorrow.</summary>
    Postponed,

    /// <summary>It is held open until the player has met it, whatever the hour, and over a restart, too.</summary>
    Admitted,

    /// <summary>A story has named the day on which it is new.</summary>
    Promised,

    /// <summary>It comes by itself, and somebody has told of it besides, as each newcomer does of the letters. It waits for no day.
    /// </summary>
    Announced,

    Met,

    /// <summary>It got what it lacked before the player had met it, and goes on as another moment.</summary>
    Replaced,

    /// <summary>Its tale has gone on, or a story has sent it away for good.</summary>
    Over,
}

/// <summary>
/// Tells from what is saved where a moment stands, and leads it on from there: from untold to new, let in and met. What a day has no room
/// for is put off, and let in on another one. Stories lead moments, too: <see cref="SetActivityStartAppearDate"/> tells of one, names its
/// day or sends it away, and <see cref="ResetAppearDate"/> takes it back.
/// </summary>
internal static class MomentProgress
{
    internal static MomentState StateOf(NActivityData moment)
    {
        var (rules, isSet) = (moment.exclusions, moment.exclusions.AppearDateSet);
        if (isSet && !rules.AppearDateRecentlyChanged) return MomentState.Met;
        if (moment.NeedsAnnouncement && !isSet)
            return moment.LaterParts.Exists(static a => a.exclusions.AppearDateSet) ? MomentState.Over : MomentState.Untold;
        var (start, now, isHeld) = (rules.AppearDateRange.startDate, NTimeManager.CurrentTime, rules.IsUnlockedByForce());
        if (start == DateTime.MaxValue) return MomentState.Over;
        if (rules.HasStoryDate(now)) return MomentState.Promised;
        if (!moment.NeedsAnnouncement && isSet && start == DateTime.MinValue && !isHeld) return MomentState.Announced;
        if (rules.excludedItems.Exists(static i => i.IsOwned)) return MomentState.Replaced;
        if (start > now && !rules.WasSetAhead(start, now)) return MomentState.Postponed;
        return isHeld ? MomentState.Admitted : MomentState.New;
    }

    /// <summary>Nobody has put it off, or said that it never comes again.</summary>
    internal static bool IsAvailable(NActivityData moment) => moment.State is not (MomentState.Untold or MomentState.Over)
        && moment.exclusions.AppearDateRange.Contains(NTimeManager.CurrentTime);

    /// <summary>From untold to new. Each part of a tale tells of the next one; the first comes as soon as everybody who speaks in it lives
    /// here.</summary>
    internal static void BeginTales()
    {
        foreach (var first in SnuvelActivityLoader.FindCurrentSceneActivities().Where(static a => a.IsFirstPart))
        {
            if (first.State == MomentState.Untold && first.LaterParts.Append(first).All(DoSpeakersLiveHere))
                first.exclusions.AppearDateRange = NDateRange.Default;
        }
    }

    private static bool DoSpeakersLiveHere(NActivityData moment) => moment is not NCharacterActivityData talk
        || CharactersManager.Instance!.Database.Characters.Where(c => c.TarnelCharacter is { } t && talk.characters.Contains(t))
            .All(static c => CharactersManager.Instance.HasUnlockedCharacter(c.ID));

    /// <summary>From new, or let in, to put off.</summary>
    internal static void Postpone(IReadOnlyCollection<NActivityData> moments)
    {
        if (moments.Count == 0) return;
        var tomorrow = NTimeManager.CurrentTime + TalePacing.PostponedTime;
        foreach (var moment in moments)
        {
            if (moment.exclusions.IsUnlockedByForce()) NActivityExclusionsManager.RemoveForcedActivity(moment);
            NActivitiesAppearDates.AddDate(
                moment.id, moment.exclusions.AppearDateRange with { startDate = tomorrow }, updateSavedDataAfter: false);
        }
        NActivitiesAppearDates.UpdateSavedData();
    }

    /// <summary>From new, or put off, to let in.</summary>
    internal static void Admit(NActivityData moment)
    {
        moment.exclusions.AppearDateRange = NDateRange.Default;
        HoldOpen(moment);
    }

    /// <summary>The same for what comes at once: it was bought for, or told of.</summary>
    internal static void HoldOpen(NActivityData moment)
    {
        if (!moment.exclusions.IsUnlockedByForce()) NActivityExclusionsManager.AddForcedActivity(moment);
    }

    /// <summary>Lets go of what is held open and isn't awaited any more: it got its missing thing, or another village had it.</summary>
    internal static void Release()
    {
        foreach (var moment in NActivityExclusionsManager.ForcedToUnlockActivities.ToArray())
        {
            if (moment.State != MomentState.Admitted || !IsAvailable(moment) || !moment.exclusions.HasWhatItNeeds)
                NActivityExclusionsManager.RemoveForcedActivity(moment);
        }
    }

    /// <summary>From any other to met.</summary>
    internal static void MarkMet(NActivityData moment)
    {
        var (state, rules) = (moment.State, moment.exclusions);
        if (rules.IsUnlockedByForce()) NActivityExclusionsManager.RemoveForcedActivity(moment);
        if (state is MomentState.Met or MomentState.Promised) return; // its own story may have sent it away
        var isResting = state == MomentState.Postponed && moment is NCharacterActivityData; // the balloon keeps the hour that it stays away
        if (!rules.AppearDateSet || isResting) rules.AppearDateRange = NDateRange.Default;
        rules.AppearDateRecentlyChanged = false;
    }
}
