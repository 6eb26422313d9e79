using static Fernhallow.FilterSteps;

namespace Fernhallow;

/// <summary>Chooses which moments the village shows, and puts them there. They stay for their hour, also after a restart.</summary>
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

    /// <summary>When the pick of the hour was drawn.</summary>
    public static StoredData storedData { get; private set; } = new();

    /// <summary>What all moments of the village hang under.</summary>
    public static SceneObject ActivitiesRoot =>
        activitiesRoot.Alive() ? activitiesRoot : activitiesRoot = Scenes.Add(new SceneObject("Activities"));

    public static IReadOnlyDictionary<NActivityData, List<NActivityController>> LoadedActivities => loadedActivities;

    /// <summary>The pick of the hour.</summary>
    public static SavedSnuvelActivities SavedActivities { get => _saved.Value; set => _saved.Value = value; }

    /// <summary>Until the hour after the last drawing begins, also when the clock was set back meanwhile.</summary>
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

    /// <summary>The next load draws a new pick.</summary>
    public static void ResetLeftTimeForGeneration()
    {
        ReadData();
        storedData.LastGenerationDate = NTimeManager.CurrentTime.AddHours(-HoursBetweenSeedGeneration);
        WriteData();
    }

    /// <summary>A drawing from a time to come, by a clock that was ahead, would last until then.</summary>
    internal static void DropFutureDrawing()
    {
        ReadData();
        if (storedData.LastGenerationDate > NTimeManager.CurrentTime) ResetLeftTimeForGeneration();
    }

    public static void ReadData() => storedData = PreferenceRecord.Read<StoredData>(StampKey);

    public static void WriteData() => Preferences.Set(StampKey, RecordJson.Write(storedData));

    /// <summary>Draws the pick of the hour when a new one has begun, or when this village has none.</summary>
    public static void UpdateFilteredSceneActivities()
    {
        if (!HasTimePassedForNewSeed() && SavedActivities.savedActivities.Count > 0) return;
        storedData.LastGenerationDate = NTimeManager.CurrentTime;
        WriteData();
        var pick = FilterSceneActivities().Select(static f => f.activity).Distinct().Select(static a => new Activity(a)).ToList();
        ActivitiesFilter.ResolveConflicts(pick);
        SavedActivities = new SavedSnuvelActivities { savedActivities = [.. pick.Select(static a => a.data.id)] };
    }

    /// <summary>The village's are those of scene 0; a scene called "MainScene" has the activities of scene 1.</summary>
    public static List<NActivityData> FindCurrentSceneActivities()
    {
        var id = Scenes.Active?.Name == "MainScene" ? 1 : 0;
        return [.. NActivityDatabase.Scenes.Where(s => s.id == id).SelectMany(static s => s.activities)];
    }

    /// <summary>One drawing from everything that is open now.</summary>
    public static List<FilteredActivity> FilterSceneActivities() => Dice.RunIsolated<List<FilteredActivity>>(static () =>
    {
        var open = FindCurrentSceneActivities().FindAll(static a => a.exclusions.IsUnlocked());
        open.Shuffle();
        return [.. ActivitiesFilter.FilterList(open).Select(static c => new FilteredActivity(c.data))];
    });

    /// <summary>Clears the village of its moments and puts those of the hour there.</summary>
    public static void LoadSceneActivities(out List<NActivityController> generatedNonCharacterActivities)
    {
        UnloadAllActivities();
        GenerateActivities([.. FindActivitiesOfTheHour()], out var generated);
        generatedNonCharacterActivities = [.. generated.Values];
    }

    /// <param name="generated">Those whose template was found.</param>
    public static void GenerateActivities(
        IReadOnlyList<NActivityData> activities, out Dictionary<NActivityData, NActivityController> generated)
    {
        generated = [];
        foreach (var activity in activities)
        {
            if (generated.ContainsKey(activity) || activity.ActivityController is not { } template) continue;
            // it takes them now
            if (activity.exclusions.HasConsumableItems && UnseenMoments.IsUnseen(activity)) MomentProgress.HoldOpen(activity);
            var made = template.GenerateInstance(ActivitiesRoot);
            generated[activity] = made;
            if (!loadedActivities.TryGetValue(activity, out var all)) loadedActivities[activity] = all = [];
            all.Add(made);
        }
    }

    /// <summary>A moment that lacks something goes on with it as soon as the player who has bought it meanwhile comes by.</summary>
    /// <returns>What stands there now; null when nothing was brought.</returns>
    public static NActivityController? Replace(NActivityController waiting)
    {
        if (FindReplacement(waiting.data) is not { } next) return null;
        GenerateActivities([next], out var made);
        if (!made.TryGetValue(next, out var served)) return null;
        UnloadActivity(waiting);
        return served;
    }

    public static void UnloadAllActivities()
    {
        foreach (var controller in loadedActivities.Values.SelectMany(static c => c)) Unload(controller);
        loadedActivities.Clear();
    }

    public static void UnloadActivity(NActivityController? controller)
    {
        if (controller == null || !loadedActivities.Remove(controller.data, out var all)) return;
        foreach (var made in all) Unload(made);
    }

    /// <summary>
    /// What was drawn, as far as it still has its time, and what comes with it; what has got its missing thing meanwhile goes on with it.
    /// </summary>
    private static IEnumerable<NActivityData> FindActivitiesOfTheHour()
    {
        var drawn = SavedActivities.savedActivities.Select(NActivityDatabase.GetActivityById).OfType<NActivityData>()
            .Select(static a => FindReplacement(a) ?? a).ToArray();
        var open = Array.FindAll(drawn, static a => a.exclusions.IsUnlocked());
        return drawn.Where(a => open.Contains(a) || open.Any(o => o.exclusions.overwrittenActivities.Contains(a)));
    }

    /// <summary>The same moment with the thing that it lacked; null unless the player has bought that.</summary>
    private static NActivityData? FindReplacement(NActivityData waiting)
    {
        var brought = waiting.exclusions.excludedItems.Find(static i => i.IsOwned)?.itemData;
        return brought == null ? null
            : FindCurrentSceneActivities().Find(a => a.exclusions.ItemsToOwn.Exists(i => i.itemData == brought));
    }

    private static void Unload(NActivityController controller)
    {
        if (controller.Alive()) controller.Owner.Destroy();
    }

    /// <summary>The village's way through the steps.</summary>
    public static class ActivitiesFilter
    {
        /// <param name="activities">The first of them have the choice of places and speakers.</param>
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

        /// <summary>Each activity, and behind it those that come with it.</summary>
        public static List<Activity> GetActivitiesIncludingChild(IEnumerable<Activity> candidates) =>
            [.. candidates.SelectMany(static c => (IEnumerable<Activity>)[c, .. c.linkedData ?? []])];

        /// <summary>Nobody is in two places, and who takes another's place has it.</summary>
        internal static void ResolveConflicts(List<Activity> candidates)
        {
            Remove(candidates, FilterCandidatesBySameCharacters(candidates));
            Remove(candidates, FilterCandidatesByShowableCandidates(candidates, []));
            Remove(candidates, FindCrowded(candidates));
        }

        /// <summary>Nobody hides another one: whoever was drawn first has the place, and the other one comes later.</summary>
        private static List<Activity> FindCrowded(List<Activity> candidates)
        {
            var stay = new List<Activity>();
            foreach (var candidate in candidates)
            {
                if (!stay.Exists(s => VillageMoments.HideEachOther(s.data, candidate.data))) stay.Add(candidate);
            }
            return [.. candidates.Except(stay)];
        }
    }

    /// <summary>One that was drawn.</summary>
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

/// <summary>Saved: the numbers of the activities that an hour has brought.</summary>
public sealed class SavedSnuvelActivities
{
    public List<int> savedActivities = [];
}
