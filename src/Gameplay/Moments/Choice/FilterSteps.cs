namespace Fernhallow;

/// <summary>
/// Filter steps for the selection of activities, in the village and in story scenes. Each step returns the candidates that must be removed.
/// </summary>
internal static class FilterSteps
{
    internal static Activity WithLinks(NActivityData activity) => new(activity,
        activity.exclusions.HasOverwrittenActivities
            ? [.. activity.exclusions.overwrittenActivities.Select(static a => new Activity(a))] : null);

    internal static List<Activity> GetUnlockedActivities(IEnumerable<NActivityData> activities) =>
        [.. activities.Where(static a => a.exclusions.IsUnlocked()).Select(WithLinks)];

    internal static void Remove(List<Activity> candidates, List<Activity> marked)
    {
        foreach (var activity in marked) candidates.Remove(activity);
    }

    /// <summary>
    /// Returns the candidates that share a speaker with an activity of the season. Seasonal activities have priority. Null if there are
    /// none.
    /// </summary>
    internal static List<Activity>? FilterCandidatesByPrioritizedActivitiesFromDate(List<Activity> candidates)
    {
        var first = candidates.Select(static c => c.data).OfType<NCharacterActivityData>()
            .Where(static a => a.exclusions.prioritizeWhenDateModifierIsInRange).ToHashSet();
        return first.Count == 0 ? null : [.. candidates.Where(c => c.data is NCharacterActivityData talk && !first.Contains(talk)
            && first.Any(f => f.HasAnyCharacter(talk.characters)))];
    }

    /// <summary>Returns candidates that are removed at random, according to their probability.</summary>
    /// <param name="draw">Returns a random number from 0 to 1. It isn't called for activities that always show.</param>
    internal static List<Activity> FilterCandidatesByShowProbability(List<Activity> candidates, Func<float> draw) =>
        [.. candidates.Where(c => !c.data.exclusions.alwaysShow && draw() * 100 <= 100 - c.data.exclusions.showProbability)];

    /// <summary>
    /// If several candidates have exactly the same speakers, one of them is chosen at random, and all others are returned. Null if no
    /// candidate has a speaker.
    /// </summary>
    /// <param name="overwritten">Activities that a dialogue has added to the scene. Candidates with the same speakers as one of these are
    /// never returned.</param>
    /// <param name="draw">Returns a random index for a given number of candidates.</param>
    internal static List<Activity>? FilterCandidatesByCharacterGroupType(
        List<Activity> candidates, List<Activity>? overwritten, Func<int, int> draw)
    {
        var groups = new OrderedDictionary<string, List<Activity>>(StringComparer.Ordinal);
        foreach (var candidate in candidates)
        {
            if (candidate.data is not NCharacterActivityData { HasCharacters: true } talk) continue;
            if (!groups.TryGetValue(GetCharactersId(talk), out var group)) groups.Add(GetCharactersId(talk), group = []);
            group.Add(candidate);
        }
        if (groups.Count == 0) return null;
        foreach (var activity in overwritten ?? [])
        {
            if (activity.data is NCharacterActivityData talk) groups[GetCharactersId(talk)] = [activity];
        }
        var marked = new List<Activity>();
        foreach (var group in groups.Values.Where(static g => g.Count > 1))
        {
            var remaining = draw(group.Count);
            marked.AddRange(group.Where((_, i) => i != remaining));
        }
        return marked;
    }

    /// <summary>
    /// Returns the candidates whose speakers already take part in an earlier candidate. A speaker can't be in two places.
    /// </summary>
    internal static List<Activity> FilterCandidatesBySameCharacters(List<Activity> candidates)
    {
        var (seen, marked) = (new List<NCharacterActivityData>(), new List<Activity>());
        foreach (var candidate in candidates)
        {
            if (candidate.data is not NCharacterActivityData talk || marked.Contains(candidate)) continue;
            if (seen.Exists(s => s.HasAnyCharacter(talk.characters))) Mark(marked, candidate);
            else seen.Add(talk);
        }
        return marked;
    }

    /// <summary>
    /// Returns the candidates that can't be shown, because they need a missing activity or because another candidate replaces them.
    /// </summary>
    /// <param name="needed">Activities that can't be replaced.</param>
    internal static List<Activity> FilterCandidatesByShowableCandidates(List<Activity> candidates, IEnumerable<NActivityData> needed)
    {
        var all = candidates.ConvertAll(static c => c.data);
        var (required, excluded, marked) = (needed.ToList(), new List<NActivityData>(), new List<Activity>());
        foreach (var candidate in candidates)
        {
            var rules = candidate.data.exclusions;
            var next = required.ToList();
            if (!required.Contains(candidate.data))
            {
                var needs = new List<NActivityData>();
                if (!rules.CheckRequiredActivities(all, excluded, ref needs))
                {
                    Mark(marked, candidate);
                    continue;
                }
                next.AddRange(needs.Skip(1)); // the first entry of the list is the candidate itself
            }
            if (!rules.CheckExcludedActivities(all, next, out var pushed))
            {
                Mark(marked, candidate);
                continue;
            }
            excluded.AddRange(pushed);
            required = next;
        }
        foreach (var activity in excluded)
        {
            if (candidates.Find(c => c.data == activity) is { } pushed) Mark(marked, pushed);
        }
        return marked;
    }

    private static string GetCharactersId(NCharacterActivityData talk) =>
        string.Join(',', talk.characters.Select(static c => c.NameText).Order(StringComparer.Ordinal));

    private static void Mark(List<Activity> marked, Activity activity)
    {
        if (!marked.Contains(activity)) marked.AddRange([activity, .. activity.linkedData ?? []]);
    }
}
