namespace Fernhallow;

/// <summary>Dice that fall again as they fell: named blocks of numbers whose seed and step are kept in the preferences.</summary>
public static class ZeltRandom
{
    private static readonly Dictionary<string, Block> blocks = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(blocks.Clear);

    public static Block? GetBlock(string key) => blocks.GetValueOrDefault(key);

    public static void SetBlock(Block block) => blocks[block.Key] = block;

    /// <summary>One row of numbers. A new one under the same key goes on with the saved seed, from its first number on.</summary>
    public sealed class Block
    {
        private readonly SavedData _saved;
        private Random _numbers = null!; // set by every constructor

        /// <param name="regenerationDateReached">It has a new seed.</param>
        /// <param name="checkForRegenerationEveryStep">A new seed may also come with a draw; it counts from the next restart of the row
        /// on.</param>
        public Block(string key, TimeSpan timeBetweenRegeneration,
            out bool regenerationDateReached, bool checkForRegenerationEveryStep = false)
            : this(key, _ => timeBetweenRegeneration, out regenerationDateReached, checkForRegenerationEveryStep) { }

        /// <inheritdoc cref="Block(string, TimeSpan, out bool, bool)"/>
        public Block(string key, DateTime dateForRegeneration, out bool regenerationDateReached, bool checkForRegenerationEveryStep = false)
            : this(key, last => dateForRegeneration - last, out regenerationDateReached, checkForRegenerationEveryStep) { }

        /// <param name="onTimeBetweenRegeneration">Gets the date of the present seed.</param>
        /// <inheritdoc cref="Block(string, TimeSpan, out bool, bool)"/>
        public Block(string key, Func<DateTime, TimeSpan> onTimeBetweenRegeneration, out bool regenerationDateReached,
            bool checkForRegenerationEveryStep = false)
        {
            Key = key;
            _saved = PreferenceRecord.Read<SavedData>(PreferenceKey);
            Initialize(onTimeBetweenRegeneration(LastRegenerationDate), out regenerationDateReached, checkForRegenerationEveryStep);
        }

        public string Key { get; }

        public TimeSpan TimeBetweenRegeneration { get; private set; }

        public bool CheckForRegenerationEveryStep { get; private set; }

        public int Seed { get => _saved.seed; set => Write(_saved.seed = value); }

        /// <summary>How many numbers were drawn.</summary>
        public int LastStep { get => _saved.lastStep; set => Write(_saved.lastStep = value); }

        public DateTime LastRegenerationDate
        {
            get => NumberText.TryReadDate(_saved.lastRegenerationDate, out var date) ? date : DateTime.MinValue;
            set => Write(_saved.lastRegenerationDate = NumberText.Of(value));
        }

        /// <summary>Until the next seed. A clock that was set back has no patience.</summary>
        public TimeSpan LeftTimeForRegeneration
        {
            get
            {
                var (last, now) = (LastRegenerationDate, NTimeManager.CurrentTime);
                if (last == DateTime.MinValue || last > now) return TimeSpan.Zero;
                var left = TimeBetweenRegeneration - (now - last);
                return left > TimeSpan.Zero ? left : TimeSpan.Zero;
            }
        }

        private string PreferenceKey => "RandomBlock_" + Key;

        public void Initialize(TimeSpan timeBetweenRegeneration, out bool regenerationDateReached, bool checkForRegenerationEveryStep)
        {
            (TimeBetweenRegeneration, CheckForRegenerationEveryStep) = (timeBetweenRegeneration, checkForRegenerationEveryStep);
            regenerationDateReached = LeftTimeForRegeneration == TimeSpan.Zero;
            CheckForRegeneration();
            _numbers = new Random(Seed);
        }

        public void CheckForRegeneration()
        {
            if (LeftTimeForRegeneration > TimeSpan.Zero) return;
            (_saved.seed, _saved.lastStep) = (Dice.Int(100_000_000, 1_000_000_000), 0);
            LastRegenerationDate = NTimeManager.CurrentTime;
        }

        /// <summary>Begins the row anew and goes to a step of it.</summary>
        public void SetSeedStep(int step)
        {
            _numbers = new Random(Seed);
            for (var i = 0; i < step; i++) _numbers.Next();
            LastStep = step;
        }

        public int Next()
        {
            Step();
            return _numbers.Next();
        }

        public int Next(int maxValue)
        {
            Step();
            return _numbers.Next(maxValue);
        }

        /// <summary>From 0 to below 1.</summary>
        public double Value()
        {
            Step();
            return _numbers.NextDouble();
        }

        /// <summary>The upper end never comes.</summary>
        public int Range(int min, int max) => min + Next(max - min);

        private void Step()
        {
            LastStep++;
            if (CheckForRegenerationEveryStep) CheckForRegeneration();
        }

        private void Write<T>(T _) => Preferences.Set(PreferenceKey, RecordJson.Write(_saved));

        private sealed class SavedData
        {
            public int seed;
            public int lastStep;
            public string lastRegenerationDate = NumberText.Of(DateTime.MinValue);
        }
    }
}
