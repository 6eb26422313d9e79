using System.IO.Compression;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine.Tests;

/// <summary>Whatever the last start of an older version has left opens in this one, and stays as it is.</summary>
public sealed class OldPreferencesTests : IDisposable
{
    private const int Line = 77;

    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("old").FullName;

    private string Place => Path.Combine(_folder, OldPreferences.FileName);

    public void Dispose()
    {
        Preferences.Close();
        _game.Dispose();
        foreach (var file in Directory.GetFiles(_folder)) File.SetAttributes(file, FileAttributes.Normal);
        Directory.Delete(_folder, recursive: true);
    }

    public static TheoryData<string, Action<string>, int> Ends => new()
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
    [MemberData(nameof(Ends), DisableDiscoveryEnumeration = true)]
    public void The_village_opens_after(string end, Action<string> happen, int coins)
    {
        Write(Place + ".good", 100, count: 4);
        Write(Place, 101, count: 8);
        happen(Place);
        var before = Directory.GetFiles(_folder).ToDictionary(static f => f, File.ReadAllBytes);
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((end, coins, false, null),
                (end, Preferences.GetInt("coins"), Preferences.TakeLossWarning(), Preferences.TakeUnreadWarning()));
            Assert.Equal(coins == 0 ? 0 : 0.5f, Preferences.GetFloat("SFX"));
            Preferences.Set("starts", start);
        }
        Preferences.Close();
        Assert.Equal(before, Directory.GetFiles(_folder).ToDictionary(static f => f, File.ReadAllBytes));
    }

    /// <summary>As on a full disk.</summary>
    [Fact]
    public void It_opens_where_no_copy_of_it_can_be_made()
    {
        Write(Place, 101, count: 8);
        var variable = OperatingSystem.IsWindows() ? "TMP" : "TMPDIR";
        var before = Environment.GetEnvironmentVariable(variable);
        Environment.SetEnvironmentVariable(variable, Place); // no folder
        try
        {
            Preferences.Open(_folder);
            Assert.Equal(101, Preferences.GetInt("coins"));
            if (!OperatingSystem.IsWindows()) // SQLite reaches only so far there, and no village is lost
            {
                var deep = Directory.CreateDirectory(Path.Combine([_folder, .. Enumerable.Repeat(new string('d', 200), 3)])).FullName;
                File.Copy(Place, Path.Combine(deep, OldPreferences.FileName));
                Assert.Throws<StartupException>(() => Preferences.Open(deep));
            }
            KillWhileWriting(Place); // only in a copy it can be led back to a whole state
            Assert.Throws<StartupException>(() => Preferences.Open(_folder));
            var room = Directory.CreateDirectory(Path.Combine(_folder, "room")).FullName;
            Environment.SetEnvironmentVariable(variable, room);
            Preferences.Open(_folder);
            Assert.Equal(101, Preferences.GetInt("coins"));
            Assert.Empty(Directory.GetFileSystemEntries(room)); // nobody else needs it
        }
        finally
        {
            Environment.SetEnvironmentVariable(variable, before);
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5000)]
    public void Where_it_is_damaged_its_copy_opens_and_the_player_hears_of_it(int left)
    {
        Write(Place + ".good", 100, count: 4);
        Write(Place, 101, count: 8);
        File.WriteAllBytes(Place, File.ReadAllBytes(Place)[..left]);
        _game.Expect("opens instead");
        Preferences.Open(_folder);
        Assert.Equal((100, Place), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning()));
    }

    /// <summary>The village itself could be missing then, and a new one would take its place.</summary>
    [Fact]
    public void A_page_that_has_lost_entries_makes_it_damaged()
    {
        Write(Place + ".good", 100, count: 4);
        Write(Place, 101, count: 8);
        Ask(Place, "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 500) INSERT INTO preferences SELECT 'k' || i, 0, i FROM n")
            .Dispose();
        var bytes = File.ReadAllBytes(Place);
        var leaf = Enumerable.Range(1, (bytes.Length / 4096) - 1).Select(static page => page * 4096).First(at => bytes[at] == 10);
        bytes[leaf + 4] -= 5; // so many entries it has
        File.WriteAllBytes(Place, bytes);
        _game.Expect("opens instead");
        Preferences.Open(_folder);
        Assert.Equal((100, Place), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning()));
    }

    /// <summary>As on another computer, of which the whole folder is copied here.</summary>
    [Theory]
    [InlineData(9)]
    [InlineData(8)] // the very first ones didn't count
    [InlineData(3)]
    public void An_older_version_that_plays_on_is_spoken_of_and_nothing_of_it_comes_into_the_village(int count)
    {
        Write(Place + ".good", 100, count: 2);
        Write(Place, 101, count: 8);
        Preferences.Open(_folder);
        Preferences.Set("starts", 1);
        Preferences.Open(_folder);
        Assert.Equal((null, 3), (Preferences.TakeOtherSavesWarning(), Preferences.GetEarlierTexts("village").Count));
        Ask(Place, $"UPDATE preferences SET value = 102 WHERE key = 'coins'; PRAGMA user_version = {count}").Dispose();
        for (var start = 2; start <= 3; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((101, start == 2 ? Place : null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Assert.Equal(start - 1, Preferences.GetEarlierTexts("village").Count);
        }
    }

    /// <summary>They tell starts apart by three signs, and have no origin: in each state stands what it knows.</summary>
    [Fact]
    public void Of_states_with_short_names_the_latest_opens_and_nobody_hears_of_those_behind_it()
    {
        Write(Place, 101, count: 8); // much larger: the village that came then was begun anew
        string[] known = [$"{OldPreferences.FileName} {Line} 0000000008"];
        foreach (var evening in (int[])[1, 2, 3]) known = [.. known, WriteShort(evening, "v", known)];
        for (var start = 3; start <= 5; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((start, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.MarkVerified();
            Preferences.Set("coins", start + 1);
            Preferences.Flush();
            Assert.Equal(start + 1, SavedFiles.In(_folder).Length);
        }

        // Nor is any of them another village when it was away for a while.
        Preferences.Close();
        var away = SavedFiles.In(_folder)[..^1].Append(Place).ToDictionary(static f => f, File.ReadAllBytes);
        foreach (var file in away.Keys) File.Delete(file);
        Preferences.Open(_folder);
        Preferences.Set("coins", 7);
        Preferences.Close();
        foreach (var (file, state) in away) File.WriteAllBytes(file, state);
        Preferences.Open(_folder);
        Assert.Equal((7, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    /// <summary>One evening after the other, and in the last one somebody has only looked at the game on a new computer.</summary>
    [Theory]
    [InlineData(5, 3, 2)]
    [InlineData(9999, 2, 3)]
    public void A_village_with_short_names_that_comes_from_elsewhere_is_spoken_of_once_or_opens(int length, int opens, int told)
    {
        var came = WriteShort(2, new string('v', length), [WriteShort(1, new string('v', length), [])]);
        var looked = WriteShort(3, "v", []);
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            var other = start > 1 ? null : Path.Combine(SavedStates.FolderIn(_folder), (told == 2 ? came : looked) + ".save");
            Assert.Equal((opens, other), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.Set("starts", start);
        }
    }

    /// <summary>All of them have the same name in the lists of states with short names.</summary>
    [Fact]
    public void Another_village_of_the_very_first_versions_which_did_not_count_is_not_taken_for_the_own_one()
    {
        WriteShort(1, "v", [OldPreferences.Uncounted]); // much smaller, as when the player had taken it from elsewhere
        Write(Place, 101, count: 1, line: 0);
        Preferences.Open(_folder);
        Assert.Equal((1, Place), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void Copied_to_where_this_version_was_looked_at_it_opens()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 1);
        Preferences.Close();
        Write(Place, 101, count: 8);
        File.Copy(Place, Place + ".good"); // as every start has left it
        Preferences.Open(_folder);
        Assert.Equal((101, SavedFiles.In(_folder)[0]), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void One_that_comes_and_cannot_be_read_is_spoken_of_and_opens_later()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 1);
        Preferences.Close();
        Write(Place, 101, count: 8);
        for (var start = 1; start <= 5; start++)
        {
            Preferences.Close();
            var before = SavedFiles.In(_folder)[^1];
            using (start is 1 or 2 or 5 ? new LockedFile(Place) : null) Preferences.Open(_folder);
            Assert.Equal((start < 3 ? 1 : 101, start switch { 1 => Place, 3 => before, _ => null }),
                (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.Set("starts", start);
        }
    }

    [Theory]
    [InlineData(4, 5, true)] // a database was put over that of another village
    [InlineData(9, Line, true)] // or an earlier one over a later one
    [InlineData(9, 0, false)] // the very first versions didn't count, and nobody knows
    public void Of_a_copy_that_is_no_earlier_evening_the_player_hears(int count, int line, bool isTold)
    {
        Write(Place + ".good", 100, count, line);
        Write(Place, 101, count: 8);
        Preferences.Open(_folder);
        Assert.Equal((101, isTold ? Place + ".good" : null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void A_start_waits_for_a_program_that_holds_it()
    {
        Write(Place, 101, count: 8);
        var held = new LockedFile(Place);
        SavedStates.WaitBeforeRetry = held.Dispose;
        Preferences.Open(_folder);
        Assert.Equal(101, Preferences.GetInt("coins"));
    }

    [Fact(Skip = "Only there it is known where nobody may save.", SkipUnless = nameof(TestPlatform.IsLinux),
    SkipType = typeof(TestPlatform))]
    public void It_opens_where_nothing_can_be_saved()
    {
        Write(Place, 101, count: 8);
        Directory.CreateSymbolicLink(SavedStates.FolderIn(_folder), "/sys"); // where nobody may save
        _game.Expect("could not be written");
        Preferences.Open(_folder);
        Preferences.Set("coins", 102);
        Preferences.Flush();
        Assert.Equal((102, true), (Preferences.GetInt("coins"), Preferences.IsAccessDenied));
    }

    private string WriteShort(int evening, string village, string[] known)
    {
        var name = $"2026-04-{evening:00} 19.00.00 12{evening} 000007";
        var saves = Directory.CreateDirectory(SavedStates.FolderIn(_folder)).FullName;
        using var file = new GZipStream(File.Create(Path.Combine(saves, name + ".save")), CompressionLevel.Optimal);
        JsonSerializer.Serialize(file,
            new { line = "x", known = known.Append(name), told = known[..0], values = new { coins = evening, village } });
        return name;
    }

    private static void Write(string file, int coins, int count, int line = Line) => Ask(file, $"""
        PRAGMA application_id = {line}; PRAGMA user_version = {count};
        CREATE TABLE preferences (key TEXT PRIMARY KEY, kind INTEGER, value TEXT) WITHOUT ROWID;
        INSERT INTO preferences VALUES ('coins', 0, {coins}), ('SFX', 1, '0.5'), ('village', 2, hex(zeroblob(9999))), ('odd', 0, 'x')
        """).Dispose();

    private static void KillWhileWriting(string file)
    {
        var killed = file + "-killed";
        using (Ask(file, "PRAGMA cache_size = 1; BEGIN; UPDATE preferences SET value = 9; INSERT INTO preferences VALUES ('new', 2, hex(zeroblob(99999)))"))
        {
            File.Copy(file, killed);
            File.Copy(file + "-journal", killed + "-journal");
        }
        File.Move(killed, file, overwrite: true);
        File.Move(killed + "-journal", file + "-journal");
    }

    private static SqliteConnection Ask(string file, string command)
    {
        var connection = new SqliteConnection($"Data Source={file};Pooling=False");
        connection.Open();
        using var run = connection.CreateCommand();
        run.CommandText = command;
        run.ExecuteNonQuery();
        return connection;
    }
}
