using System.Diagnostics;
using System.Runtime.Versioning;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("preferences").FullName;
    private readonly (Action, TimeProvider) _waitingBefore = (PreferencesFile.Pause, PreferencesFile.Clock);

    public PreferencesTests()
    {
        PreferencesFile.Clock = _game.Clock;
        BetweenLooks(static () => { });
    }

    public void Dispose()
    {
        (PreferencesFile.Pause, PreferencesFile.Clock) = _waitingBefore;
        Preferences.Close();
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Values_come_back_with_their_kind()
    {
        Preferences.Open(_folder);
        Preferences.Set("int", 5);
        Preferences.Set("float", 0.1f);
        Preferences.Set("text", "ä\n\"");
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        Preferences.Open(_folder);
        Assert.Equal(5, Preferences.GetInt("int"));
        Assert.Equal(0.1f, Preferences.GetFloat("float"));
        Assert.Equal("ä\n\"", Preferences.GetText("text"));
        Assert.Equal(7, Preferences.GetInt("text", 7));
        Assert.False(Preferences.Has("gone"));
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_its_last_good_copy_used()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Close();
        File.WriteAllText(Path.Combine(_folder, "preferences.db"), "This was a save once. " + new string('x', 5000));
        _game.Expect("last good copy");
        Preferences.Open(_folder);
        Assert.Equal(100, Preferences.GetInt("coins"));
        Assert.Contains(Directory.GetFiles(_folder), f => f.EndsWith(".broken-1", StringComparison.Ordinal));
    }

    /// <summary>Each breaks the file in another way; what it returns is done before the last look.</summary>
    public static TheoryData<string, Func<string, IDisposable?>> Harms => new()
    {
        { "damaged", static file => Spoil(file, static _ => []) },
        { "damaged", static file => Spoil(file, static bytes => bytes[..(bytes.Length / 2)]) },
        { "damaged", static file => Spoil(file, static bytes => [.. bytes[..100], .. new byte[bytes.Length - 100]]) },
        { "damaged", static file => Spoil(file, static bytes => [.. bytes[..104], 0, .. bytes[105..]]) }, // its table can't be found
        { "The preference SFX can't be read", static file =>
            Sql(file, "INSERT INTO preferences VALUES ('SFX', 0, '99999999999'), ('odd', 1, 'text'), ('none', 2, NULL)") },
        // nobody may ever write into it
        { "are kept as", static file => Spoil(file, static bytes => [.. bytes[..18], 3, .. bytes[19..]]) },
        { "can only be read", static file => Sql(file, "BEGIN EXCLUSIVE", keepsOpen: true) },
        { "be written", static file => new Obstacle(file + "-journal") }, // no room for another file
        { "Another program holds", static file => new Held(file) },
    };

    [Theory]
    [MemberData(nameof(Harms), DisableDiscoveryEnumeration = true)]
    public void A_file_that_is_damaged_locked_or_protected_costs_nothing_that_can_be_read(string told, Func<string, IDisposable?> harm)
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Set("village", new string('v', 20_000));
        Preferences.Close();
        using var cause = harm(Path.Combine(_folder, "preferences.db"));

        _game.Allow("");
        Preferences.Open(_folder);
        Assert.Equal((100, 20_000), (Preferences.GetInt("coins"), Preferences.GetText("village").Length));
        Preferences.Set("coins", 101);
        Preferences.Flush();
        Assert.Equal(101, Preferences.GetInt("coins"));
        Assert.Contains(_game.Lines, l => l.Level != LogLevel.Info && l.Text.Contains(told, StringComparison.Ordinal));
        Assert.Equal(cause != null, Preferences.AreStuck);
        cause?.Dispose();
        Preferences.Open(_folder); // what could not be written was not forgotten
        Assert.Equal((101, 20_000), (Preferences.GetInt("coins"), Preferences.GetText("village").Length));
    }

    [Fact]
    public void A_file_that_could_not_be_read_is_never_written_over()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Close();
        _game.Expect("Another program holds");
        var file = Path.Combine(_folder, "preferences.db");
        var newer = File.ReadAllBytes(file);
        using (new Held(file))
        {
            var (began, really) = (_game.Clock.GetTimestamp(), Stopwatch.GetTimestamp());
            Preferences.Open(_folder);
            Assert.Equal(100, Preferences.GetInt("coins"));
            Assert.Equal(3, _game.Clock.GetElapsedTime(began).TotalSeconds);
            Assert.InRange(Stopwatch.GetElapsedTime(really).TotalSeconds, 0, 20); // no look may try for long by itself
        }
        Preferences.Flush();
        Assert.Equal(newer, File.ReadAllBytes(file + ".unread-1"));
        Preferences.Open(_folder);
        Assert.Equal(100, Preferences.GetInt("coins"));
    }

    [Fact]
    public void A_folder_that_comes_late_keeps_the_save_that_lies_in_it()
    {
        _game.Allow("");
        var (folder, away) = (Path.Combine(_folder, "stick"), Path.Combine(_folder, "away"));
        Preferences.Open(folder);
        Preferences.Set("coins", 100);
        Preferences.Close();
        Directory.Move(folder, away);
        File.WriteAllText(folder, ""); // nothing can be made there
        Preferences.Open(folder);
        Preferences.Set("gems", 1);
        Preferences.Flush();
        File.Delete(folder);
        Directory.Move(away, folder);
        Preferences.Flush();
        Assert.True(Preferences.AreStuck);
        Preferences.Open(folder);
        Assert.Equal((100, false, false), (Preferences.GetInt("coins"), Preferences.Has("gems"), Preferences.AreStuck));
    }

    /// <summary>After a crash the copy knows nothing of the evening.</summary>
    [Theory]
    [InlineData(3, 0, 101)]
    [InlineData(100, 0, 101)] // as long as half a minute
    [InlineData(1000, 0, 100)] // a broken disk is not waited for
    [InlineData(8, 1.4, 101)] // one that is slow to refuse
    public void A_disk_that_refuses_the_file_is_asked_again_and_then_its_copy_serves(int looks, double secondsToRefuse, int coins)
    {
        _game.Allow("");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Open(_folder);
        Preferences.Set("coins", 101);
        Preferences.Flush();
        var killed = Kill();
        FoundPreferences.Reading = file =>
        {
            if (looks <= 0 || !file.Contains("killed") || file.Contains(".good")) return;
            _game.Clock.Advance(TimeSpan.FromSeconds(secondsToRefuse));
            throw new SqliteException("disk I/O error", 10);
        };
        BetweenLooks(() => looks--);
        Preferences.Open(killed);
        FoundPreferences.Reading = null;
        for (var start = 2; start <= 3; start++)
        {
            Assert.Equal((coins, coins < 101 && start == 2), (Preferences.GetInt("coins"), Preferences.TellLater()));
            Preferences.Open(killed);
        }
        var aside = Path.Combine(killed, "preferences.db.unread-1");
        if (coins < 101) Assert.Equal(101, FoundPreferences.In(aside).Values["coins"]);
        else Assert.False(File.Exists(aside));
    }

    [Fact]
    public void A_refused_file_that_holds_no_more_than_its_copy_is_not_awaited_for_long_and_not_spoken_of()
    {
        _game.Expect("refused by the disk");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Close();
        var began = _game.Clock.GetTimestamp();
        using (new RefusingDisk(_game.Clock, TimeSpan.FromHours(1))) Preferences.Open(_folder);
        Assert.Equal((100, false, 3), (Preferences.GetInt("coins"), Preferences.TellLater(), _game.Clock.GetElapsedTime(began).TotalSeconds));
    }

    [Fact]
    public void What_the_disk_refuses_beside_a_file_that_took_nothing_is_kept_and_spoken_of()
    {
        _game.Allow("");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Open(_folder);
        string killed;
        using (new Obstacle(Path.Combine(_folder, "preferences.db-journal")))
        {
            Preferences.Set("coins", 101);
            Preferences.Flush();
            killed = Kill();
        }
        using (new RefusingDisk(_game.Clock, TimeSpan.FromHours(1))) Preferences.Open(killed);
        Preferences.Abandon(); // before anybody could say it
        Preferences.Open(killed);
        Assert.Equal((100, true), (Preferences.GetInt("coins"), Preferences.TellLater()));
        Assert.Equal(101, FoundPreferences.In(Path.Combine(killed, "preferences.db.next.unread-1")).Values["coins"]);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)] // the game breaks off before anybody could say it
    public void What_the_disk_refused_at_the_start_is_never_written_over(int gems)
    {
        _game.Allow("");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Open(_folder);
        Preferences.Set("coins", 101);
        Preferences.Flush();
        var killed = Kill();
        using (new RefusingDisk(_game.Clock, TimeSpan.FromHours(1)))
        using (new Obstacle(Path.Combine(killed, "preferences.db.unread-1"))) // nor can it be put aside
        {
            Preferences.Open(killed);
            if (gems > 0)
            {
                Assert.True(Preferences.TellLater());
                Preferences.Set("gems", gems);
                Preferences.Flush();
            }
            Preferences.Abandon();
        }
        Preferences.Open(killed);
        Assert.Equal((100, gems, true), (Preferences.GetInt("coins"), Preferences.GetInt("gems"), Preferences.TellLater()));
        Assert.Equal(101, FoundPreferences.In(Path.Combine(killed, "preferences.db.unread-1")).Values["coins"]);
    }

    [Theory]
    [InlineData(false, 50)]
    [InlineData(true, 2)] // another program is in the midst of writing
    public void What_leads_back_from_half_a_state_is_awaited(bool isWritten, int looks)
    {
        var killed = KillWhileWriting();
        IDisposable held = isWritten ? WriteHalf(killed) : new Held(Path.Combine(killed, "preferences.db-journal"));
        BetweenLooks(() =>
        {
            if (--looks == 0) held.Dispose();
        });
        Preferences.Open(killed);
        Assert.Equal((101, false), (Preferences.GetInt("coins"), Preferences.TellLater()));
    }

    [Fact(Skip = "Whoever runs this may write everywhere.", SkipUnless = nameof(Here.HasRights), SkipType = typeof(Here))]
    [UnsupportedOSPlatform("windows")]
    public void Half_a_state_where_nobody_may_write_is_never_taken_for_a_whole_one()
    {
        _game.Allow("");
        var killed = KillWhileWriting();
        var mode = File.GetUnixFileMode(killed);
        File.SetUnixFileMode(killed, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        Preferences.Open(killed);
        File.SetUnixFileMode(killed, mode);
        Assert.Equal((100, true), (Preferences.GetInt("coins"), Preferences.TellLater()));
        Preferences.Flush();
        Assert.Equal(101, FoundPreferences.In(Path.Combine(killed, "preferences.db.unread-1")).Values["coins"]);
    }

    [Fact(Skip = "Whoever runs this may read everything.", SkipUnless = nameof(Here.HasRights), SkipType = typeof(Here))]
    [UnsupportedOSPlatform("windows")]
    public void A_file_that_the_player_may_not_read_any_more_is_kept_and_spoken_of()
    {
        _game.Expect("refused by the disk");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Open(_folder);
        Preferences.Set("coins", 101);
        Preferences.Flush();
        var killed = Kill();
        File.SetUnixFileMode(Path.Combine(killed, "preferences.db"), UnixFileMode.None);
        Preferences.Open(killed);
        Assert.Equal((100, true, false), (Preferences.GetInt("coins"), Preferences.TellLater(), Preferences.AreStuck));
        var aside = Path.Combine(killed, "preferences.db.unread-1");
        File.SetUnixFileMode(aside, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        Assert.Equal(101, FoundPreferences.In(aside).Values["coins"]);
    }

    [Fact]
    public void What_is_set_while_the_file_is_awaited_counts()
    {
        Preferences.Open(_folder);
        Preferences.Set("fills screen", 0);
        Preferences.Close();
        var held = new Held(Path.Combine(_folder, "preferences.db"));
        BetweenLooks(() =>
        {
            Preferences.Set("fills screen", 1);
            held.Dispose();
        });
        Preferences.Open(_folder);
        Assert.Equal(1, Preferences.GetInt("fills screen"));
        Preferences.Set("fills screen", 0);
        Preferences.Open(_folder);
        Assert.Equal(0, Preferences.GetInt("fills screen"));
    }

    [Theory]
    [InlineData(5)]
    [InlineData(-5)] // the clock was put back meanwhile
    public void A_start_waits_for_a_file_that_holds_more_than_its_copy(int minutesLater)
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Close();
        var file = Path.Combine(_folder, "preferences.db");
        var held = new Held(file);
        File.SetLastWriteTimeUtc(file + ".good", File.GetLastWriteTimeUtc(file).AddMinutes(-minutesLater)); // as a crash leaves it
        var (looks, isTold) = (0, false);
        BetweenLooks(() =>
        {
            if (++looks < 50) return; // four times as long as for a file whose copy serves
            isTold = PreferencesFile.Awaited != null;
            held.Dispose();
        });
        Preferences.Open(_folder);
        Assert.Equal((50, true), (looks, isTold));
        Assert.Equal((100, false, false), (Preferences.GetInt("coins"), Preferences.AreStuck, PreferencesFile.Awaited != null));
    }

    [Fact(Skip = "There a setting says how deep is too deep.", SkipWhen = nameof(Here.IsWindows), SkipType = typeof(Here))]
    public void A_save_too_many_folders_deep_blames_no_other_program()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Close();
        var top = Directory.CreateTempSubdirectory("deep").FullName;
        var deep = Path.Combine([top, .. Enumerable.Repeat(new string('d', 100), 5)]);
        Directory.CreateDirectory(deep);
        foreach (var file in Directory.GetFiles(_folder)) File.Copy(file, Path.Combine(deep, Path.GetFileName(file)));
        var (isBlamed, looks) = (false, 0);
        BetweenLooks(() =>
        {
            isBlamed |= PreferencesFile.Awaited != null;
            if (++looks == 100) Loop.RequestQuit(); // nobody waits for ever
        });
        Assert.Contains(deep, Assert.Throws<StartFailure>(() => Preferences.Open(deep)).Message);
        Assert.False(isBlamed);
        Directory.Delete(top, recursive: true);
    }

    [Fact(Skip = "Only there it is known where nobody may save.", SkipUnless = nameof(Here.IsLinux), SkipType = typeof(Here))]
    public void A_new_game_that_could_never_be_saved_says_so_before_it_begins()
    {
        var top = Directory.CreateTempSubdirectory("deep").FullName;
        var deep = Path.Combine([top, .. Enumerable.Repeat(new string('d', 100), 5)]);
        foreach (var (folder, words) in (ReadOnlySpan<(string, string)>)
            [(deep, StartWords.Current.SavesNotSoDeep), ("/sys/village", StartWords.Current.MayNotSave)]) // where nobody may save
        {
            var told = Assert.Throws<StartFailure>(() => Preferences.Open(folder)).Message;
            Assert.Equal(words.Replace("{0}", folder, StringComparison.Ordinal), told);
        }
        Directory.Delete(top, recursive: true);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(400)] // the clock was ahead when the file was written last
    [InlineData(-400)]
    public void What_the_file_never_took_lies_beside_it_for_the_next_start(int daysAhead)
    {
        _game.Expect("could not be written");
        var file = Path.Combine(_folder, "preferences.db");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Flush();
        string killed;
        using (new Obstacle(file + "-journal"))
        {
            Preferences.Set("coins", 101);
            Preferences.Flush();
            Assert.True(Preferences.AreStuck);
            File.SetLastWriteTimeUtc(file, File.GetLastWriteTimeUtc(file).AddDays(daysAhead));
            killed = Kill();
        }
        Preferences.Flush();
        Assert.Empty(Directory.GetFiles(_folder, "*.next")); // or a later start would go back to it
        Preferences.Open(killed);
        Assert.Equal((101, false), (Preferences.GetInt("coins"), Preferences.AreStuck));
    }

    /// <summary>What was done to the file since something was left beside it.</summary>
    public static TheoryData<string, Action<string>> Since => new()
    {
        { "nothing but a later evening", static _ => { } },
        { "an older version, which doesn't count, has played on", static file => Sql(file, "PRAGMA user_version = 1") },
        { "it came from another machine", static file => Sql(file, "PRAGMA application_id = 77; PRAGMA user_version = 3") },
    };

    [Theory]
    [MemberData(nameof(Since), DisableDiscoveryEnumeration = true)]
    public void What_was_left_beside_the_file_long_ago_never_takes_its_place(string what, Action<string> happen)
    {
        _game.Expect("could not be written");
        var file = Path.Combine(_folder, "preferences.db");
        Preferences.Open(_folder);
        KeepUntaken(file, 1);
        Preferences.Set("coins", 100);
        Preferences.Close();
        happen(file);
        File.Move(file + ".kept", file + ".next");
        // Without a count only the clock can tell.
        File.SetLastWriteTimeUtc(file + ".next", File.GetLastWriteTimeUtc(file).AddDays(what.Contains("older version") ? -400 : 400));
        for (var start = 1; start <= 3; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal(100, Preferences.GetInt("coins"));
            Preferences.Set("starts", start);
        }
    }

    [Fact]
    public void What_lies_beside_the_file_is_there_at_every_moment_also_beside_one_that_never_took_anything()
    {
        _game.Expect("could not be written");
        var file = Path.Combine(_folder, "preferences.db");
        Preferences.Open(_folder);
        using (new Obstacle(file + "-journal"))
        {
            Preferences.Set("coins", 101);
            Preferences.Flush();
            var killed = "";
            PreferencesFile.Writing = connection =>
            {
                if (connection.DataSource.Contains(".next")) killed = Kill();
            };
            Preferences.Flush(); // tries again
            PreferencesFile.Writing = null;
            File.SetLastWriteTimeUtc(Path.Combine(killed, "preferences.db"), File.GetLastWriteTimeUtc(file).AddDays(400));
            Preferences.Open(killed);
            Assert.Equal(101, Preferences.GetInt("coins"));
        }
    }

    [Theory]
    [InlineData(5000)] // its mark can be read
    [InlineData(0)]
    public void What_lies_beside_a_damaged_file_that_could_not_be_moved_takes_its_place(int damagedFrom)
    {
        _game.Allow("");
        var file = Path.Combine(_folder, "preferences.db");
        Preferences.Open(_folder);
        Preferences.Set("village", new string('v', 20_000));
        Preferences.Close();
        Spoil(file, bytes => [.. bytes[..damagedFrom], .. new byte[bytes.Length - damagedFrom]]);
        Preferences.Open(_folder);
        Preferences.Set("coins", 101);
        Preferences.Flush();
        var killed = Kill();
        file = Path.Combine(killed, "preferences.db");
        File.Move(file, file + ".next");
        File.Move(file + ".broken-1", file);
        File.SetLastWriteTimeUtc(file, File.GetLastWriteTimeUtc(file).AddDays(400));
        Preferences.Open(killed);
        Assert.Equal((101, 20_000), (Preferences.GetInt("coins"), Preferences.GetText("village").Length));
    }

    /// <summary>Which of the two files is held at the start, and for how many looks.</summary>
    [Theory]
    [InlineData(".next", 101, true, 3)]
    [InlineData(".next", 101, true, 50)]
    [InlineData("", 102, true, 3)] // what lay beside the file could not be deleted
    [InlineData("", 102, true, 50)]
    [InlineData("", 101, false, 50)] // and the clock is wrong
    [InlineData("", 101, true, 50)]
    public void A_start_waits_until_it_knows_which_state_is_later(string heldOne, int latest, bool hasCopy, int looks)
    {
        _game.Allow("");
        var file = Path.Combine(_folder, "preferences.db");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        if (hasCopy) Preferences.Open(_folder);
        else Preferences.Flush();
        string killed;
        using (new Obstacle(file + "-journal"))
        {
            Preferences.Set("coins", 101);
            Preferences.Flush();
            killed = Kill();
        }
        var there = Path.Combine(killed, "preferences.db");
        if (latest > 101)
        {
            Preferences.Set("coins", latest);
            Preferences.Flush();
            File.Copy(file, there, overwrite: true);
        }
        File.SetLastWriteTimeUtc(there, File.GetLastWriteTimeUtc(file).AddDays(400));
        var held = new Held(there + heldOne);
        BetweenLooks(() =>
        {
            if (--looks == 0) held.Dispose();
        });
        Preferences.Open(killed);
        Assert.Equal((latest, false), (Preferences.GetInt("coins"), Preferences.AreStuck));
    }

    [Fact]
    public void What_lay_beside_a_file_that_the_disk_refuses_never_opens_in_silence_where_it_may_be_older()
    {
        _game.Allow("");
        var file = Path.Combine(_folder, "preferences.db");
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Open(_folder);
        KeepUntaken(file, 101);
        Preferences.Set("coins", 102);
        Preferences.Flush();
        File.Move(file + ".kept", file + ".next"); // it could not be deleted
        var killed = Kill();
        using (new RefusingDisk(_game.Clock, TimeSpan.Zero))
        {
            FoundPreferences.Reading = static read =>
            {
                if (read.EndsWith(".db", StringComparison.Ordinal)) throw new SqliteException("disk I/O error", 10);
            };
            Preferences.Open(killed);
        }
        Assert.Equal((101, true), (Preferences.GetInt("coins"), Preferences.TellLater()));
        Assert.Equal(102, FoundPreferences.In(Path.Combine(killed, "preferences.db.unread-1")).Values["coins"]);
    }

    [Fact]
    public void Others_put_in_what_they_keep_back_before_anything_is_written()
    {
        Preferences.Open(_folder);
        Preferences.Set("paid", 0);
        Preferences.Flush();
        Loop.SaveNow += Pay;
        Preferences.Set("word used", 1);
        _game.Run(1.1f);
        Loop.SaveNow -= Pay;
        Assert.Equal(["paid", "word used"], Written("word used").Where(static v => v.Value is 1).Select(static v => v.Key));

        static void Pay() => Preferences.Set("paid", 1);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 100)]
    public void What_found_no_room_at_first_is_written_later(bool isDamaged, int coins)
    {
        var file = Path.Combine(_folder, "preferences.db");
        if (isDamaged)
        {
            Preferences.Open(_folder);
            Preferences.Set("coins", coins);
            Preferences.Close();
            File.WriteAllText(file, "This was a save once.");
        }
        var obstacle = Directory.CreateDirectory(file + "-journal");
        _game.Allow("");
        Preferences.Open(_folder);
        obstacle.Delete();
        Preferences.Set("gems", 5);
        Preferences.Open(_folder);
        Assert.Equal((coins, 5), (Preferences.GetInt("coins"), Preferences.GetInt("gems")));
    }

    /// <summary>What happens while a start waits for a file.</summary>
    private void BetweenLooks(Action happens) => PreferencesFile.Pause = () =>
    {
        _game.Clock.Advance(TimeSpan.FromSeconds(0.25));
        happens();
    };

    /// <summary>Keeps a copy of what lies beside the file while that takes nothing.</summary>
    private static void KeepUntaken(string file, int coins)
    {
        using var obstacle = new Obstacle(file + "-journal");
        Preferences.Set("coins", coins);
        Preferences.Flush();
        File.Copy(file + ".next", file + ".kept");
    }

    /// <summary>What a kill at this moment would leave.</summary>
    private string Kill()
    {
        var killed = Directory.CreateDirectory(Path.Combine(_folder, "killed")).FullName;
        foreach (var file in Directory.GetFiles(_folder))
        {
            var copy = Path.Combine(killed, Path.GetFileName(file));
            File.Copy(file, copy);
            File.SetLastWriteTimeUtc(copy, File.GetLastWriteTimeUtc(file));
        }
        return killed;
    }

    /// <summary>What a kill in the midst of writing leaves. There were 101 coins, and the copy knows of 100.</summary>
    private string KillWhileWriting()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Open(_folder);
        Preferences.Set("coins", 101);
        Preferences.Flush();
        using var writer = WriteHalf(_folder);
        return Kill();
    }

    private static SqliteConnection WriteHalf(string folder) => Sql(Path.Combine(folder, "preferences.db"),
        "PRAGMA cache_size = 1; BEGIN; UPDATE preferences SET value = 102; INSERT INTO preferences VALUES ('new', 2, hex(zeroblob(99999)))",
        keepsOpen: true)!;

    private static IDisposable? Spoil(string file, Func<byte[], byte[]> change)
    {
        File.WriteAllBytes(file, change(File.ReadAllBytes(file)));
        return null;
    }

    private static SqliteConnection? Sql(string file, string command, bool keepsOpen = false)
    {
        var connection = new SqliteConnection($"Data Source={file};Pooling=False");
        connection.Open();
        using var run = connection.CreateCommand();
        run.CommandText = command;
        run.ExecuteNonQuery();
        if (keepsOpen) return connection;
        connection.Dispose();
        return null;
    }

    [Fact]
    public void An_empty_file_without_a_copy_is_no_new_game_without_a_word()
    {
        Directory.CreateDirectory(_folder);
        File.WriteAllBytes(Path.Combine(_folder, "preferences.db"), []);
        _game.Expect("0 values of it could be read, 0 come from the last good copy");
        Preferences.Open(_folder);
        Preferences.Set("coins", 1);
        Preferences.Open(_folder);
        Assert.Equal(1, Preferences.GetInt("coins"));
        Assert.Single(_game.Lines, static l => l.Level == LogLevel.Error);
    }

    [Fact]
    public void Who_was_sent_away_before_anything_was_written_has_lost_nothing()
    {
        Preferences.Open(_folder);
        Preferences.Open(_folder); // closes it first
        Assert.False(Preferences.TellLoss());
    }

    [Fact]
    public void A_copy_is_never_replaced_by_a_poorer_one()
    {
        Preferences.Open(_folder);
        Preferences.Set("village", new string('v', 20_000));
        Preferences.Close();
        Preferences.Open(_folder);
        Preferences.Set("village", "");
        Preferences.Close();
        Preferences.Open(_folder);
        Assert.Equal("", Preferences.GetText("village", "?"));
        Assert.Contains(Directory.GetFiles(_folder), static f => f.Contains(".good.old-", StringComparison.Ordinal)
            && new FileInfo(f).Length > 20_000);
    }

    [Fact]
    public void Who_begins_anew_again_and_again_leaves_no_heap_and_loses_no_village()
    {
        Preferences.Open(_folder);
        for (var game = 0; game < 15; game++)
        {
            Preferences.Set("village", new string('v', game == 0 ? 20_000 : 9));
            Preferences.Flush();
            Preferences.KeepCopy();
            Preferences.DeleteAll();
        }
        var kept = new DirectoryInfo(_folder).GetFiles("*.old-*");
        Assert.Equal((10, true), (kept.Length, kept.Max(static f => f.Length) > 20_000));
    }

    [Fact]
    public void Of_many_files_the_latest_stays_with_its_journal_however_small_it_is()
    {
        for (var evening = 1; evening <= 12; evening++)
        {
            var file = Path.Combine(_folder, $"unread-{evening}");
            File.WriteAllText(file + "-journal", "");
            File.WriteAllText(file, new string('v', 100 - evening));
            File.SetLastWriteTimeUtc(file, new DateTime(2026, 1, evening, 0, 0, 0, DateTimeKind.Utc));
        }
        KeptFiles.Tidy(_folder, "unread-*");
        var kept = Enumerable.Range(1, 12).Except([10, 11]).SelectMany(static i => (string[])[$"unread-{i}", $"unread-{i}-journal"]);
        Assert.Equal(kept.Order(), Directory.GetFiles(_folder).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void While_locked_nothing_is_written()
    {
        Preferences.Set("save", "restored");
        Preferences.Locked = true;
        Preferences.Set("save", "old");
        Preferences.DeleteAll();
        Preferences.Locked = false;
        Assert.Equal("restored", Preferences.GetText("save"));
    }

    [Fact]
    public async Task Closing_waits_for_a_write_on_another_thread()
    {
        Preferences.Open(_folder);
        var ended = false;
        var writers = Enumerable.Range(0, 2).Select(i => Task.Factory.StartNew(() =>
        {
            for (var count = 0; !Volatile.Read(ref ended); count++)
            {
                Preferences.Set($"count {i}", count);
                Preferences.Flush();
            }
        }, TaskCreationOptions.LongRunning)).ToArray();
        for (var i = 0; i < 12; i++) Preferences.Open(_folder);
        Volatile.Write(ref ended, true);
        await Task.WhenAll(writers); // throws what a writer threw
    }

    [Fact]
    public void Steady_changes_do_not_put_the_writing_off()
    {
        Preferences.Open(_folder);
        for (var i = 0; i < 66; i++)
        {
            Preferences.Set("steps", i);
            _game.Step();
        }
        Assert.Contains("steps", Written("steps").Keys);
    }

    /// <summary>What the file holds as soon as it holds this key: the disk has a time of its own.</summary>
    private Dictionary<string, object> Written(string key)
    {
        var file = Path.Combine(_folder, "preferences.db");
        var values = FoundPreferences.In(file).Values;
#pragma warning disable RS0030
        for (var wait = 0; wait < 3000 && !values.ContainsKey(key); wait++, values = FoundPreferences.In(file).Values) Thread.Sleep(10);
#pragma warning restore RS0030
        return values;
    }
}
