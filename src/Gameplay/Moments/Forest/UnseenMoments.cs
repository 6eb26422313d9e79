namespace Fernhallow;

/// <summary>
/// Manages moments that the player has never tapped. They can come while the game is running. A moment comes at any hour and in any season
/// if the player has bought the item for it, or if a neighbour has announced it. Such a moment stays available until the player has seen
/// it, also after a restart.
/// </summary>
internal static class UnseenMoments
{
    /// <summary>Moments that the village has shown in this session. The latest one is at the end.</summary>
    private static readonly List<NActivityData> _shown = [];

    /// <summary>
    /// Moments that the player has tapped, with the time of the first tap in seconds. A moment is removed from this list when it appears
    /// again.
    /// </summary>
    private static readonly Dictionary<NActivityData, double> _tapped = [];

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        _shown.Clear();
        _tapped.Clear();
        IsRevisiting = false;
    });

    /// <summary>Whether the running dialogue belongs to a moment that the player had already met before.</summary>
    internal static bool IsRevisiting { get; private set; }

    /// <summary>
    /// Returns the next moment for which there is room, or null. A moment for the player's latest purchase can replace a moment for an
    /// earlier purchase, which comes back later.
    /// </summary>
    /// <param name="onlyPaidFor">Whether to return only moments for which the player has bought an item.</param>
    internal static NActivityData? Next(bool onlyPaidFor)
    {
        MomentProgress.Release();
        _shown.AddRange([.. SnuvelActivityLoader.LoadedActivities.Keys.Except(_shown)]);
        var all = SnuvelActivityLoader.FindCurrentSceneActivities()
            .FindAll(static a => IsUnseen(a) && (_tapped.ContainsKey(a) || !SnuvelActivityLoader.LoadedActivities.ContainsKey(a)));
        var paidFor = all.FindAll(IsPaidFor);
        if (paidFor.Find(static a => !_shown.Contains(a)) is { } latest) return latest;
        if (paidFor.Find(static a => !RivalsOf(a).Any(static r => IsUnseen(r) && IsPaidFor(r))) is { } earlier) return earlier;
        if (onlyPaidFor) return null;
        MomentProgress.BeginTales();
        DailyNewMoments.Postpone();
        return all.Where(static a => (IsAnnounced(a) || a.exclusions.IsUnlocked()) && HasRoom(a))
            .OrderBy(static a => RivalsOf(a).Any(IsPaidFor)).ThenBy(LastPart).ThenByDescending(IsAnnounced).FirstOrDefault();
    }

    /// <summary>
    /// Returns the position of this moment's previous part in the list of shown moments, or −1. Moments are sorted by this position, so
    /// that the tale that has waited longest continues first.
    /// </summary>
    private static int LastPart(NActivityData moment) =>
        moment.exclusions.excludedActivities.Select(static a => _shown.IndexOf(a)).DefaultIfEmpty(-1).Max();

    internal static bool IsUnseen(NActivityData moment) => moment.State != MomentState.Met;

    /// <summary>Whether the moment stands in the village and the player hasn't tapped it there yet.</summary>
    internal static bool IsWaitingInVillage(NActivityData moment) =>
        SnuvelActivityLoader.LoadedActivities.ContainsKey(moment) && !_tapped.ContainsKey(moment);

    /// <summary>Creates a moment in the village, and removes the moments that are in its way.</summary>
    internal static void Spawn(NActivityData moment)
    {
        var standing = SnuvelActivityLoader.LoadedActivities;
        var rivals = RivalsOf(moment).ToArray();
        foreach (var gone in rivals.Append(moment).Where(standing.ContainsKey))
            SnuvelActivityLoader.UnloadActivity(standing[gone].FirstOrDefault());
        _tapped.Remove(moment);
        if (IsPaidFor(moment) || IsAnnounced(moment)) MomentProgress.KeepAvailable(moment);
        SnuvelActivityLoader.GenerateActivities(
            [moment, .. moment.exclusions.overwrittenActivities.Where(a => !standing.ContainsKey(a))], out _);
        SnuvelActivityLoader.SavedActivities =
            new SavedSnuvelActivities { savedActivities = [.. SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.id)] };
    }

    /// <summary>Shows a hint that a removed moment will come back, if the player has bought something for it.</summary>
    /// <param name="before">Moments that were in the village before the change.</param>
    /// <param name="isSeen">Whether the moment disappears before the player's eyes. The hint is then repeated each time.</param>
    internal static void ExplainRemoval(IEnumerable<NActivityData> before, bool isSeen)
    {
        var gone = before.Except(SnuvelActivityLoader.LoadedActivities.Keys).FirstOrDefault(static m => IsPaidFor(m) && !IsUnseen(m));
        if (gone == null) return;
        if (!isSeen) PassingHint.ShowOnce("KnowsReturn", "Hint_Return");
        else PassingHint.Mention("KnowsReturn", "Hint_Return", "Hint_Return_Again", static () => { });
    }

    /// <summary>
    /// Marks a moment as seen when its dialogue is over. The moments that the dialogue announces are saved at that time, too.
    /// </summary>
    internal static void MarkSeenAfterStory(NActivityData moment)
    {
        NActivitiesAppearDates.SaveWhenOver();
        IsRevisiting = !IsUnseen(moment);
        StoryMode.RunAfterStory(() =>
        {
            IsRevisiting = false;
            MarkSeen(moment);
        });
    }

    internal static void MarkSeen(NActivityData moment)
    {
        _tapped.TryAdd(moment, Time.Seconds);
        MomentProgress.MarkMet(moment);
    }

    /// <summary>
    /// Whether an available moment needs the item. Also true if the item belongs to no moment at all, because it then has another purpose.
    /// </summary>
    internal static bool IsUseful(InventoryItemData item)
    {
        var users = SnuvelActivityLoader.FindCurrentSceneActivities()
            .FindAll(a => a.exclusions.ItemsToOwn.Exists(i => i.itemData == item));
        return users.Count == 0 || users.Exists(MomentProgress.IsAvailable);
    }

    private static bool IsPaidFor(NActivityData moment) => moment.exclusions.ItemsToOwn.Count > 0 && IsReady(moment);

    private static bool IsAnnounced(NActivityData moment) => moment.NeedsAnnouncement && IsReady(moment);

    private static bool IsReady(NActivityData moment) =>
        MomentProgress.IsAvailable(moment) && moment.exclusions.HasWhatItNeeds && HasCompanions(moment);

    /// <summary>Whether the other moments that this one needs stand in the village.</summary>
    private static bool HasCompanions(NActivityData moment)
    {
        var (rules, standing) = (moment.exclusions, SnuvelActivityLoader.LoadedActivities);
        return rules.requiredActivities.TrueForAll(standing.ContainsKey)
            && (!rules.HasOptionalRequiredActivities || rules.optionalRequiredActivities.Exists(standing.ContainsKey));
    }

    /// <summary>
    /// Whether a moment can come now. It must not remove a moment that the player hasn't met yet, nor one with a purchased item soon after
    /// the first tap on it.
    /// </summary>
    internal static bool HasRoom(NActivityData moment) => HasCompanions(moment) && !RivalsOf(moment).Any(static r => IsUnseen(r)
        || (IsPaidFor(r) && _tapped.TryGetValue(r, out var first) && Time.Seconds - first < TalePacing.ProtectedSeconds));

    /// <summary>Returns the moments that would have to leave the village if the given moment and its companions came.</summary>
    private static IEnumerable<NActivityData> RivalsOf(NActivityData moment)
    {
        NActivityData[] coming = [moment, .. moment.exclusions.overwrittenActivities];
        return SnuvelActivityLoader.LoadedActivities.Keys.Except(coming).Where(r => coming.Any(c => AreRivals(r, c)));
    }

    internal static bool AreRivals(NActivityData one, NActivityData other) => VillageMoments.HideEachOther(one, other)
        || one.exclusions.excludedActivities.Contains(other) || other.exclusions.excludedActivities.Contains(one)
        || (one is NCharacterActivityData talk && other is NCharacterActivityData otherTalk && talk.HasAnyCharacter(otherTalk.characters));
}
