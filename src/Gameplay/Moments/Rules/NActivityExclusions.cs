namespace Fernhallow;

public enum AvailabilityMode
{
    Always,

    /// <summary>The activity is hidden until a dialogue has set its appear dates.</summary>
    WaitForAppearDateSet,
}

/// <summary>Conditions under which an activity may appear: dates, hours, items, and saved variables.</summary>
public class NActivityExclusions
{
    /// <summary>
    /// Activity to which the conditions belong. If it is null, appear dates are ignored, and an empty list of hours means the whole day.
    /// </summary>
    public NActivityData? activityData { get; internal set; }

    /// <summary>Whether the activity has priority over other activities with the same speakers.</summary>
    public bool prioritizeWhenDateModifierIsInRange { get; init; }
    public NDateModifierReferenceMode dateModifierMode { get; init; }
    public NDateModifierPreset? dateModifierPreset { get; init; }
    public NDateModifier dateModifier { get; init; } = new();
    public NTimeInterval timeInterval { get; init; } = new();
    public AvailabilityMode availabilityMode { get; init; }

    /// <summary>
    /// Longest time for which the game postpones the activity. A start date further away is ignored, because it was set while the clock was
    /// ahead. Only dialogues may set such dates.
    /// </summary>
    public TimeSpan longestPostponement { get; init; } = TimeSpan.MaxValue;
    public List<NActivitySMVariable> requiredSMVariables { get; init; } = [];
    public List<NActivitySMVariable> optionalSMVariables { get; init; } = [];
    public List<NActivityConsumableInventoryItem> consumableItems { get; init; } = [];

    /// <summary>Items that hide the activity while the player owns one of them.</summary>
    public List<NActivityInventoryItem> excludedItems { get; init; } = [];
    public List<NActivityRequiredInventoryItem> requiredItems { get; init; } = [];

    /// <summary>Required items that the player can buy. The activity comes as soon as they are bought.</summary>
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

    /// <summary>
    /// Whether the conditions about items and saved variables are met. While the activity is forced to be available, the items that it has
    /// already used up count as present.
    /// </summary>
    internal bool HasWhatItNeeds =>
        (IsUnlockedBasedOnItems() || (HasConsumableItems && IsUnlockedByForce())) && IsUnlockedBasedOnSaveManagerVariables();

    public bool HasConsumableItems => consumableItems.Count > 0;

    public bool HasItemsExclusions => HasConsumableItems || excludedItems.Count > 0 || requiredItems.Count > 0;

    /// <summary>Whether the activity may appear now.</summary>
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

    /// <summary>Whether activities for the night may come. The evening is a part of the night.</summary>
    internal static bool IsNight(DateTime now) => now.Hour is < 6 or >= 18;

    /// <summary>
    /// Whether the activity may come outside its hours. Its season and its other conditions must fit. Activities for the night must wait
    /// from 6 to 18 o'clock.
    /// </summary>
    internal bool IsFitting(DateTime now) =>
        HasWhatItNeeds && IsDateReached(now) && (availabilityMode == AvailabilityMode.WaitForAppearDateSet
        || IsNight(now) || timeInterval.TimeInRange(now) || !timeInterval.TimeInRange(now.Date.AddHours(23)));

    /// <summary>Whether a dialogue has set a start date that lies in the future.</summary>
    internal bool HasStoryDate(DateTime now) =>
        AppearDateRange.startDate > now && activityData != null && NActivitiesAppearDates.IsSetByStory(activityData.id);

    /// <summary>
    /// Whether the start date is invalid, because it was set while the clock was ahead. Such a date is further away than the game ever
    /// postpones an activity. Only two kinds of dates may be so far away: those that a dialogue has set, and the date that means "never
    /// again".
    /// </summary>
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
