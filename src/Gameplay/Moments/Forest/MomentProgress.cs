namespace Fernhallow;

/// <summary>How far the player has got with a moment. The hours, the season and the place of the moment are checked separately.</summary>
internal enum MomentState
{
    /// <summary>The moment needs an announcement by a dialogue, and there was none yet.</summary>
    Untold,

    /// <summary>The player hasn't met the moment yet, and the moment may appear.</summary>
    New,

    /// <summary>The limit of new moments for today is reached. Tomorrow this moment is new again.</summary>
    Postponed,

    /// <summary>The moment stays available until the player has met it, at any hour and also after a restart.</summary>
    Admitted,

    /// <summary>A dialogue has set the day on which the moment is new.</summary>
    Promised,

    /// <summary>
    /// A neighbour has announced the moment, so it can come on any day. The moment doesn't need the announcement, unlike an
    /// <see cref="Untold"/> one. The letters, for example, are announced by each new neighbour.
    /// </summary>
    Announced,

    Met,

    /// <summary>
    /// The moment is only for players without a certain item. The player got this item before meeting the moment, so a moment that shows
    /// the item has taken its place.
    /// </summary>
    Replaced,

    /// <summary>A later part of the tale has begun, or a dialogue has ended the moment for good.</summary>
    Over,
}

/// <summary>
/// Reads the state of a moment from the save, and changes it: from untold to new, admitted and met. If a day has no room for a moment, the
/// moment is postponed and admitted on another day. Dialogues change states as well: <see cref="SetActivityStartAppearDate"/> announces a
/// moment, sets its day or ends it, and <see cref="ResetAppearDate"/> makes it untold again.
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

    /// <summary>Whether the moment may come today: it is announced if necessary, not postponed, and not over.</summary>
    internal static bool IsAvailable(NActivityData moment) => moment.State is not (MomentState.Untold or MomentState.Over)
        && moment.exclusions.AppearDateRange.Contains(NTimeManager.CurrentTime);

    /// <summary>
    /// Sets the first part of each tale to <see cref="MomentState.New"/> when all speakers of the tale live in the village. Each part then
    /// announces the next one.
    /// </summary>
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

    /// <summary>Postpones the given moments until tomorrow.</summary>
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

    /// <summary>Makes a new or postponed moment available until the player has met it.</summary>
    internal static void Admit(NActivityData moment)
    {
        moment.exclusions.AppearDateRange = NDateRange.Default;
        KeepAvailable(moment);
    }

    /// <summary>
    /// Keeps a moment available until the player has met it. Moments that were announced or that need a purchase come at once, without a
    /// call of <see cref="Admit"/>.
    /// </summary>
    internal static void KeepAvailable(NActivityData moment)
    {
        if (!moment.exclusions.IsUnlockedByForce()) NActivityExclusionsManager.AddForcedActivity(moment);
    }

    /// <summary>
    /// Undoes <see cref="KeepAvailable"/> for all moments that can't be shown any more. For example, a moment is only for players without a
    /// certain item, and the player has bought the item.
    /// </summary>
    internal static void Release()
    {
        foreach (var moment in NActivityExclusionsManager.ForcedToUnlockActivities.ToArray())
        {
            if (moment.State != MomentState.Admitted || !IsAvailable(moment) || !moment.exclusions.HasWhatItNeeds)
                NActivityExclusionsManager.RemoveForcedActivity(moment);
        }
    }

    /// <summary>Marks a moment as met.</summary>
    internal static void MarkMet(NActivityData moment)
    {
        var (state, rules) = (moment.State, moment.exclusions);
        if (rules.IsUnlockedByForce()) NActivityExclusionsManager.RemoveForcedActivity(moment);
        if (state is MomentState.Met or MomentState.Promised) return; // the dialogue of the moment may have set a new day for the moment
        // A postponed moment loses its start date, because the player has met it now. The balloon, which has no dialogue, keeps the date:
        // it must not come back earlier.
        var isPostponedTalk = state == MomentState.Postponed && moment is NCharacterActivityData;
        if (!rules.AppearDateSet || isPostponedTalk) rules.AppearDateRange = NDateRange.Default;
        rules.AppearDateRecentlyChanged = false;
    }
}
