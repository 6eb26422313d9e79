using System.Globalization;

namespace Fernhallow;

/// <summary>
/// How records that an older version wrote become those of today. The set-up of the feature to which a record belongs adds its rules.
/// They are applied to the save as soon as it is loaded and to every copy that is read, so nobody else ever meets an old form.
/// </summary>
public static class SaveMigrations
{
    private static readonly Registry<Migration> _rules = [];

    /// <param name="record">The id of its variable.</param>
    /// <param name="version">The first version that writes the record as it is today.</param>
    /// <param name="migrate">Says whether it has changed anything. It leaves a record alone that it has changed already: the version beside
    /// it may be lost.</param>
    public static void Add<T>(string record, string version, Func<T, bool> migrate) where T : class =>
        _rules.Add(new Migration<T>(Guid.Parse(record).ToString(), version, migrate));

    internal static void Remove<T>(string record, string version, Func<T, bool> migrate) where T : class =>
        _rules.Remove(new Migration<T>(Guid.Parse(record).ToString(), version, migrate));

    /// <summary>Of two that begin alike the longer one is newer. What is no number counts as 0.</summary>
    internal static int CompareVersions(string version1, string version2)
    {
        var (one, two) = (version1.Split('.'), version2.Split('.'));
        for (var i = 0; i < one.Length; i++)
        {
            if (i >= two.Length) return 1;
            var order = ParseNumber(one[i]).CompareTo(ParseNumber(two[i]));
            if (order != 0) return order;
        }
        return one.Length < two.Length ? -1 : 0;
    }

    /// <summary>Changes what the store has just loaded.</summary>
    internal static void MigrateLoaded()
    {
        foreach (var rule in MigrationsSince(SaveManager.GetPersistentVariable("User", "CurrentVersion", ""))) rule.MigrateLoaded();
    }

    /// <summary>Changes the values of a copy.</summary>
    internal static List<UserVariableBase> Migrate(List<UserVariableBase> copy)
    {
        var version = SaveManager.SaveScritableFile.GetVariableID("User", "CurrentVersion").ToString();
        foreach (var rule in MigrationsSince(copy.Find(v => v.idVariable == version)?.value))
        {
            if (copy.Find(v => v.idVariable == rule.Record) is { value.Length: > 0 } stored) stored.value = rule.Migrate(stored.value);
        }
        return copy;
    }

    private static IEnumerable<Migration> MigrationsSince(string? version) =>
    _rules.Where(r => CompareVersions(version ?? "", r.Version) < 0);

    private static int ParseNumber(string part) =>
        int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private abstract record Migration(string Record, string Version)
    {
        internal abstract void MigrateLoaded();

        internal abstract string Migrate(string text);
    }

    private sealed record Migration<T>(string Record, string Version, Func<T, bool> Convert) : Migration(Record, Version) where T : class
    {
        internal override void MigrateLoaded()
        {
            if (SaveManager.GetPersistentVariable<T>(Record) is { } record && TryMigrate(record))
                SaveManager.SetPersistentVariable(Record, record);
        }

        internal override string Migrate(string text)
        {
            try
            {
                return RecordJson.ReadWhatFits(text, typeof(T), null, []) is T record && TryMigrate(record)
                    ? RecordJson.Write(record) : text;
            }
            catch (FormatException)
            {
                return text; // nothing of it can be read
            }
        }

        /// <summary>A rule that fails at a damaged record leaves it as it was: the village opens all the same.</summary>
        private bool TryMigrate(T record)
        {
            try
            {
                return Convert(record);
            }
            catch (Exception fault)
            {
                Log.Error($"A {typeof(T).Name} of a version before {Version} stays in its old form: {fault}");
                return false;
            }
        }
    }
}
