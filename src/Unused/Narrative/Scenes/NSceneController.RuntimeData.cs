namespace Fernhallow;

public sealed partial class NSceneController
{
    /// <summary>
    /// State that all story scenes share: the random numbers, the activity for which the player has to wait, and the results of the last
    /// selection.
    /// </summary>
    public static class RuntimeData
    {
        private static readonly ResetAtRestart _reset = new(static () => Initialized = SeedChangedInLastLoad = false);

        public enum FilterType
        {
            Unlocked,
            Tutorial,
            PrioritizedByDate,
            ShowProbability,
            CharacterGroupType,
            Shuffle,
            SameCharacters,
            Showable,
            RequiredCharacters,
            FullResult,
        }

        public static bool Initialized { get; private set; }

        public static bool SeedChangedInLastLoad { get; private set; }

        public static int GenerationSeed => ZeltRandom.GetBlock(ActivitiesRandomBlockKey)?.Seed ?? 0;

        public static TimeSpan LeftTimeForGeneration =>
            ZeltRandom.GetBlock(ActivitiesRandomBlockKey)?.LeftTimeForRegeneration ?? TimeSpan.Zero;

        public static void Initialize()
        {
            Initialized = true;
            CheckForSeedRegeneration(forceReload: false);
        }

        public static void RegenerateSeed() => CheckForSeedRegeneration(forceReload: true);

        /// <summary>
        /// Creates a new seed for the random numbers when a new hour has begun. All scenes then forget which activities they have shown.
        /// </summary>
        /// <param name="forceReload">Whether to create a new seed in any case.</param>
        public static void CheckForSeedRegeneration(bool forceReload)
        {
            var numbers = new ZeltRandom.Block(ActivitiesRandomBlockKey,
                last => forceReload ? TimeSpan.Zero : Hours.After(last) - last, out var isNew);
            ZeltRandom.SetBlock(numbers);
            SeedChangedInLastLoad = isNew;
            if (!isNew) return;
            foreach (var scene in NActivityDatabase.Scenes) scene.runtimeData.ResetData(forceReload);
        }

        /// <summary>Results of the last selection of activities, for developers.</summary>
        public static class State
        {
            private static readonly Dictionary<FilterType, FilteredActivitiesResult> filterResults = [];

            private static readonly ResetAtRestart _reset = new(static () =>
            {
                filterResults.Clear();
                RandomActivitiesSceneObjectExcluder = null;
            });

            /// <summary>Whether an object in the scene prevents random activities from appearing.</summary>
            public static bool RandomActivitiesExcluded => RandomActivitiesSceneObjectExcluder != null;

            public static NSceneObject? RandomActivitiesSceneObjectExcluder { get; internal set; }

            public static void SetFilterResult(FilterType type, IEnumerable<Activity> candidates, IEnumerable<Activity> removed) =>
                filterResults[type] = new FilteredActivitiesResult([.. candidates], [.. removed]);

            public static FilteredActivitiesResult? GetFilterResult(FilterType type) => filterResults.GetValueOrDefault(type);
        }

        public sealed record FilteredActivitiesResult(IReadOnlyList<Activity> Candidates, IReadOnlyList<Activity> Removed);

        /// <summary>An activity for which the player has to wait. Until it has ended, story scenes show only this activity.</summary>
        public static class OverwrittenWaitActivity
        {
            private const string OverwrittenWaitActivityData = "13c909a4-f0b4-4aae-a309-578f4bbc4972";

            private static readonly ResetAtRestart _reset = new(static () => (activityData, needsDataUpdate) = (null, true));
            private static NActivityData? activityData;
            private static bool needsDataUpdate = true;

            public static Data? SavedData
            {
                get => PreferenceRecord.Parse<Data>(
                    "OverwrittenWaitActivity", SaveManager.GetPersistentVariable(OverwrittenWaitActivityData, ""));
                set
                {
                    if (value != null) SaveManager.SetPersistentVariable(OverwrittenWaitActivityData, RecordJson.Write(value));
                    needsDataUpdate = true;
                }
            }

            public static NActivityData? ActivityData
            {
                get
                {
                    UpdateData();
                    return activityData;
                }
            }

            public static TimeSpan LeftWaitTime =>
                ActivityData?.exclusions.AppearDateRange.endDate - NTimeManager.CurrentTime is { } left
                    && left > TimeSpan.Zero ? left : TimeSpan.Zero;

            /// <summary>
            /// Loads the saved activity. It is ignored if <see cref="EndOverwrite"/> was called for it and its end date has passed.
            /// </summary>
            public static void UpdateData()
            {
                if (!needsDataUpdate && !IsOver(SavedData)) return;
                needsDataUpdate = false;
                var saved = SavedData;
                activityData = saved == null || IsOver(saved) ? null : NActivityDatabase.GetActivityById(saved.id);
            }

            public static bool Overwrite(int id, TimeSpan durationFromNow) =>
                Overwrite(id, NTimeManager.CurrentTime, NTimeManager.CurrentTime + durationFromNow);

            public static bool Overwrite(int id, DateTime startDate, DateTime endDate)
            {
                if (NActivityDatabase.GetActivityById(id)?.exclusions is not { appearMode: ActivityAppearMode.OnlyShowThis } rules)
                {
                    Log.Error($"Activity {id} doesn't has AppearMode set to OnlyShowThis, set first them for overwrite as wait activity.");
                    return false;
                }
                rules.AppearDateRange = new NDateRange(startDate, endDate);
                SavedData = new Data { id = id };
                return true;
            }

            public static void EndOverwrite()
            {
                if (ActivityData is { } activity) SavedData = new Data { id = activity.id, end = true };
            }

            /// <summary>
            /// Deletes the saved activity. If it is already loaded, the player still has to wait for it until the game is restarted.
            /// </summary>
            public static void ResetData() => SaveManager.SetPersistentVariable(OverwrittenWaitActivityData, "");

            private static bool IsOver(Data? saved) =>
                saved is { end: true } && NActivitiesAppearDates.GetDate(saved.id).endDate <= NTimeManager.CurrentTime;

            public sealed class Data
            {
                public int id;
                public bool end;
            }
        }
    }
}
