namespace Fernhallow;

/// <summary>Event after which an activity loses the priority that it got when its dates changed.</summary>
public enum ActivityPriorityRemoveTrigger
{
    Appearing,

    /// <summary>The player taps the activity.</summary>
    Interaction,
    DoNotRemove = 10,
}

public enum ActivityAppearMode
{
    Default,

    /// <summary>If a story requests it, the scene shows only this activity for a limited time.</summary>
    OnlyShowThis,
}

/// <summary>All conditions of an activity, including those that concern other activities.</summary>
public sealed class NNarrativeActivityExclusions : NActivityExclusions
{
    /// <summary>Whether the activity always appears, without a random decision.</summary>
    public bool alwaysShow { get; init; } = true;

    /// <summary>Probability in percent, if <see cref="alwaysShow"/> is false.</summary>
    public int showProbability { get; init; }
    public bool prioritizeWhenAppearDateChange { get; init; }
    public ActivityPriorityRemoveTrigger priorityRemoveTrigger { get; init; }
    public ActivityAppearMode appearMode { get; init; }
    public List<NTutorialActivityMember> tutorialMembers { get; init; } = [];

    /// <summary>Activities that appear at the same time as this one. Despite the name, they are not replaced.</summary>
    public List<NActivityData> overwrittenActivities { get; init; } = [];

    /// <summary>Activities that this one replaces.</summary>
    public List<NActivityData> excludedActivities { get; init; } = [];
    public List<NActivityData> requiredActivities { get; init; } = [];

    /// <summary>Activities of which at least one is needed.</summary>
    public List<NActivityData> optionalRequiredActivities { get; init; } = [];

    public bool HasTutorialMembers => tutorialMembers.Count > 0;
    public bool HasOverwrittenActivities => overwrittenActivities.Count > 0;
    public bool HasExcludedActivities => excludedActivities.Count > 0;
    public bool HasRequiredActivities => requiredActivities.Count > 0;
    public bool HasOptionalRequiredActivities => optionalRequiredActivities.Count > 0;
    public bool HasActivityExclusions => HasExcludedActivities || HasRequiredActivities;

    public bool AppearDateRecentlyChanged
    {
        get => activityData != null && NActivitiesAppearDates.GetRecentlyChangedState(activityData.id);
        set
        {
            if (activityData != null) NActivitiesAppearDates.SetRecentlyChangedState(activityData.id, value, updateSavedDataAfter: true);
        }
    }

    /// <summary>Whether this activity can be shown together with all activities that it needs.</summary>
    /// <param name="allRequiredActivities">List to which this activity and all that it needs are added.</param>
    public bool CheckRequiredActivities(IReadOnlyList<NActivityData> candidates, IReadOnlyList<NActivityData> excludedActivities,
        ref List<NActivityData> allRequiredActivities)
    {
        if (excludedActivities.Contains(activityData)) return false;
        allRequiredActivities.Add(activityData!);
        foreach (var needed in requiredActivities)
        {
            if (allRequiredActivities.Contains(needed)) continue;
            if (!candidates.Contains(needed)
                || !needed.exclusions.CheckRequiredActivities(candidates, excludedActivities, ref allRequiredActivities))
                return false;
        }
        foreach (var optional in optionalRequiredActivities)
        {
            if (allRequiredActivities.Contains(optional)) return true;
            var attempt = allRequiredActivities.ToList(); // a failed attempt must not change the list
            if (!candidates.Contains(optional) || !optional.exclusions.CheckRequiredActivities(candidates, excludedActivities, ref attempt))
                continue;
            allRequiredActivities = attempt;
            return true;
        }
        return !HasOptionalRequiredActivities;
    }

    /// <summary>Finds the candidates that this activity replaces.</summary>
    /// <param name="allExcludedActivities">The candidates that this activity replaces.</param>
    /// <returns>False if another activity needs one of them.</returns>
    public bool CheckExcludedActivities(IReadOnlyList<NActivityData> candidates, IReadOnlyList<NActivityData> requiredActivities,
        out List<NActivityData> allExcludedActivities)
    {
        allExcludedActivities = [];
        foreach (var excluded in GetAllExcludedActivitiesRecursively(activityData!))
        {
            if (requiredActivities.Contains(excluded)) return false;
            if (candidates.Contains(excluded)) allExcludedActivities.Add(excluded);
        }
        return true;
    }

    public static List<NActivityData> GetAllRequiredActivitiesRecursively(NActivityData activity) =>
        [.. activity.exclusions.requiredActivities];

    public static List<NActivityData> GetAllExcludedActivitiesRecursively(NActivityData activity) =>
        [.. activity.exclusions.excludedActivities,
            .. GetAllRequiredActivitiesRecursively(activity).SelectMany(static r => r.exclusions.excludedActivities)];

    /// <summary>Finds the activities that a tutorial shows together with this one.</summary>
    /// <returns>Whether there are any.</returns>
    public bool CheckForTutorialMembers(out List<NActivityData>? requiredActivities)
    {
        requiredActivities = tutorialMembers.Find(static m => m.GetState())?.activities;
        return requiredActivities != null;
    }
}
