namespace Fernhallow;

public enum AvailabilityMode
{
    Always,

    /// <summary>Hidden until a story has set its appear date.</summary>
    WaitForAppearDateSet,
}

/// <summary>When an activity may appear: dates, hours, items, and what is saved.</summary>
public class NActivityExclusions
{
    /// <summary>To whom the rules belong. Without an activity neither appear dates nor missing hours count.</summary>
    public NActivityData? activityData { get; internal set; }

    /// <summary>It takes its speakers away from other activities.</summary>
    public bool prioritizeWhenDateModifierIsInRange { get; init; }
    public NDateModifierReferenceMode dateModifierMode { get; init; }
    public NDateModifierPreset? dateModifierPreset { get; init; }
    public NDateModifier dateModifier { get; init; } = new();
    public NTimeInterval timeInterval { get; init; } = new();
    public AvailabilityMode availabilityMode { get; init; }

    /// <summary>How long the game itself puts it off; a later date was set while the clock was ahead, unless a story has named it.
    /// </summary>
    public TimeSpan longestPostponement { get; init; } = TimeSpan.MaxValue;
    public List<NActivitySMVariable> requiredSMVariables { get; init; } = [];
    public List<NActivitySMVariable> optionalSMVariables { get; init; } = [];
    public List<NActivityConsumableInventoryItem> consumableItems { get; init; } = [];

    /// <summary>Whoever has one of these doesn't see it.</summary>
    public List<NActivityInventoryItem> excludedItems { get; init; } = [];
    public List<NActivityRequiredInventoryItem> requiredItems { get; init; } = [];

    /// <summary>For these it comes as soon as they were bought.</summary>
    internal List<NActivityRequiredInventoryItem> ItemsToOwn => requiredItems.FindAll(static i => i.IsToBeOwned);

    public bool AppearDateSet => activityData != null && NActivitiesAppearDates.IsDateSet(activityData.id);

    public NDateRange AppearDateRange
    {
        get => activityData == null ? NDateRange.Default : NActivitiesAppearDates.GetDate(activityData.id);
        set
        {
            if (activityData != null) NActivitiesAppearDates.AddDate(activityData.id, value, updateSavedDataAfter: true);
        }
    }

    /// <summary>Whatever the date and the hour. What it took from the player when it came isn't lacking while it is held open.</summary>
    internal bool HasWhatItNeeds =>
        (IsUnlockedBasedOnItems() || (HasConsumableItems && IsUnlockedByForce())) && IsUnlockedBasedOnSaveManagerVariables();

    public bool HasConsumableItems => consumableItems.Count > 0;

    public bool HasItemsExclusions => HasConsumableItems || excludedItems.Count > 0 || requiredItems.Count > 0;

    /// <summary>Whether it may appear now.</summary>
    public virtual bool IsUnlocked()
    {
        if (IsUnlockedByForce()) return true;
        var now = NTimeManager.CurrentTime;
        if (!IsDateReached(now) || (availabilityMode == AvailabilityMode.WaitForAppearDateSet && !AppearDateSet)) return false;
        if (!AppearDateRange.Contains(now) && !WasSetAhead(AppearDateRange.startDate, now)) return false;
        if ((activityData != null || timeInterval.intervals.Count > 0) && !timeInterval.TimeInRange(now)) return false;
        return HasWhatItNeeds;
    }

    public bool IsUnlockedByForce() => activityData != null && NActivityExclusionsManager.ForcedToUnlockActivities.Contains(activityData);

    public bool IsUnlockedBasedOnItems() => requiredItems.TrueForAll(static i => i.IsMet) && !excludedItems.Exists(static i => i.IsOwned);

    public bool IsUnlockedBasedOnSaveManagerVariables() =>
        requiredSMVariables.TrueForAll(static v => v.Validate()) && IsUnlockedByOptionalVariables();

    public bool IsUnlockedByOptionalVariables() => optionalSMVariables.Count == 0 || optionalSMVariables.Exists(static v => v.Validate());

    /// <summary>It has its season. From sunset on that is enough, and by day only those that belong to the night have to wait.</summary>
    internal bool IsFitting(DateTime now) =>
        HasWhatItNeeds && IsDateReached(now) && (availabilityMode == AvailabilityMode.WaitForAppearDateSet
        || now.Hour is < 6 or >= 18 || timeInterval.TimeInRange(now) || !timeInterval.TimeInRange(now.Date.AddHours(23)));

    /// <summary>A story has named the day.</summary>
    internal bool HasStoryDate(DateTime now) =>
        AppearDateRange.startDate > now && activityData != null && NActivitiesAppearDates.IsSetByStory(activityData.id);

    /// <summary>By a clock that was ahead: the game puts nothing off for so long. What was told never to come again stays away.</summary>
    internal bool WasSetAhead(DateTime start, DateTime now) =>
        start != DateTime.MaxValue && start - now > longestPostponement && !HasStoryDate(now);

    private bool IsDateReached(DateTime now)
    {
        if (dateModifierMode == NDateModifierReferenceMode.Instance) return dateModifier.TimeInRange(now);
        if (dateModifierPreset != null) return dateModifierPreset.TimeInRange(now);
        Log.Error($"The activity {activityData?.FullDataName} has Date Modifier Mode set to Preset but there's no preset assigned. "
            + "Please asign one or change the mode to Instance.");
        return false;
    }
}
