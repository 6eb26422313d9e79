using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Converts records that an older version of the game has saved to the current format. The set-up of a feature registers the migrations of
/// its records. They run when a save is loaded and for every copy that is read, so other code never gets a record in an old format.
/// </summary>
public static class SaveMigrations
{
    private static readonly Registry<Migration> _rules = [];

    /// <param name="record">Id of the record's saved variable.</param>
    /// <param name="version">The first version that saves the record in the current format.</param>
    /// <param name="migrate">Converts the record and returns whether anything has changed. The function must also accept a converted
    /// record, because the saved version number may be lost.</param>
    public static void Add<T>(string record, string version, Func<T, bool> migrate) where T : class =>
        _rules.Add(new Migration<T>(Guid.Parse(record).ToString(), version, migrate));

    internal static void Remove<T>(string record, string version, Func<T, bool> migrate) where T : class =>
        _rules.Remove(new Migration<T>(Guid.Parse(record).ToString(), version, migrate));

    /// <summary>Compares two version numbers. "1.2" is older than "1.2.0". Parts that are no numbers count as 0.</summary>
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

    /// <summary>Converts the records that <see cref="SaveManager"/> has just loaded.</summary>
    internal static void MigrateLoaded()
    {
        foreach (var rule in MigrationsSince(SaveManager.GetPersistentVariable("User", "CurrentVersion", ""))) rule.MigrateLoaded();
    }

    /// <summary>Converts the records in a copy of the save.</summary>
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
                return text; // the record can't be read at all, so it stays as it is
            }
        }

        /// <summary>
        /// Runs the migration. If it fails because of a damaged record, the record stays as it is, and the village loads anyway.
        /// </summary>
        private bool TryMigrate(T record)
        {
            try
            {
                return Convert(record);
            }
            catch (Exception exception)
            {
                Log.Error($"A {typeof(T).Name} from a version before {Version} can't be converted, and keeps its old format: {exception}");
                return false;
            }
        }
    }
}
