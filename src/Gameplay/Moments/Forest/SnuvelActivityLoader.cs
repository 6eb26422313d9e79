using static Fernhallow.FilterSteps;

namespace Fernhallow;

/// <summary>
/// Selects the moments that the village shows, and creates them. A selection is valid for one hour, also after a restart.
/// </summary>
public static class SnuvelActivityLoader
{
    public const int HoursBetweenSeedGeneration = 1;

    private const string StampKey = "FarmActivitiesLoader_StoredData";

    private static readonly SavedRecord<SavedSnuvelActivities> _saved = new("343be10c-1480-47ae-8190-288ba99815d3", static () => new());
    private static readonly Dictionary<NActivityData, List<NActivityController>> loadedActivities = [];
    private static SceneObject? activitiesRoot;

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        loadedActivities.Clear();
        activitiesRoot = null;
        storedData = new StoredData();
    });

    /// <summary>Time at which moments were last selected.</summary>
    public static StoredData storedData { get; private set; } = new();

    /// <summary>Parent of all moments in the village.</summary>
    public static SceneObject ActivitiesRoot =>
        activitiesRoot.Alive() ? activitiesRoot : activitiesRoot = Scenes.Add(new SceneObject("Activities"));

    public static IReadOnlyDictionary<NActivityData, List<NActivityController>> LoadedActivities => loadedActivities;

    /// <summary>Ids of the currently selected moments.</summary>
    public static SavedSnuvelActivities SavedActivities { get => _saved.Value; set => _saved.Value = value; }

    /// <summary>
    /// Time until the village selects new moments, which happens at the beginning of each hour. If the clock was set back after the last
    /// selection, the time is longer than an hour.
    /// </summary>
    public static TimeSpan LeftTimeForGeneration
    {
        get
        {
            var left = Hours.After(storedData.LastGenerationDate) - NTimeManager.CurrentTime;
            return left > TimeSpan.Zero ? left : TimeSpan.Zero;
        }
    }

    public static bool HasTimePassedForNewSeed()
    {
        ReadData();
        return LeftTimeForGeneration == TimeSpan.Zero;
    }

    /// <summary>Makes the next load select new moments.</summary>
    public static void ResetLeftTimeForGeneration()
    {
        ReadData();
        storedData.LastGenerationDate = NTimeManager.CurrentTime.AddHours(-HoursBetweenSeedGeneration);
        WriteData();
    }

    /// <summary>
    /// Discards the saved selection of moments if its date is in the future. The selection was made while the clock was ahead, and would
    /// otherwise stay until that date.
    /// </summary>
    internal static void DropFutureDrawing()
    {
        ReadData();
        if (storedData.LastGenerationDate > NTimeManager.CurrentTime) ResetLeftTimeForGeneration();
    }

    public static void ReadData() => storedData = PreferenceRecord.Read<StoredData>(StampKey);

    public static void WriteData() => Preferences.Set(StampKey, RecordJson.Write(storedData));

    /// <summary>Selects new moments if a new hour has begun, or if the save contains no selection.</summary>
    /// <param name="last">Moment that the player met last, if it returns. The caller creates it after the selected moments.</param>
    public static void UpdateFilteredSceneActivities(NActivityData? last = null)
    {
        if (!HasTimePassedForNewSeed() && SavedActivities.savedActivities.Count > 0) return;
        storedData.LastGenerationDate = NTimeManager.CurrentTime;
        WriteData();
        var selection = FilterSceneActivities().Select(static f => f.activity).Distinct().Select(static a => new Activity(a)).ToList();
        ActivitiesFilter.ResolveConflicts(selection);
        var moments = selection.Select(static a => a.data).ToList();
        if (DailyNewMoments.SelectKnown(last == null ? moments : [.. moments, last]) is { } known) moments.Add(known);
        SavedActivities = new SavedSnuvelActivities { savedActivities = [.. moments.Select(static a => a.id)] };
    }

    /// <summary>
    /// Returns the activities of the village (scene 0). If the running scene is called "MainScene", returns those of scene 1 instead.
    /// </summary>
    public static List<NActivityData> FindCurrentSceneActivities()
    {
        var id = Scenes.Active?.Name == "MainScene" ? 1 : 0;
        return [.. NActivityDatabase.Scenes.Where(s => s.id == id).SelectMany(static s => s.activities)];
    }

    /// <summary>Makes a random selection from all activities that are available now.</summary>
    public static List<FilteredActivity> FilterSceneActivities() => Dice.RunIsolated<List<FilteredActivity>>(static () =>
    {
        var open = FindCurrentSceneActivities().FindAll(static a => a.exclusions.IsUnlocked());
        open.Shuffle();
        return [.. ActivitiesFilter.FilterList(open).Select(static c => new FilteredActivity(c.data))];
    });

    /// <summary>Removes all moments from the village, and creates the selected ones.</summary>
    public static void LoadSceneActivities(out List<NActivityController> generatedNonCharacterActivities)
    {
        UnloadAllActivities();
        GenerateActivities([.. FindActivitiesOfTheHour()], out var generated);
        generatedNonCharacterActivities = [.. generated.Values];
    }

    /// <param name="generated">The created activities. An activity without a template is missing here.</param>
    public static void GenerateActivities(
        IReadOnlyList<NActivityData> activities, out Dictionary<NActivityData, NActivityController> generated)
    {
        generated = [];
        foreach (var activity in activities)
        {
            if (generated.ContainsKey(activity) || activity.ActivityController is not { } template) continue;
            // Creating the moment uses up the items that it needs. KeepAvailable keeps the moment available, although the player
            // doesn't have these items any more.
            if (activity.exclusions.HasConsumableItems && UnseenMoments.IsUnseen(activity)) MomentProgress.KeepAvailable(activity);
            var instance = template.GenerateInstance(ActivitiesRoot);
            generated[activity] = instance;
            if (!loadedActivities.TryGetValue(activity, out var all)) loadedActivities[activity] = all = [];
            all.Add(instance);
        }
    }

    /// <summary>Replaces a moment about a missing item when the player has bought the item. The new moment shows the item.</summary>
    /// <returns>The new moment, or null if nothing was replaced.</returns>
    public static NActivityController? Replace(NActivityController waiting)
    {
        if (FindReplacement(waiting.data) is not { } next) return null;
        GenerateActivities([next], out var instance);
        if (!instance.TryGetValue(next, out var replacement)) return null;
        UnloadActivity(waiting);
        return replacement;
    }

    public static void UnloadAllActivities()
    {
        foreach (var controller in loadedActivities.Values.SelectMany(static c => c)) Unload(controller);
        loadedActivities.Clear();
    }

    public static void UnloadActivity(NActivityController? controller)
    {
        if (controller == null || !loadedActivities.Remove(controller.data, out var all)) return;
        foreach (var instance in all) Unload(instance);
    }

    /// <summary>
    /// Returns the selected moments that are still available, and the moments that come with them. Some moments are only for players
    /// without a certain item. If the player has bought the item since the selection, the moment that shows the item is returned instead.
    /// </summary>
    private static IEnumerable<NActivityData> FindActivitiesOfTheHour()
    {
        var drawn = SavedActivities.savedActivities.Select(NActivityDatabase.GetActivityById).OfType<NActivityData>()
            .Select(static a => FindReplacement(a) ?? a).ToArray();
        var open = Array.FindAll(drawn, static a => a.exclusions.IsUnlocked() || DailyNewMoments.IsReturning(a));
        return drawn.Where(a => open.Contains(a) || open.Any(o => o.exclusions.overwrittenActivities.Contains(a)));
    }

    /// <summary>
    /// Some moments are only for players without a certain item. If the player has bought the item of such a moment, returns the moment
    /// that shows the item, and null otherwise.
    /// </summary>
    private static NActivityData? FindReplacement(NActivityData waiting)
    {
        var item = waiting.exclusions.excludedItems.Find(static i => i.IsOwned)?.itemData;
        return item == null ? null
            : FindCurrentSceneActivities().Find(a => a.exclusions.ItemsToOwn.Exists(i => i.itemData == item));
    }

    private static void Unload(NActivityController controller)
    {
        if (controller.Alive()) controller.Owner.Destroy();
    }

    /// <summary>The filter steps for the village.</summary>
    public static class ActivitiesFilter
    {
        /// <param name="activities">Candidates. Earlier candidates have priority for places and speakers.</param>
        public static List<Activity> FilterList(IEnumerable<NActivityData> activities)
        {
            var candidates = GetUnlockedActivities(activities);
            Remove(candidates, FilterCandidatesByPrioritizedActivitiesFromDate(candidates) ?? []);
            Remove(candidates, FilterCandidatesByShowProbability(candidates, Dice.Unit));
            Remove(candidates, FilterCandidatesByCharacterGroupType(candidates, null, static count => Dice.Int(0, count)) ?? []);
            candidates = GetActivitiesIncludingChild(candidates);
            ResolveConflicts(candidates);
            return candidates;
        }

        /// <summary>Returns each activity, followed by the activities that come with it.</summary>
        public static List<Activity> GetActivitiesIncludingChild(IEnumerable<Activity> candidates) =>
            [.. candidates.SelectMany(static c => (IEnumerable<Activity>)[c, .. c.linkedData ?? []])];

        /// <summary>
        /// Removes candidates that can't be shown together with another candidate, because both need the same speaker or place, or because
        /// one replaces the other.
        /// </summary>
        internal static void ResolveConflicts(List<Activity> candidates)
        {
            Remove(candidates, FilterCandidatesBySameCharacters(candidates));
            Remove(candidates, FilterCandidatesByShowableCandidates(candidates, []));
            Remove(candidates, FindHidden(candidates));
        }

        /// <summary>
        /// Returns the candidates that would cover an earlier candidate on the screen, or would be covered by it. They can come later.
        /// </summary>
        private static List<Activity> FindHidden(List<Activity> candidates)
        {
            var remaining = new List<Activity>();
            foreach (var candidate in candidates)
            {
                if (!remaining.Exists(s => VillageMoments.HideEachOther(s.data, candidate.data))) remaining.Add(candidate);
            }
            return [.. candidates.Except(remaining)];
        }
    }

    /// <summary>Activity that was selected.</summary>
    public sealed record FilteredActivity(NActivityData activity, object? linkedData = null);

    public sealed class StoredData
    {
        [Saved] private string lastGenerationDate = NumberText.ShortOf(DateTime.MinValue);

        public DateTime LastGenerationDate
        {
            get => NumberText.TryReadDate(lastGenerationDate, out var date) ? date : DateTime.MinValue;
            set => lastGenerationDate = NumberText.ShortOf(value);
        }
    }
}

/// <summary>Save data with the ids of the selected activities.</summary>
public sealed class SavedSnuvelActivities
{
    public List<int> savedActivities = [];
}
