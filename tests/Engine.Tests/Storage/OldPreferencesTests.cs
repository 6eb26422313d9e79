using System.IO.Compression;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine.Tests;

/// <summary>Opens the databases that older versions have left, in different conditions. The game must never change these files.</summary>
public sealed class OldPreferencesTests : IDisposable
{
    private const int Line = 77;

    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("old").FullName;

    private string DatabasePath => Path.Combine(_folder, OldPreferences.FileName);

    public void Dispose()
    {
        Preferences.Close();
        _game.Dispose();
        foreach (var file in Directory.GetFiles(_folder)) File.SetAttributes(file, FileAttributes.Normal);
        Directory.Delete(_folder, recursive: true);
    }

    public static TheoryData<string, Action<string>, int> Conditions => new()
    {
        { "a clean end", static _ => { }, 101 },
        { "a kill in the midst of writing", KillWhileWriting, 101 },
        { "a disk from which everything came read-only", static file => new FileInfo(file) { IsReadOnly = true }.Refresh(), 101 },
        { "a full disk, which took the last evening only beside the file", static file => Write(file + ".next", 102, count: 9), 102 },
        { "what lay beside the file long ago", static file => Write(file + ".next", 99, count: 3), 101 },
        { "what lay beside another village", static file => Write(file + ".next", 99, count: 9, line: 5), 101 },
        { "the same on a disk where one of the very first versions had played, which didn't count", static file =>
            {
                File.Delete(file);
                Write(file, 101, count: 0, line: 0);
                Write(file + ".next", 102, count: 9);
            }, 102 },
        { "a file that was moved away before the other one took its place", static file =>
            {
                Write(file + ".next", 102, count: 9);
                File.Delete(file);
            }, 102 },
        { "a copy of another evening, over what a crash had left", static file =>
            {
                KillWhileWriting(file);
                Write(file + "-copy", 102, count: 20);
                File.Move(file + "-copy", file, overwrite: true);
            }, 102 },
        { "a copy of another village, over what a crash had left", static file =>
            {
                KillWhileWriting(file);
                Write(file + "-copy", 102, count: 8, line: 5);
                File.Move(file + "-copy", file, overwrite: true);
            }, 102 },
        { "a first start that broke off", static file =>
            {
                File.Delete(file + ".good");
                File.WriteAllBytes(file, []);
            }, 0 },
    };

    [Theory]
    [MemberData(nameof(Conditions), DisableDiscoveryEnumeration = true)]
    public void An_old_database_opens_after_a_crash_and_after_it_was_replaced_by_a_copy(string condition, Action<string> prepare, int coins)
    {
        Write(DatabasePath + ".good", 100, count: 4);
        Write(DatabasePath, 101, count: 8);
        prepare(DatabasePath);
        var before = Directory.GetFiles(_folder).ToDictionary(static f => f, File.ReadAllBytes);
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((condition, coins, false, null),
                (condition, Preferences.GetInt("coins"), Preferences.TakeLossWarning(), Preferences.TakeUnreadWarning()));
            Assert.Equal(coins == 0 ? 0 : 0.5f, Preferences.GetFloat("SFX"));
            Preferences.Set("starts", start);
        }
        Preferences.Close();
        Assert.Equal(before, Directory.GetFiles(_folder).ToDictionary(static f => f, File.ReadAllBytes));
    }

    /// <summary>A full disk, for example, has no room for a copy.</summary>
    [Fact]
    public void An_old_database_opens_even_if_it_cannot_be_copied()
    {
        Write(DatabasePath, 101, count: 8);
        var variable = OperatingSystem.IsWindows() ? "TMP" : "TMPDIR";
        var before = Environment.GetEnvironmentVariable(variable);
        Environment.SetEnvironmentVariable(variable, DatabasePath); // a file instead of a folder
        try
        {
            Preferences.Open(_folder);
            Assert.Equal(101, Preferences.GetInt("coins"));
            // on Windows, SQLite can't open such long paths, and the game must not start without the village
            if (!OperatingSystem.IsWindows())
            {
                var deep = Directory.CreateDirectory(Path.Combine([_folder, .. Enumerable.Repeat(new string('d', 200), 3)])).FullName;
                File.Copy(DatabasePath, Path.Combine(deep, OldPreferences.FileName));
                Assert.Throws<StartupException>(() => Preferences.Open(deep));
            }
            KillWhileWriting(DatabasePath); // an interrupted write can only be undone in a copy
            Assert.Throws<StartupException>(() => Preferences.Open(_folder));
            var room = Directory.CreateDirectory(Path.Combine(_folder, "room")).FullName;
            Environment.SetEnvironmentVariable(variable, room);
            Preferences.Open(_folder);
            Assert.Equal(101, Preferences.GetInt("coins"));
            Assert.Empty(Directory.GetFileSystemEntries(room)); // the copy is deleted after its use
        }
        finally
        {
            Environment.SetEnvironmentVariable(variable, before);
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5000)]
    public void The_backup_of_a_damaged_database_opens_with_a_warning(int remainingBytes)
    {
        Write(DatabasePath + ".good", 100, count: 4);
        Write(DatabasePath, 101, count: 8);
        File.WriteAllBytes(DatabasePath, File.ReadAllBytes(DatabasePath)[..remainingBytes]);
        _game.Expect("opens instead");
        Preferences.Open(_folder);
        Assert.Equal((100, DatabasePath), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning()));
    }

    /// <summary>The village could be among the lost entries. Then a new village would replace it.</summary>
    [Fact]
    public void A_database_that_has_lost_entries_counts_as_damaged()
    {
        Write(DatabasePath + ".good", 100, count: 4);
        Write(DatabasePath, 101, count: 8);
        Execute(DatabasePath, "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 500) INSERT INTO preferences SELECT 'k' || i, 0, i FROM n")
            .Dispose();
        var bytes = File.ReadAllBytes(DatabasePath);
        var leaf = Enumerable.Range(1, (bytes.Length / 4096) - 1).Select(static page => page * 4096).First(at => bytes[at] == 10);
        bytes[leaf + 4] -= 5; // this byte is the number of entries on the page
        File.WriteAllBytes(DatabasePath, bytes);
        _game.Expect("opens instead");
        Preferences.Open(_folder);
        Assert.Equal((100, DatabasePath), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning()));
    }

    /// <summary>
    /// The player goes on playing with an older version on another computer, and then copies its whole save folder to this one.
    /// </summary>
    [Theory]
    [InlineData(9)]
    [InlineData(8)] // the very first versions had no counter
    [InlineData(3)]
    public void Changes_that_an_older_version_makes_later_are_reported_but_not_loaded(int count)
    {
        Write(DatabasePath + ".good", 100, count: 2);
        Write(DatabasePath, 101, count: 8);
        Preferences.Open(_folder);
        Preferences.Set("starts", 1);
        Preferences.Open(_folder);
        Assert.Equal((null, 3), (Preferences.TakeOtherSavesWarning(), Preferences.GetEarlierTexts("village").Count));
        Execute(DatabasePath, $"UPDATE preferences SET value = 102 WHERE key = 'coins'; PRAGMA user_version = {count}").Dispose();
        for (var start = 2; start <= 3; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((101, start == 2 ? DatabasePath : null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Assert.Equal(start - 1, Preferences.GetEarlierTexts("village").Count);
        }
    }

    /// <summary>
    /// A long file name contains the state on which its session is based, but a short one doesn't. Instead, each state with a short name
    /// stores the names of all states before it.
    /// </summary>
    [Fact]
    public void A_state_with_a_short_file_name_opens_and_the_states_before_it_cause_no_warning()
    {
        Write(DatabasePath, 101, count: 8); // the village in the database is much larger than the new village that has replaced it
        string[] known = [$"{OldPreferences.FileName} {Line} 0000000008"];
        foreach (var evening in (int[])[1, 2, 3]) known = [.. known, WriteWithShortName(evening, "v", known)];
        for (var start = 3; start <= 5; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((start, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.MarkVerified();
            Preferences.Set("coins", start + 1);
            Preferences.Flush();
            Assert.Equal(start + 1, SavedFiles.In(_folder).Length);
        }

        // The earlier states don't count as another save, even if the player deletes them and restores them later.
        Preferences.Close();
        var removed = SavedFiles.In(_folder)[..^1].Append(DatabasePath).ToDictionary(static f => f, File.ReadAllBytes);
        foreach (var file in removed.Keys) File.Delete(file);
        Preferences.Open(_folder);
        Preferences.Set("coins", 7);
        Preferences.Close();
        foreach (var (file, state) in removed) File.WriteAllBytes(file, state);
        Preferences.Open(_folder);
        Assert.Equal((7, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    /// <summary>
    /// The folder contains a copied save, and the later save that a new computer has after the first start of the game. The copied save
    /// only opens if it is much larger than the later one.
    /// </summary>
    [Theory]
    [InlineData(5, 3, 2)]
    [InlineData(9999, 2, 3)]
    public void Of_two_saves_with_short_names_one_opens_and_the_other_is_reported_once(int length, int opens, int told)
    {
        var copiedState = WriteWithShortName(2, new string('v', length), [WriteWithShortName(1, new string('v', length), [])]);
        var triedState = WriteWithShortName(3, "v", []);
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            var other = start > 1 ? null : Path.Combine(SavedStates.FolderIn(_folder), (told == 2 ? copiedState : triedState) + ".save");
            Assert.Equal((opens, other), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.Set("starts", start);
        }
    }

    /// <summary>
    /// A state with a short name stores the names of the states before it. All databases of the very first versions have the same name
    /// there, so the name doesn't show which of them is meant.
    /// </summary>
    [Fact]
    public void Databases_without_a_counter_are_not_mistaken_for_each_other()
    {
        // much smaller than the database, like a save that was copied from another computer
        WriteWithShortName(1, "v", [OldPreferences.Uncounted]);
        Write(DatabasePath, 101, count: 1, line: 0);
        Preferences.Open(_folder);
        Assert.Equal((1, DatabasePath), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void An_old_database_opens_if_the_new_save_in_its_folder_is_much_smaller()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 1);
        Preferences.Close();
        Write(DatabasePath, 101, count: 8);
        File.Copy(DatabasePath, DatabasePath + ".good"); // each start of an older version has left such a backup
        Preferences.Open(_folder);
        Assert.Equal((101, SavedFiles.In(_folder)[0]), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void A_copied_database_that_is_locked_is_reported_and_opens_later()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 1);
        Preferences.Close();
        Write(DatabasePath, 101, count: 8);
        for (var start = 1; start <= 5; start++)
        {
            Preferences.Close();
            var before = SavedFiles.In(_folder)[^1];
            using (start is 1 or 2 or 5 ? new LockedFile(DatabasePath) : null) Preferences.Open(_folder);
            Assert.Equal((start < 3 ? 1 : 101, start switch { 1 => DatabasePath, 3 => before, _ => null }),
                (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.Set("starts", start);
        }
    }

    [Theory]
    [InlineData(4, 5, true)] // the backup belongs to another village, which the database has replaced
    [InlineData(9, Line, true)] // the backup is newer than the database
    [InlineData(9, 0, false)] // the very first versions had no counter, so the order is unknown
    public void A_backup_is_reported_unless_it_is_an_earlier_state_of_the_database(int count, int line, bool isReported)
    {
        Write(DatabasePath + ".good", 100, count, line);
        Write(DatabasePath, 101, count: 8);
        Preferences.Open(_folder);
        Assert.Equal((101, isReported ? DatabasePath + ".good" : null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void The_game_waits_for_a_locked_database_before_it_starts()
    {
        Write(DatabasePath, 101, count: 8);
        var lockedFile = new LockedFile(DatabasePath);
        SavedStates.WaitBeforeRetry = lockedFile.Dispose;
        Preferences.Open(_folder);
        Assert.Equal(101, Preferences.GetInt("coins"));
    }

    [Fact(Skip = "Only there it is known where nobody may save.", SkipUnless = nameof(TestPlatform.IsLinux),
    SkipType = typeof(TestPlatform))]
    public void An_old_database_opens_in_a_folder_that_cannot_be_written()
    {
        Write(DatabasePath, 101, count: 8);
        Directory.CreateSymbolicLink(SavedStates.FolderIn(_folder), "/sys"); // no program can write to /sys
        _game.Expect("could not be written");
        Preferences.Open(_folder);
        Preferences.Set("coins", 102);
        Preferences.Flush();
        Assert.Equal((102, true), (Preferences.GetInt("coins"), Preferences.IsAccessDenied));
    }

    private string WriteWithShortName(int evening, string village, string[] known)
    {
        var name = $"2026-04-{evening:00} 19.00.00 12{evening} 000007";
        var saves = Directory.CreateDirectory(SavedStates.FolderIn(_folder)).FullName;
        using var file = new GZipStream(File.Create(Path.Combine(saves, name + ".save")), CompressionLevel.Optimal);
        JsonSerializer.Serialize(file,
            new { line = "x", known = known.Append(name), told = known[..0], values = new { coins = evening, village } });
        return name;
    }

    private static void Write(string file, int coins, int count, int line = Line) => Execute(file, $"""
        PRAGMA application_id = {line}; PRAGMA user_version = {count};
        CREATE TABLE preferences (key TEXT PRIMARY KEY, kind INTEGER, value TEXT) WITHOUT ROWID;
        INSERT INTO preferences VALUES ('coins', 0, {coins}), ('SFX', 1, '0.5'), ('village', 2, hex(zeroblob(9999))), ('odd', 0, 'x')
        """).Dispose();

    private static void KillWhileWriting(string file)
    {
        var killed = file + "-killed";
        using (Execute(file, "PRAGMA cache_size = 1; BEGIN; UPDATE preferences SET value = 9; INSERT INTO preferences VALUES ('new', 2, hex(zeroblob(99999)))"))
        {
            File.Copy(file, killed);
            File.Copy(file + "-journal", killed + "-journal");
        }
        File.Move(killed, file, overwrite: true);
        File.Move(killed + "-journal", file + "-journal");
    }

    private static SqliteConnection Execute(string file, string command)
    {
        var connection = new SqliteConnection($"Data Source={file};Pooling=False");
        connection.Open();
        using var run = connection.CreateCommand();
        run.CommandText = command;
        run.ExecuteNonQuery();
        return connection;
    }
}
