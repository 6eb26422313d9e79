namespace Fernhallow;

/// <summary>When an activity that was raised because its date changed is like the others again.</summary>
public enum ActivityPriorityRemoveTrigger
{
    Appearing,

    /// <summary>Once the player has tapped it.</summary>
    Interaction,
    DoNotRemove = 10,
}

public enum ActivityAppearMode
{
    Default,

    /// <summary>While it is waited for, it can have a scene to itself.</summary>
    OnlyShowThis,
}

/// <summary>The rules of an activity with those that concern other activities.</summary>
public sealed class NNarrativeActivityExclusions : NActivityExclusions
{
    /// <summary>No dice are thrown for it.</summary>
    public bool alwaysShow { get; init; } = true;

    /// <summary>In percent.</summary>
    public int showProbability { get; init; }
    public bool prioritizeWhenAppearDateChange { get; init; }
    public ActivityPriorityRemoveTrigger priorityRemoveTrigger { get; init; }
    public ActivityAppearMode appearMode { get; init; }
    public List<NTutorialActivityMember> tutorialMembers { get; init; } = [];

    /// <summary>They come with it.</summary>
    public List<NActivityData> overwrittenActivities { get; init; } = [];

    /// <summary>It takes their place.</summary>
    public List<NActivityData> excludedActivities { get; init; } = [];
    public List<NActivityData> requiredActivities { get; init; } = [];

    /// <summary>It needs one of them.</summary>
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

    /// <summary>Whether it and all that it needs can be shown.</summary>
    /// <param name="allRequiredActivities">Grows by itself and what it needs.</param>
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
        foreach (var wished in optionalRequiredActivities)
        {
            if (allRequiredActivities.Contains(wished)) return true;
            var attempt = allRequiredActivities.ToList(); // one that fails leaves nothing behind
            if (!candidates.Contains(wished) || !wished.exclusions.CheckRequiredActivities(candidates, excludedActivities, ref attempt))
                continue;
            allRequiredActivities = attempt;
            return true;
        }
        return !HasOptionalRequiredActivities;
    }

    /// <summary>False when it would push out one that is needed.</summary>
    /// <param name="allExcludedActivities">The candidates that it pushes out.</param>
    public bool CheckExcludedActivities(IReadOnlyList<NActivityData> candidates, IReadOnlyList<NActivityData> requiredActivities,
        out List<NActivityData> allExcludedActivities)
    {
        allExcludedActivities = [];
        foreach (var pushed in GetAllExcludedActivitiesRecursively(activityData!))
        {
            if (requiredActivities.Contains(pushed)) return false;
            if (candidates.Contains(pushed)) allExcludedActivities.Add(pushed);
        }
        return true;
    }

    public static List<NActivityData> GetAllRequiredActivitiesRecursively(NActivityData activity) =>
        [.. activity.exclusions.requiredActivities];

    public static List<NActivityData> GetAllExcludedActivitiesRecursively(NActivityData activity) =>
        [.. activity.exclusions.excludedActivities,
            .. GetAllRequiredActivitiesRecursively(activity).SelectMany(static r => r.exclusions.excludedActivities)];

    /// <summary>The activities that a tutorial wants to be seen with this one.</summary>
    public bool CheckForTutorialMembers(out List<NActivityData>? requiredActivities)
    {
        requiredActivities = tutorialMembers.Find(static m => m.GetState())?.activities;
        return requiredActivities != null;
    }
}
