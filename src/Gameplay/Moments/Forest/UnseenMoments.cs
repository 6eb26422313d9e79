namespace Fernhallow;

/// <summary>
/// Moments that the player has never tapped. They come while the game goes on: what was bought for one brings it, whatever the hour and
/// the season, and so does a neighbour who has told of it. Those are held open until they were seen, also over a restart.
/// </summary>
internal static class UnseenMoments
{
    /// <summary>Have stood there since the game began, the latest last.</summary>
    private static readonly List<NActivityData> _shown = [];

    /// <summary>Were tapped where they stand, and when first. Whoever tells of one of them once more brings it anew.</summary>
    private static readonly Dictionary<NActivityData, double> _tapped = [];

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        _shown.Clear();
        _tapped.Clear();
    });

    /// <summary>
    /// The next one that has room. What was bought just now takes it from what was bought before, which comes back later.
    /// </summary>
    /// <param name="onlyPaidFor">Leaves out what nobody has bought anything for.</param>
    internal static NActivityData? Next(bool onlyPaidFor)
    {
        MomentProgress.Release();
        _shown.AddRange([.. SnuvelActivityLoader.LoadedActivities.Keys.Except(_shown)]);
        var all = SnuvelActivityLoader.FindCurrentSceneActivities()
            .FindAll(static a => IsUnseen(a) && (_tapped.ContainsKey(a) || !SnuvelActivityLoader.LoadedActivities.ContainsKey(a)));
        var bought = all.FindAll(IsPaidFor);
        if (bought.Find(static a => !_shown.Contains(a)) is { } latest) return latest;
        if (bought.Find(static a => !RivalsOf(a).Any(static r => IsUnseen(r) && IsPaidFor(r))) is { } earlier) return earlier;
        if (onlyPaidFor) return null;
        MomentProgress.BeginTales();
        DailyNewMoments.Postpone();
        return all.Where(static a => (IsAnnounced(a) || a.exclusions.IsUnlocked()) && HasRoom(a))
            .OrderBy(static a => RivalsOf(a).Any(IsPaidFor)).ThenBy(LastPart).ThenByDescending(IsAnnounced).FirstOrDefault();
    }

    /// <summary>A tale goes on when the others have had their turn.</summary>
    private static int LastPart(NActivityData moment) =>
        moment.exclusions.excludedActivities.Select(static a => _shown.IndexOf(a)).DefaultIfEmpty(-1).Max();

    internal static bool IsUnseen(NActivityData moment) => moment.State != MomentState.Met;

    /// <summary>It is there, and nobody has tapped it since.</summary>
    internal static bool IsWaitingInVillage(NActivityData moment) =>
        SnuvelActivityLoader.LoadedActivities.ContainsKey(moment) && !_tapped.ContainsKey(moment);

    /// <summary>Puts it there, in place of what is in its way.</summary>
    internal static void Spawn(NActivityData moment)
    {
        var standing = SnuvelActivityLoader.LoadedActivities;
        var rivals = RivalsOf(moment).ToArray();
        foreach (var gone in rivals.Append(moment).Where(standing.ContainsKey))
            SnuvelActivityLoader.UnloadActivity(standing[gone].FirstOrDefault());
        ExplainRemoval(rivals, isSeen: true);
        _tapped.Remove(moment);
        if (IsPaidFor(moment) || IsAnnounced(moment)) MomentProgress.HoldOpen(moment);
        SnuvelActivityLoader.GenerateActivities(
            [moment, .. moment.exclusions.overwrittenActivities.Where(a => !standing.ContainsKey(a))], out _);
        SnuvelActivityLoader.SavedActivities =
            new SavedSnuvelActivities { savedActivities = [.. SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.id)] };
    }

    /// <summary>Whoever has paid for one of them hears that it comes back.</summary>
    /// <param name="isSeen">It goes before the player's eyes, and needs a word each time.</param>
    internal static void ExplainRemoval(IEnumerable<NActivityData> moments, bool isSeen)
    {
        var gone = moments.FirstOrDefault(static m => IsPaidFor(m) && !IsUnseen(m));
        if (gone == null) return;
        if (!isSeen) PassingHint.ShowOnce("KnowsReturn", "Hint_Return");
        else PassingHint.Mention("KnowsReturn", "Hint_Return", "Hint_Return_Again", static () => { });
    }

    /// <summary>Its story begins, and when that is over it was seen. What is given in it comes then, too.</summary>
    internal static void MarkSeenAfterStory(NActivityData moment)
    {
        NActivitiesAppearDates.SaveWhenOver();
        StoryMode.RunAfterStory(() => MarkSeen(moment));
    }

    internal static void MarkSeen(NActivityData moment)
    {
        _tapped.TryAdd(moment, Time.Seconds);
        MomentProgress.MarkMet(moment);
    }

    /// <summary>Whether a moment that can come already needs it, or none ever does.</summary>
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

    /// <summary>The moments without which it never comes stand there.</summary>
    private static bool HasCompanions(NActivityData moment)
    {
        var (rules, standing) = (moment.exclusions, SnuvelActivityLoader.LoadedActivities);
        return rules.requiredActivities.TrueForAll(standing.ContainsKey)
            && (!rules.HasOptionalRequiredActivities || rules.optionalRequiredActivities.Exists(standing.ContainsKey));
    }

    /// <summary>Nobody loses what they haven't looked at yet, or have just paid for.</summary>
    internal static bool HasRoom(NActivityData moment) => HasCompanions(moment) && !RivalsOf(moment).Any(static r => IsUnseen(r)
        || (IsPaidFor(r) && _tapped.TryGetValue(r, out var first) && Time.Seconds - first < TalePacing.ProtectedSeconds));

    /// <summary>Those that stand there and can't be seen together with it, or with what comes with it.</summary>
    private static IEnumerable<NActivityData> RivalsOf(NActivityData moment)
    {
        NActivityData[] coming = [moment, .. moment.exclusions.overwrittenActivities];
        return SnuvelActivityLoader.LoadedActivities.Keys.Except(coming).Where(r => coming.Any(c => AreRivals(r, c)));
    }

    private static bool AreRivals(NActivityData one, NActivityData other) => VillageMoments.HideEachOther(one, other)
        || one.exclusions.excludedActivities.Contains(other) || other.exclusions.excludedActivities.Contains(one)
        || (one is NCharacterActivityData talk && other is NCharacterActivityData mine && talk.HasAnyCharacter(mine.characters));
}
