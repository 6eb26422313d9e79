/*
 * Decides which activities a scene shows. The constructor collects the wanted ones from the
 * requested IDs and the scene's priorities. AutomaticFilter narrows down the unlocked activities,
 * shuffles them in behind the wanted ones and lets Finish remove conflicts and fill in missing
 * guests, unless a tutorial activity takes over the scene. Filter runs a given list through the
 * same Finish without the shuffle. Removal steps change the candidate list in place, and results
 * go to the static State, where later selections overwrite them.
 */
using static Fernhallow.NSceneController.RuntimeData;

namespace Fernhallow;

/// <summary>
/// Selects the activities that appear in a story scene. All random numbers come from the block "Activities", in a fixed order. So the same
/// seed and the same position always select the same activities.
/// </summary>
public sealed class NActivitiesFilter
{
    private readonly NSceneData sceneData;
    private readonly IReadOnlyList<int>? overwrittenActivitiesIds;
    private readonly List<Activity>? overwrittenActivities;
    /// <summary>
    /// Filled only by AutomaticFilter, under the first character of each activity. An instance that
    /// only runs Filter has no backups.
    /// </summary>
    private readonly Dictionary<ZeltCharacter, List<Activity>> backupCharacterActivities = [];

    /// <param name="overwrittenActivitiesIds">IDs of activities that have to appear.</param>
    /// <param name="checkUnlockedItems">Whether these activities are left out if the player lacks the items for them.</param>
    public NActivitiesFilter(NSceneData sceneData, IReadOnlyList<int>? overwrittenActivitiesIds, bool checkUnlockedItems)
    {
        (this.sceneData, this.overwrittenActivitiesIds) = (sceneData, overwrittenActivitiesIds);
        var wanted = new List<Activity>();
        foreach (var activity in (overwrittenActivitiesIds ?? []).Select(NActivityDatabase.GetActivityById).OfType<NActivityData>())
        {
            // An activity that an earlier one brought along isn't added again: with IDs 7 and 9,
            // where 7 brings 9, the list becomes 7, 9.
            if (!Contains(wanted, activity) && (!checkUnlockedItems || activity.exclusions.IsUnlockedBasedOnItems()))
                wanted.AddRange(GetActivityWithOverwritten(activity));
        }
        foreach (var activity in sceneData.runtimeData.PriorityActivities.Select(NActivityDatabase.GetActivityById).OfType<NActivityData>())
        {
            // checkUnlockedItems doesn't apply to priorities. Those with
            // prioritizeWhenAppearDateChange must pass the full unlock check, the others are taken
            // without it.
            if (activity.exclusions.prioritizeWhenAppearDateChange && !activity.exclusions.IsUnlocked()) continue;
            if (!Contains(wanted, activity)) wanted.AddRange(GetActivityWithOverwritten(activity));
        }
        overwrittenActivities = wanted.Count > 0 ? wanted : null;
    }

    /// <summary>
    /// Looked up on each use, because RuntimeData replaces the block when it checks the seed.
    /// RuntimeData.Initialize must have stored one before.
    /// </summary>
    private static ZeltRandom.Block Numbers => ZeltRandom.GetBlock(NSceneController.ActivitiesRandomBlockKey)!;

    /// <summary>An activity, followed by the activities that always appear together with it.</summary>
    public static List<Activity> GetActivityWithOverwritten(NActivityData activityData) =>
        [FilterSteps.WithLinks(activityData), .. activityData.exclusions.overwrittenActivities.Select(static a => new Activity(a))];

    /// <summary>Selects from all activities that are unlocked.</summary>
    /// <returns>The selected activities. Null if the scene has none.</returns>
    public List<NActivityData>? AutomaticFilter(bool onlyLoadOverwrittenActivities)
    {
        if (sceneData.ActivityCount == 0)
        {
            Log.Error($"No Activities to show, make sure the activities are properly loaded the for Scene {sceneData.dataName}");
            return null;
        }
        var (candidates, removed) = (new List<Activity>(), new List<Activity>());
        if (!onlyLoadOverwrittenActivities)
        {
            candidates = FilterSteps.GetUnlockedActivities(sceneData.activities);
            State.SetFilterResult(FilterType.Unlocked, candidates, []);
        }
        if (overwrittenActivities != null && FilterCandidatesByTutorialActivities(candidates, out var tutorialActivities))
        {
            State.SetFilterResult(FilterType.FullResult, candidates, removed);
            return tutorialActivities;
        }
        // The order of these steps matters: they share one sequence of numbers, so moving a draw
        // changes the selection for the same seed. Wanted activities join only in the shuffle, so
        // the date and probability steps can't drop them.
        RemoveByType(FilterType.PrioritizedByDate, candidates, removed,
            FilterSteps.FilterCandidatesByPrioritizedActivitiesFromDate(candidates));
        RemoveByType(FilterType.ShowProbability, candidates,
            removed, FilterSteps.FilterCandidatesByShowProbability(candidates, static () => (float)Numbers.Value()));
        FilterCandidatesByCharacterGroupType(candidates, removed);
        candidates = ShuffleCandidates(candidates);
        State.SetFilterResult(FilterType.Shuffle, candidates, []);
        Finish(candidates, removed);
        State.SetFilterResult(FilterType.FullResult, candidates, removed);
        return [.. candidates.Select(static c => c.data)];
    }

    /// <summary>Removes activities that can't appear together. Nothing is selected at random.</summary>
    /// <param name="activitiesData">The activities in the scene. An activity that can't appear together with a required one is
    /// removed.</param>
    public List<NActivityData> Filter(IReadOnlyList<NActivityData> activitiesData, out List<NActivityData> removedActivities)
    {
        var (candidates, removed) = (overwrittenActivities?.ToList() ?? [], new List<Activity>());
        foreach (var activity in activitiesData)
        {
            // A requested activity that is already in the scene counts as removed, because the
            // controller unloads the removed ones and then creates all requested ones. With 3 and
            // 5 in the scene and 5 requested, 3 stays a candidate, and the old 5 makes way for a
            // new one.
            if (!Contains(candidates, activity)) candidates.Add(FilterSteps.WithLinks(activity));
            else if (overwrittenActivitiesIds?.Contains(activity.id) == true) removed.Add(FilterSteps.WithLinks(activity));
        }
        Finish(candidates, removed);
        State.SetFilterResult(FilterType.FullResult, candidates, removed);
        removedActivities = [.. removed.Select(static r => r.data)];
        return [.. candidates.Select(static c => c.data)];
    }

    private static bool Contains(List<Activity> list, NActivityData activity) => list.Exists(a => a.data == activity);

    private static void RemoveByType(FilterType type, List<Activity> candidates, List<Activity> removed, List<Activity>? marked)
    {
        // State may still hold what an earlier selection stored for this type.
        if (marked == null) return; // this filter step doesn't apply to the scene
        FilterSteps.Remove(candidates, marked);
        removed.AddRange(marked);
        State.SetFilterResult(type, candidates, marked);
    }

    private bool FilterCandidatesByTutorialActivities(List<Activity> candidates, out List<NActivityData> activities)
    {
        activities = [];
        // Wanted activities come first, so a tutorial among them wins over an unlocked one.
        foreach (var candidate in overwrittenActivities!.Concat(candidates))
        {
            if (!candidate.data.exclusions.CheckForTutorialMembers(out var members)) continue;
            activities = [candidate.data, .. members!];
            State.SetFilterResult(FilterType.Tutorial, candidates, []);
            return true;
        }
        return false;
    }

    private void FilterCandidatesByCharacterGroupType(List<Activity> candidates, List<Activity> removed)
    {
        // Stored before the removal below, so a talk that this step drops can still return for a
        // guest. Talks dropped by date or probability can't.
        foreach (var candidate in candidates)
        {
            if (candidate.data is not NCharacterActivityData { CanBeBackupCharacter: true } talk) continue;
            if (!backupCharacterActivities.TryGetValue(talk.characters[0], out var backups))
                backupCharacterActivities[talk.characters[0]] = backups = [];
            backups.Add(candidate);
        }
        RemoveByType(FilterType.CharacterGroupType, candidates, removed,
            FilterSteps.FilterCandidatesByCharacterGroupType(candidates, overwrittenActivities, static count => Numbers.Range(0, count)));
    }

    private List<Activity> ShuffleCandidates(List<Activity> candidates)
    {
        var (result, pool) = (overwrittenActivities?.ToList() ?? [], candidates.ToList());
        // Takes one number per candidate, and linked activities follow directly without a draw.
        // With A wanted, the pool B, C, E, and D linked to C, the draws 1, 1, 0 give A, C, D, E,
        // B.
        while (pool.Count > 0)
        {
            var drawn = Numbers.Range(0, pool.Count);
            result.AddRange([pool[drawn], .. pool[drawn].linkedData ?? []]);
            pool.RemoveAt(drawn);
        }
        return result;
    }

    private void Finish(List<Activity> candidates, List<Activity> removed)
    {
        RemoveByType(FilterType.SameCharacters, candidates, removed, FilterSteps.FilterCandidatesBySameCharacters(candidates));
        RemoveByType(FilterType.Showable, candidates, removed,
            FilterSteps.FilterCandidatesByShowableCandidates(candidates, (overwrittenActivities ?? []).Select(static a => a.data)));
        // Has to run last, since the steps above may remove a guest's only talk. What it adds
        // doesn't pass those steps again.
        VerifyRequiredCharacters(candidates);
        State.SetFilterResult(FilterType.RequiredCharacters, candidates, []);
    }

    private void VerifyRequiredCharacters(List<Activity> candidates)
    {
        foreach (var guest in sceneData.exclusions.vipCharacters)
        {
            // Checks the growing list, so a backup added for one guest also counts for a later
            // guest who takes part in it.
            if (candidates.Exists(c => c.data is NCharacterActivityData talk && talk.HasCharacter(guest))) continue;
            if (backupCharacterActivities.TryGetValue(guest, out var backups)) candidates.Add(new Activity(Dice.Pick(backups).data));
            else Log.Error($"There's no backup activity with {guest.NameText} as character");
        }
    }
}
