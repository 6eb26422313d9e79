namespace Fernhallow;

/// <summary>Named blocks of random numbers that can be repeated. Their seeds and positions are stored in the preferences.</summary>
public static class ZeltRandom
{
    private static readonly Dictionary<string, Block> blocks = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(blocks.Clear);

    public static Block? GetBlock(string key) => blocks.GetValueOrDefault(key);

    public static void SetBlock(Block block) => blocks[block.Key] = block;

    /// <summary>
    /// A sequence of random numbers. A new block with the same name continues with the saved seed, but from the first number on.
    /// </summary>
    public sealed class Block
    {
        private readonly SavedData _saved;
        private Random _numbers = null!; // set by every constructor

        /// <param name="regenerationDateReached">Whether the old seed had expired and was replaced.</param>
        /// <param name="checkForRegenerationEveryStep">Whether the expiry of the seed is checked for each random number. A new seed is only
        /// used after the sequence is restarted.</param>
        public Block(string key, TimeSpan timeBetweenRegeneration,
            out bool regenerationDateReached, bool checkForRegenerationEveryStep = false)
            : this(key, _ => timeBetweenRegeneration, out regenerationDateReached, checkForRegenerationEveryStep) { }

        /// <inheritdoc cref="Block(string, TimeSpan, out bool, bool)"/>
        public Block(string key, DateTime dateForRegeneration, out bool regenerationDateReached, bool checkForRegenerationEveryStep = false)
            : this(key, last => dateForRegeneration - last, out regenerationDateReached, checkForRegenerationEveryStep) { }

        /// <param name="onTimeBetweenRegeneration">Returns the lifetime of a seed. The argument is the date on which the current seed was
        /// created.</param>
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

        /// <summary>Position in the sequence: the number of random numbers that were already returned.</summary>
        public int LastStep { get => _saved.lastStep; set => Write(_saved.lastStep = value); }

        public DateTime LastRegenerationDate
        {
            get => NumberText.TryReadDate(_saved.lastRegenerationDate, out var date) ? date : DateTime.MinValue;
            set => Write(_saved.lastRegenerationDate = NumberText.Of(value));
        }

        /// <summary>Time until the next seed. 0 if the clock was set back.</summary>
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

        /// <summary>Restarts the sequence, and moves to a position in it.</summary>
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

        /// <summary>A random number from 0 to just below 1.</summary>
        public double Value()
        {
            Step();
            return _numbers.NextDouble();
        }

        /// <summary>A random number from <paramref name="min"/> to <paramref name="max"/> - 1.</summary>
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
