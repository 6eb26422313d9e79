/*
 * Checks how Preferences stores values as state files in a folder, which state it opens, and which
 * warnings it then gives. A typical test writes states through Play or Save, changes the folder or
 * the simulated clock, opens the folder again and compares the loaded coins with the results of
 * the Take methods. Preferences, SavedStates and Loop are static, so a test acts on the same store
 * even when it changes folders, and Dispose has to end that use. Disk errors, locks and concurrent
 * writes are injected through the Reading, Writing and WaitBeforeRetry hooks of SavedStates. File
 * contents are checked through SavedFiles, past the values that Preferences holds in memory.
 */
using System.Runtime.Versioning;

namespace Fernhallow.Engine.Tests;

/// <summary>
/// In most scenarios the number of coins is a label that shows which state was loaded, and the
/// length of the village text stands for the size of a save. The size matters because a much larger
/// save can open in place of a later small one. The Take methods hand out a warning once per start,
/// so the order of calls in an assertion counts.
/// </summary>
public sealed class PreferencesTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("preferences").FullName;

    /// <summary>
    /// The hook is cleared first, because it is static and its closure belongs to the test that
    /// just ended. Preferences.Close() still writes unsaved values, so it has to come before the
    /// game is disposed and before the folder is deleted.
    /// </summary>
    public void Dispose()
    {
        SavedStates.Reading = null;
        Preferences.Close();
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The second Open() writes the pending values and reads them back from the disk, so the
    /// assertions compare loaded values and not the ones that were set. A whole float such as 5f
    /// must come back as a float, and GetInt() of a text returns the given default, here 7.
    /// </summary>
    [Fact]
    public void Values_keep_their_types_when_they_are_loaded()
    {
        Preferences.Open(_folder);
        Preferences.Set("int", 5);
        Preferences.Set("whole float", 5f);
        Preferences.Set("no number", float.NaN);
        Preferences.Set("text", "ä\n\"\\\U0001F600\0");
        Preferences.Set("half a letter", "a\uD83D!");
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        Preferences.Open(_folder);
        Assert.Equal((5, 5f, float.NaN),
            (Preferences.GetInt("int"), Preferences.GetFloat("whole float"), Preferences.GetFloat("no number")));
        Assert.Equal("ä\n\"\\\U0001F600\0", Preferences.GetText("text"));
        Assert.Equal("a\uFFFD!", Preferences.GetText("half a letter"));
        Assert.Equal(7, Preferences.GetInt("text", 7));
        Assert.False(Preferences.Has("gone"));
        var states = States();
        Preferences.Set("int", 5);
        Preferences.Flush();
        Assert.Equal(states, States()); // nothing is written without a change
        // Removing a key is a change like any other: it has to reach the disk at the next Open(),
        // or the old state would bring the value back.
        Preferences.Delete("int");
        Preferences.Open(_folder);
        Assert.False(Preferences.Has("int"));
    }

    /// <summary>
    /// A damaged file has two permitted outcomes: Read() throws InvalidDataException, or it returns
    /// exactly the original values. The second one is needed because a flipped bit can lie where it
    /// doesn't affect the content. Any other exception fails the test, so Read() must turn every
    /// kind of damage into this one type.
    /// </summary>
    [Fact]
    public void A_truncated_or_changed_state_is_never_mistaken_for_a_valid_one()
    {
        var state = new SavedState(["start 1"], ["start 2"], [], new Dictionary<string,
            object>
        { ["village"] = string.Join(' ', Enumerable.Range(0, 300)) });
        var file = state.Write();
        const int trailer = 8; // these bytes at the end are not part of the content
        // The lengths run from 0 to file.Length - 9, so each shortened file lacks at least one
        // byte of the content. The second part adds one file for each single bit, eight per byte,
        // including the bits of the trailer.
        var damagedFiles = Enumerable.Range(0, file.Length - trailer).Select(length => file[..length])
            .Concat(Enumerable.Range(0, file.Length * 8).Select(WithFlippedBit));
        foreach (var damagedFile in damagedFiles)
        {
            try
            {
                Assert.Equal(state.Values, SavedState.Read(damagedFile).Values);
            }
            catch (InvalidDataException) { }
        }

        // Works on a copy, so that each damaged file differs from the valid one by a single bit.
        // Bit 13, for example, is in byte 1 and is flipped with the mask 1 << 5.
        byte[] WithFlippedBit(int bit)
        {
            var copyOfFile = (byte[])file.Clone();
            copyOfFile[bit / 8] ^= (byte)(1 << (bit % 8));
            return copyOfFile;
        }
    }

    [Fact]
    public void A_damaged_state_is_kept_and_the_previous_one_opens_with_a_warning()
    {
        Play(100);
        Play(101);
        // The path is stored now, because Latest() returns another file as soon as the next state
        // is written.
        var latest = Latest();
        File.WriteAllBytes(latest, File.ReadAllBytes(latest)[..^50]);
        _game.Expect("opens instead");
        Preferences.Open(_folder);
        // If this 0 were loaded below instead of 100, DiscardWrites() would have written it after
        // all. No state is written here, so the warning is still due at the next start.
        Preferences.Set("coins", 0);
        Preferences.DiscardWrites(); // ends the game as a kill does, before the game has shown the warning
        Preferences.Open(_folder);
        // The tuple is evaluated from left to right: the first call takes the warning, and the
        // second one shows that it is gone.
        Assert.Equal((100, latest, null),
            (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning(), Preferences.TakeDamagedWarning()));
        Play(102);
        Preferences.Open(_folder);
        Assert.Equal((102, null, true), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning(), File.Exists(latest)));
        File.Move(latest, latest + ".away");
        // This state is written while the damaged file is absent. When the file returns, it is
        // therefore reported again, although the player was already told about it once.
        Play(103);
        Preferences.Close();
        File.Move(latest + ".away", latest); // the player puts the file back and hopes that it is valid now
        Preferences.Open(_folder);
        Assert.Equal((103, latest), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning()));
    }

    /// <summary>
    /// Each wait lasts 0.25 simulated seconds. 3 failures take 0.75 seconds and 100 take 25, both
    /// less than half a minute, but 1000 would take 250. In the last case, 8 failures take 8 * (1.4
    /// + 0.25) = 13.2 seconds, so the time spent in slow reads counts as well.
    /// </summary>
    [Theory]
    [InlineData(3, 0, 101)]
    [InlineData(100, 0, 101)] // the retries continue for half a minute
    [InlineData(1000, 0, 100)] // after a longer error, the game opens an earlier state
    [InlineData(8, 1.4, 101)] // each failed attempt takes 1.4 seconds
    public void The_game_tries_several_times_to_read_the_latest_state_before_it_opens_an_earlier_one(int attempts, double secondsPerFailure,
        int coins)
    {
        Play(100);
        Play(101);
        var latest = Latest();
        if (coins < 101) _game.Expect("opens instead");
        // Only the latest state fails, and only until the waits have counted attempts down to 0.
        // The clock moves before the exception, as if the disk had needed that time to answer.
        SavedStates.Reading = file =>
        {
            if (attempts <= 0 || file != latest) return;
            _game.Clock.Advance(TimeSpan.FromSeconds(secondsPerFailure));
            throw new IOException("Input/output error", 5);
        };
        WhileWaiting(() => attempts--);
        Preferences.Open(_folder);
        SavedStates.Reading = null;
        Assert.Equal((coins, coins < 101 ? latest : null), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
        if (coins == 101) return;

        // The message tells the player to delete the newer states.
        Play(50);
        Preferences.Close();
        // File names sort by age, so an ordinal comparison finds the states that were written
        // after the unread one. Without them the unread state is the latest again, and its 101
        // coins open now that reading works.
        foreach (var file in States().Where(f => string.CompareOrdinal(f, latest) > 0)) File.Delete(file);
        Preferences.Open(_folder);
        Assert.Equal(101, Preferences.GetInt("coins"));
    }

    /// <summary>
    /// The two unreadable states belong to a newer save than the readable one, so the game falls
    /// back across the border between two saves. It then has to continue the old save without
    /// reporting the newer files again at the next start.
    /// </summary>
    [Fact]
    public void If_the_latest_states_cannot_be_read_the_game_opens_an_earlier_state_and_continues_it()
    {
        Play(1);
        Preferences.StartNewSave();
        Save(2, Text(20_000));
        Play(3, Text(20_000));
        Preferences.Close();
        _game.Expect("opens instead");
        var unreadable = States()[^2..];
        // Assigning to a discard makes the conditional expression a statement, which a lambda
        // without a result needs. The 0 only gives the expression a type.
        SavedStates.Reading = file => _ = unreadable.Contains(file) ? throw new IOException("Input/output error", 5) : 0;
        Preferences.Open(_folder);
        SavedStates.Reading = null;
        // The warning names both files in one text, the newest first, separated by a line break.
        Assert.Equal((1, $"{unreadable[1]}\n{unreadable[0]}"), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
        Play(4);
        Preferences.Open(_folder);
        Assert.Equal((4, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Assert.All(unreadable, static f => Assert.True(File.Exists(f)));
    }

    /// <summary>
    /// Opening an empty save here would hide the existing village, so Open() has to throw. The
    /// message depends on the kind of error: an input error blames the disk, and a refused access
    /// blames the permissions.
    /// </summary>
    [Fact]
    public void No_new_game_starts_while_the_saved_states_cannot_be_read()
    {
        for (var coins = 98; coins <= 100; coins++) Play(coins);
        Preferences.Close();
        foreach (var (error, texts) in (ReadOnlySpan<(Exception, string)>)
            [(new IOException("Input/output error", 5), StartupMessages.Current.DiskNotResponding),
             (new UnauthorizedAccessException(), StartupMessages.Current.SaveAccessDenied)])
        {
            // The counters are declared inside the loop, so each kind of error starts at 0. A wait
            // counts as an attempt here, which leaves out the last attempt because no wait follows
            // it.
            var (calls, attempts) = (0, 0);
            SavedStates.Reading = _ =>
            {
                calls++;
                throw error;
            };
            WhileWaiting(() => attempts++);
            var message = Assert.Throws<StartupException>(() => Preferences.Open(_folder)).Message;
            Assert.Equal(texts.Replace("{0}", _folder, StringComparison.Ordinal), message);
            // A failing disk is slow, so each attempt reads only one file. Only the last attempt reads all files.
            Assert.Equal(attempts + States().Length, calls);
        }
        SavedStates.Reading = null;
        Preferences.Open(_folder);
        Assert.Equal(100, Preferences.GetInt("coins"));
    }

    /// <summary>
    /// A lock is treated differently from a read error. 500 waits are 125 simulated seconds, much
    /// longer than the half minute after which an unreadable state is given up, and the game still
    /// waits instead of opening the state with 100 coins.
    /// </summary>
    [Fact]
    public void The_game_does_not_start_while_another_program_has_locked_the_latest_state()
    {
        Play(100);
        Preferences.Set("fills screen", 0);
        Play(101);
        var (lockedFile, texts) = (new LockedFile(Latest()), new List<string?>());
        WhileWaiting(() =>
        {
            texts.Add(SavedStates.WaitReason);
            if (texts.Count < 500) return;
            // The stored state has 0 for this key. The value that is set during the wait has to
            // win over the loaded one, and the last Open() of this test shows that it also reaches
            // the disk.
            Preferences.Set("fills screen", 1); // a window that is already open saves a value while the game still waits for the file
            lockedFile.Dispose();
        });
        Preferences.Open(_folder);
        Assert.Equal((101, 1), (Preferences.GetInt("coins"), Preferences.GetInt("fills screen")));
        // there is no message at first, because most programs unlock the file soon
        Assert.Equal([null, StartupMessages.Current.SaveLocked], texts.Distinct());
        Assert.Single(_game.Lines, static l => l.Text.StartsWith("The game waits for", StringComparison.Ordinal));
        Assert.Null(SavedStates.WaitReason);
        Preferences.Open(_folder);
        Assert.Equal(1, Preferences.GetInt("fills screen"));
    }

    /// <summary>
    /// The lock lasts until the end of the test, so only the request to quit can end the wait.
    /// Open() then throws instead of returning with an empty or an earlier save.
    /// </summary>
    [Fact]
    public void Closing_the_window_cancels_the_wait_for_a_locked_save_file()
    {
        Play(100);
        Preferences.Close();
        using var lockedFile = new LockedFile(Latest());
        WhileWaiting(Loop.RequestQuit);
        Assert.Throws<OperationCanceledException>(() => Preferences.Open(_folder));
    }

    [Fact(Skip = "Whoever runs this may read everything.", SkipUnless = nameof(TestPlatform.EnforcesPermissions),
    SkipType = typeof(TestPlatform))]
    [UnsupportedOSPlatform("windows")]
    public void A_state_without_read_permission_is_reported_and_never_replaced_by_a_new_game()
    {
        _game.Allow("can't be read");
        Play(100);
        Preferences.Close();
        // First no state is readable, which must stop the start. Then the only state becomes
        // readable again and a second one is added, so that there is something to fall back to
        // when the latest one is closed off.
        foreach (var file in States()) File.SetUnixFileMode(file, UnixFileMode.None);
        Assert.Contains(_folder, Assert.Throws<StartupException>(() => Preferences.Open(_folder)).Message);
        File.SetUnixFileMode(States()[0], UnixFileMode.UserRead);
        Play(101);
        var (latest, began) = (Latest(), Time.Device.GetTimestamp());
        File.SetUnixFileMode(latest, UnixFileMode.None);
        Preferences.Open(_folder);
        Assert.Equal((100, latest), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
        // the game doesn't retry, because permissions don't change by themselves
        Assert.InRange(Time.Device.GetElapsedTime(began).TotalSeconds, 0, 5);
    }

    /// <summary>
    /// The loss warning returns at the second start because nothing was written in between. The
    /// first saved state of the new game ends it, and that state must not replace the damaged
    /// files, which the player may still want to repair or restore.
    /// </summary>
    [Fact]
    public void The_loss_of_all_states_is_reported_until_a_new_game_was_saved()
    {
        Play(100, Text(20_000));
        Preferences.Close();
        var (lost, whole) = (States(), File.ReadAllBytes(Latest()));
        foreach (var file in lost) File.WriteAllText(file, "This was a save once.");
        _game.Expect("so is every other state");
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((false, true, false), (Preferences.Has("coins"), Preferences.TakeLossWarning(), Preferences.TakeLossWarning()));
        }
        Play(1);
        Preferences.Open(_folder);
        Assert.Equal((1, false, null), (Preferences.GetInt("coins"), Preferences.TakeLossWarning(), Preferences.TakeDamagedWarning()));
        Assert.Empty(lost.Except(States()));
        Preferences.Close();
        File.WriteAllBytes(lost[0], whole); // the player restores a copy of the file
        Preferences.Open(_folder);
        // The restored village has 20,000 letters and the new one has a single letter, so the
        // older but much larger save opens and the state of the new game is reported instead.
        Assert.Equal((100, States()[^1]), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    /// <summary>
    /// The order of the files can't come from the clock alone. The 11th session begins about 400
    /// days before the 10th one, and others begin 0.05 seconds apart, but the names must still sort
    /// in the order in which the states were written.
    /// </summary>
    [Fact]
    public void States_stay_in_the_right_order_when_the_clock_is_set_back()
    {
        for (var coins = 1; coins <= 12; coins++)
        {
            Play(coins);
            // The clock is set back once. The other sessions follow each other so quickly that some begin in the same second.
            _game.Clock.Advance(coins == 10 ? TimeSpan.FromDays(-400) : TimeSpan.FromSeconds(0.05));
            Preferences.Open(_folder);
            Assert.Equal(coins, Preferences.GetInt("coins"));
            Assert.Equal(Enumerable.Range(1, coins), Coins()); // the latest state is always the last file in the folder
        }
    }

    /// <summary>
    /// Each run is one session with three saves. Run 2 writes 21, 22 and 23 coins, and run 3 then
    /// has to load 3 * 10 - 7 = 23. In the first run there is no save, so the default of 3 fits the
    /// same formula.
    /// </summary>
    [Fact]
    public void The_last_state_of_each_session_is_kept_forever()
    {
        for (var run = 1; run <= 30; run++)
        {
            var read = 0;
            // The hook is set in each run because it has to count in the new variable. It counts
            // the files that opening the folder and collecting the earlier texts read together,
            // and the limit of 7 stays the same however many states there are.
            SavedStates.Reading = _ => read++;
            Preferences.Open(_folder);
            Assert.Equal((run * 10 - 7, null), (Preferences.GetInt("coins", 3), Preferences.TakeOtherSavesWarning()));
            _ = Preferences.GetEarlierTexts("village");
            Assert.InRange(read, 0, 7); // reading the states of a whole year would take seconds
            var before = States();
            Preferences.MarkVerified();
            // nothing is deleted before the next write: if the save is damaged, the game never writes, and so the earlier states stay
            Assert.Equal(before, States());
            for (var save = 1; save <= 3; save++) Save(run * 10 + save, "v");
            // After run 3 this gives 13, 23, 32 and 33: the last state of each earlier session and
            // the last two of the current one. The state with 31 is deleted as soon as 33 is
            // written.
            Assert.Equal([.. Enumerable.Range(1, run).Select(static e => e * 10 + 3).SkipLast(1), run * 10 + 2, run * 10 + 3],
                Coins());
        }
    }

    /// <summary>The clock is set back after the fourth day, and a restart inside the process changes nothing.</summary>
    [Fact]
    public void A_game_that_runs_for_days_keeps_the_last_state_of_each_day()
    {
        Scenes.Register("Empty");
        Preferences.Open(_folder);
        var expected = new List<int>();
        // Each pair holds a day and the number of days until the next one. Day 5 therefore has an
        // earlier date than day 4, but its states must still follow those of day 4.
        foreach (var (day, daysToNext) in (ReadOnlySpan<(int, int)>)[(1, 1), (2, 1), (3, 3), (4, -400), (5, 1), (6, 0)])
        {
            for (var save = 1; save <= 4; save++)
            {
                Save(day * 10 + save, "v");
                if (day == 2 && save == 2) Loop.Restart();
                _game.Step();
            }
            expected.Add(day * 10 + 4);
            // The fourth save of a day has coins that end in 4. After day 2, for example, 14 and
            // 24 must exist, although both days belong to a single run of the game.
            Assert.Equal(expected, Coins().Where(coins => coins % 10 == 4));
            // the game may also keep the state before the last one, in case the last one is damaged
            Assert.InRange(States().Length - expected.Count, 0, 1);
            _game.Clock.Advance(TimeSpan.FromDays(daysToNext));
        }
        // There is one text for each of the six days, the current one included.
        Assert.Equal(6, Preferences.GetEarlierTexts("village").Count);
        Preferences.Open(_folder);
        Assert.Equal((64, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the player begins a new village, but the game writes it only days later
    public void The_save_that_was_written_last_opens_even_if_its_game_was_started_earlier(bool beginsAnew)
    {
        Play(1); // the game stays open for four days
        var laptop = SavedFiles.Copy(_folder);
        _game.Clock.Advance(TimeSpan.FromDays(1));
        // A second SavedStates object plays the other computer: it writes to the copied folder
        // without touching the static Preferences. Its state is from the second day, between the
        // start of the open game and its next save.
        new SavedStates(laptop).Write(new Dictionary<string, object> { ["coins"] = 2 });
        if (beginsAnew) Preferences.StartNewSave();
        _game.Clock.Advance(TimeSpan.FromDays(3));
        Save(5, "v");
        // After StartNewSave() the text of the first day belongs to the replaced save, so only the
        // new one remains.
        Assert.Equal(beginsAnew ? ["v"] : ["v", "v"], Preferences.GetEarlierTexts("village"));
        Preferences.Close();
        CopySave(States(laptop)[^1], _folder);
        Preferences.Open(_folder);
        Assert.Equal(5, Preferences.GetInt("coins"));
        // The simulated clock starts on 2026-05-01. The copied state was written one day later and
        // the own one after three more days. The own file name shows the day of writing, even
        // where its session began on the first day.
        Assert.StartsWith("2026-05-02", Path.GetFileName(Preferences.TakeOtherSavesWarning()));
        Assert.StartsWith("2026-05-05", Path.GetFileName(Latest()));
        Directory.Delete(laptop, recursive: true);
    }

    [Fact]
    public void Old_states_are_only_deleted_after_MarkVerified_and_copied_files_are_never_deleted()
    {
        Play(1);
        // The changed name marks the file as a copy made by the player. It has the same content as
        // the first state, so the 1 in both lists below is this copy.
        var copy = Latest().Replace(StateFile.Extension, " before the great sale" + StateFile.Extension, StringComparison.Ordinal);
        File.Copy(Latest(), copy);
        for (var coins = 2; coins <= 4; coins++) Save(coins, "v");
        Play(5); // MarkVerified() isn't called after this start, so the older states stay
        // The first session has removed its own states 1 and 2, because it keeps only its last
        // two. State 3 could go as well now that 4 is the last one of its session, but no state of
        // an earlier start is deleted before MarkVerified().
        Assert.Equal([1, 3, 4, 5], Coins());
        Preferences.MarkVerified();
        File.WriteAllText(Latest() + AtomicFile.TemporaryExtension, "what a kill has left");
        Save(6, "v");
        Assert.Equal([1, 4, 5, 6], Coins());
        // Four states and no fifth file: the write has also removed the temporary file, whose name
        // a kill in the midst of writing could leave.
        Assert.Equal(4, Directory.GetFiles(SavedStates.FolderIn(_folder)).Length);
        Preferences.Open(_folder);
        Assert.Equal((6, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    /// <summary>
    /// The states with 2, 4, 6 and 8 coins are deleted. The third one remains and is much larger
    /// than the last one, so the game must still recognise it as an earlier state of the same save.
    /// Otherwise it would open in place of the ninth or cause a warning.
    /// </summary>
    [Fact]
    public void After_some_old_states_were_deleted_the_other_states_still_belong_to_the_same_save()
    {
        for (var run = 1; run <= 9; run++) Play(run, Text(run == 3 ? 20_000 : 9));
        Preferences.Close();
        foreach (var file in States().Where(static (_, number) => number % 2 == 1)) File.Delete(file);
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((9, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.Set("starts", start);
        }
    }

    /// <summary>
    /// A state lists only a limited number of earlier starts, 101 names in the next test, so the
    /// last of 110 starts can't name them all. The first four states are much larger and the fifth
    /// is missing, but they still must not be taken for another save that is worth opening.
    /// </summary>
    [Fact]
    public void A_village_with_many_starts_opens_although_a_file_is_missing_and_an_older_one_is_larger()
    {
        for (var run = 1; run <= 110; run++) Play(run, Text(run <= 4 ? 20_000 : 9));
        Preferences.Close();
        File.Delete(States()[4]);
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal(110, Preferences.GetInt("coins"));
            Preferences.Set("starts", start);
        }
    }

    [Fact]
    public void A_state_lists_only_the_latest_of_many_earlier_starts()
    {
        const string first = "preferences.db a1b2c3";
        Play(1);
        Preferences.Close();
        // Older versions listed every start.
        string[] years = [first, .. Enumerable.Range(0, 3000)
            .Select(static n => $"{new DateTime(2024, 1, 1).AddHours(n):yyyy-MM-dd HH.mm.ss} a3f9c2 000001")];
        // Replaces the state with one that has the same values and 3001 known names: the old
        // database and 3000 hourly starts. The first save below has to shorten this list, and 119
        // starts must then keep it at the same length.
        File.WriteAllBytes(Latest(), new SavedState(years, [], [], SavedFiles.ReadLatest(_folder)).Write());
        for (var start = 2; start <= 120; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((start - 1, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Save(start, "v");
            _game.Clock.Advance(TimeSpan.FromHours(5));
            var known = SavedState.Read(File.ReadAllBytes(Latest())).Known;
            Assert.Equal(101, known.Count); // the database of the first versions is always listed
            Assert.Contains(first, known);
        }
        Assert.InRange(new FileInfo(Latest()).Length, 0, 2000); // bytes
    }

    [Fact]
    public void A_save_that_was_deleted_does_not_return_after_a_kill()
    {
        Play(1);
        Preferences.DeleteAll();
        _game.Run(2);
        // The write happens on another thread, so the test waits in real time for the second file.
        // Deleting a save writes a state of its own. Without it, the next start would open the
        // first state again and the village would be back.
        Assert.True(SpinWait.SpinUntil(() => States().Length == 2, TimeSpan.FromSeconds(30)));
        Preferences.DiscardWrites();
        Preferences.Open(_folder);
        Assert.False(Preferences.Has("coins"));
    }

    /// <summary>
    /// DeleteAll() begins a new save each time, and the limit of two states applies to each save
    /// separately. Five games with five saves therefore leave ten files, and no game pushes out the
    /// last states of another one.
    /// </summary>
    [Fact]
    public void The_last_states_of_each_save_are_kept_when_new_games_are_started()
    {
        Preferences.Open(_folder);
        for (var game = 1; game <= 5; game++)
        {
            Preferences.DeleteAll();
            for (var save = 1; save <= 5; save++) Save(game * 10 + save, "v");
        }
        Assert.Equal([14, 15, 24, 25, 34, 35, 44, 45, 54, 55], Coins());
        Preferences.Open(_folder);
        Assert.Equal((55, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        // Nothing is saved between these two calls, so Open() itself has to write the deletion
        // before it reads the folder.
        Preferences.DeleteAll();
        Preferences.Open(_folder);
        Assert.False(Preferences.Has("coins"));
    }

    [Fact]
    public void States_that_are_deleted_while_the_game_starts_cause_no_warning()
    {
        for (var coins = 1; coins <= 4; coins++) Play(coins);
        Preferences.Close();
        var gone = States()[^2..];
        // The hook runs before the file is read, so the game has already listed a file that then
        // no longer exists. This is neither damage nor a read error, and the state with 2 coins
        // opens without a message.
        SavedStates.Reading = file => // another program deletes these files
        {
            if (gone.Contains(file)) File.Delete(file);
        };
        Preferences.Open(_folder);
        Assert.Equal((2, null, null), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning(), Preferences.TakeDamagedWarning()));
    }

    /// <summary>
    /// Earlier texts serve to restore parts of a village, so they must come from the same save. The
    /// files of the replaced save stay on the disk, as the last assertion shows, but their texts
    /// are no longer returned.
    /// </summary>
    [Fact]
    public void GetEarlierTexts_returns_nothing_of_a_save_that_was_replaced()
    {
        Play(100);
        Play(101);
        Preferences.Open(_folder);
        Assert.Equal(["v", "v"], Preferences.GetEarlierTexts("village"));
        Preferences.StartNewSave();
        Assert.Empty(Preferences.GetEarlierTexts("village"));
        Save(1, "v");
        Preferences.Open(_folder);
        Assert.Single(Preferences.GetEarlierTexts("village"));
        Assert.Equal(101, SavedFiles.Read(States()[^2])["coins"]);
    }

    /// <summary>Players copy a save folder into another one, or synchronise it with another computer.</summary>
    [Theory]
    [InlineData(30_000, 20_000, true)] // the latest save opens
    [InlineData(20_000, 9, false)] // the much larger save opens, because the small one only comes from a short try of the game
    public void A_save_that_was_copied_into_the_folder_is_kept_and_reported_once(int copiedLength, int ownLength, bool opensLatest)
    {
        Play(1, Text(copiedLength));
        Preferences.Close();
        var copied = States()[0];
        // The own save is a day younger than the copied one. 20,000 letters against 30,000 are
        // close enough for the later save to open, but 9 against 20,000 are not.
        _game.Clock.Advance(TimeSpan.FromDays(1));
        var elsewhere = Directory.CreateDirectory(Path.Combine(_folder, "elsewhere")).FullName;
        Preferences.Open(elsewhere);
        Save(2, Text(ownLength));
        CopySave(copied, elsewhere); // the save is copied while the game is running
        Save(3, Text(ownLength));
        Preferences.Open(elsewhere);
        Assert.Equal(opensLatest ? 3 : 1, Preferences.GetInt("coins"));
        var other = Preferences.TakeOtherSavesWarning();
        Assert.Equal(Path.GetFileName(opensLatest ? copied : States(elsewhere)[^1]), Path.GetFileName(other));
        for (var run = 10; run < 30; run++)
        {
            Save(run, Text(30_000));
            if (run == 20) // the player moves the other save out of the folder and back again
            {
                // While the file is away, a state is saved that no longer finds it in the folder.
                // When it returns, it counts as newly copied and is reported a second time, but
                // the current save stays open even though it was very small in between.
                File.Move(other!, other + ".away");
                Preferences.Open(elsewhere);
                Save(run, "");
                File.Move(other + ".away", other!);
                Save(run, Text(30_000));
                Preferences.Open(elsewhere);
                Assert.Equal((run, other), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            }
            // The new village has a single letter from here on. Size alone would now favour the
            // other save, but the player has already been told about it and has gone on playing,
            // so this decision must hold.
            if (run == 28) Preferences.DeleteAll(); // the other save is much larger now, but must not open
            if (run >= 28) Save(run, "v");
            Preferences.Open(elsewhere);
            Preferences.MarkVerified();
            Assert.Equal((run, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        }
        Preferences.Close();
        // the warning tells the player to delete all files except the reported save
        foreach (var file in States(elsewhere).Where(f => f != other)) File.Delete(file);
        // With nothing else left, the other save opens without a warning. This makes the
        // instruction in the message work.
        Preferences.Open(elsewhere);
        Assert.Equal((opensLatest ? 1 : 3, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    /// <summary>
    /// First a small save is copied into the third folder and reported. Then a much larger one
    /// arrives and opens, and the session continues from a save that knew nothing of the first
    /// report. The report must still be remembered at the last start.
    /// </summary>
    [Fact]
    public void A_reported_save_is_not_reported_again_after_a_larger_save_was_copied_into_the_folder()
    {
        string[] villages = [.. new[] { 1, 2, 3 }.Select(coins => Path.Combine(_folder, $"{coins}"))];
        foreach (var folder in villages)
        {
            Preferences.Open(folder);
            Save(1 + Array.IndexOf(villages, folder), Text(folder == villages[0] ? 20_000 : 9));
            _game.Clock.Advance(TimeSpan.FromDays(1));
        }
        Preferences.Close();
        foreach (var (source, coins, isReported) in (ReadOnlySpan<(string?, int, bool)>)
            [(villages[1], 3, true), (villages[0], 1, true), (null, 1, false)])
        {
            if (source != null) CopySave(States(source)[0], villages[2]);
            Preferences.Open(villages[2]);
            Assert.Equal((coins, isReported), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning() != null));
            // The saved state is what remembers at the next start that the warning was given.
            // Without a write, the same warning would come again.
            Preferences.Set("starts", coins);
            Preferences.Close();
        }
    }

    /// <summary>
    /// The arguments are the kind of damage, the coins that must be loaded and the length of the
    /// copied village. With 20,000 letters the copied save opens, but only with its first state
    /// because the second one fails. With one letter the own save opens.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 20_000)]
    [InlineData(true, 3, 1)]
    [InlineData(false, 1, 20_000)]
    [InlineData(false, 3, 1)] // the save of this folder opens, and the damaged state is reported as well
    public void A_copied_save_whose_last_state_cannot_be_read_is_reported(bool isUnreadable, int coins, int length)
    {
        Play(1, Text(length));
        Play(2, Text(length));
        Preferences.Close();
        var copied = States();
        _game.Clock.Advance(TimeSpan.FromDays(1));
        var elsewhere = Directory.CreateDirectory(Path.Combine(_folder, "elsewhere")).FullName;
        Preferences.Open(elsewhere);
        Save(3, "v");
        foreach (var file in copied) CopySave(file, elsewhere);
        var (first, last, own) = (States(elsewhere)[0], States(elsewhere)[1], States(elsewhere)[2]);
        if (!isUnreadable) File.WriteAllBytes(last, File.ReadAllBytes(last)[..^20]); // the USB stick was removed too early
        SavedStates.Reading = file => _ = isUnreadable && file == last ? throw new IOException("Input/output error", 5) : 0;
        Preferences.Open(elsewhere);
        SavedStates.Reading = null;
        // If the copied save opens, the own state is the other one. If the own save opens, the
        // copied save is named by its first state, and an unreadable last state is added on a
        // second line.
        var others = coins == 1 ? own : isUnreadable ? $"{first}\n{last}" : first;
        Assert.Equal((coins, others), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        // The unread warning is only for the save that was opened. In the other unreadable case,
        // the file is already part of the warning about other saves. A damaged state gets its own
        // warning in both cases.
        Assert.Equal((isUnreadable && coins == 1 ? last : null, isUnreadable ? null : last),
            (Preferences.TakeUnreadWarning(), Preferences.TakeDamagedWarning()));
        // The large text makes sure that the small save of the third computer, which is copied
        // later, doesn't open in place of this one.
        Save(4, Text(20_000));
        Preferences.Open(elsewhere);
        Assert.Equal((4, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Assert.Equal((null, null), (Preferences.TakeUnreadWarning(), Preferences.TakeDamagedWarning()));

        // The damaged state isn't reported again when a save of a third computer is copied into the folder, too.
        Preferences.Close();
        // Shortens the file in all four cases. In the unreadable cases it is damaged only now, but
        // it was already reported, so there must still be no warning.
        File.WriteAllBytes(last, File.ReadAllBytes(last)[..^20]);
        _game.Clock.Advance(TimeSpan.FromDays(1));
        var third = Directory.CreateDirectory(Path.Combine(_folder, "third")).FullName;
        Preferences.Open(third);
        Save(5, "v");
        Preferences.Close();
        CopySave(States(third)[0], elsewhere);
        Preferences.Open(elsewhere);
        Assert.Equal((4, States(elsewhere)[^1]), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Assert.Equal((null, null), (Preferences.TakeUnreadWarning(), Preferences.TakeDamagedWarning()));
    }

    /// <summary>A player can copy the save folder of another user into this one.</summary>
    [Fact]
    public void An_unreadable_save_of_another_user_is_not_reported_as_the_latest_state()
    {
        Play(1);
        var elsewhere = Directory.CreateDirectory(Path.Combine(_folder, "elsewhere")).FullName;
        _game.Clock.Advance(TimeSpan.FromDays(1));
        foreach (var coins in (int[])[2, 3])
        {
            Preferences.Open(elsewhere);
            Save(coins, "v");
        }
        Preferences.Close();
        foreach (var file in States(elsewhere)) CopySave(file, _folder);
        // The copied states are a day younger, so they sort after the own one. Both can't be read,
        // and the own state has to open without being described as a fallback for them.
        var newer = States()[^2..];
        _game.Expect("opens instead");
        SavedStates.Reading = file => _ = newer.Contains(file) ? throw new IOException("Input/output error", 5) : 0;
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((1, null), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
            // Only the last file of the foreign save is named, and only at the first start, since
            // the state saved below remembers the report.
            Assert.Equal(start == 1 ? newer[^1] : null, Preferences.TakeOtherSavesWarning());
            Preferences.Set("starts", start);
        }
    }

    [Fact]
    public void The_game_does_not_start_while_the_last_state_of_a_copied_save_is_locked()
    {
        Play(1, Text(20_000));
        Play(2, Text(20_000));
        Preferences.Close();
        var copied = States();
        _game.Clock.Advance(TimeSpan.FromDays(1));
        var elsewhere = Directory.CreateDirectory(Path.Combine(_folder, "elsewhere")).FullName;
        Preferences.Open(elsewhere);
        Save(3, "v"); // a small save, as after a short try of the game
        Preferences.Close();
        // The copied village is much larger, so its save is the one to open. While its second
        // state is locked, the game must neither open the first state in its place nor fall back
        // to the own small save.
        foreach (var file in copied) CopySave(file, elsewhere);
        var (lockedFile, attempts) = (new LockedFile(States(elsewhere)[1]), 0);
        WhileWaiting(() =>
        {
            // 500 waits are 125 simulated seconds, so a wait that was limited to half a minute
            // would have ended long before.
            if (++attempts == 500) lockedFile.Dispose();
        });
        Preferences.Open(elsewhere);
        Assert.Equal((2, States(elsewhere)[2], null),
            (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning(), Preferences.TakeUnreadWarning()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the state on which both saves are based was deleted
    public void After_playing_on_two_computers_the_latest_save_opens_and_the_other_save_is_reported(bool hasBoth)
    {
        Play(1, "both");
        var elsewhere = SavedFiles.Copy(_folder);
        // The rule that a much larger save wins is only for saves that have nothing in common.
        // These two share their first state, so the later one opens despite the 20,000 letters.
        Save(2, Text(20_000)); // this save is much larger, but based on the same state
        Preferences.Close();
        _game.Clock.Advance(TimeSpan.FromDays(1));
        Preferences.Open(elsewhere);
        Save(3, "elsewhere");
        CopySave(Latest(), elsewhere);
        // Without the shared state in the folder, the game has to learn from the two later states
        // alone that both continue the same save.
        if (!hasBoth) File.Delete(States(elsewhere)[0]);
        Preferences.Open(elsewhere);
        Assert.Equal((3, Path.GetFileName(Latest())), (Preferences.GetInt("coins"), Path.GetFileName(Preferences.TakeOtherSavesWarning())));
        // Texts of the other save are not returned, because both saves have changed separately.
        Assert.Equal(hasBoth ? ["elsewhere", "both"] : ["elsewhere"], Preferences.GetEarlierTexts("village"));
        Preferences.Close();
        Directory.Delete(elsewhere, recursive: true);
    }

    [Fact]
    public void An_evening_on_one_computer_opens_although_another_one_was_started_later_for_a_moment()
    {
        Play(1);
        _game.Clock.Advance(TimeSpan.FromMinutes(30));
        // Another SavedStates object writes into the same folder, like a second computer that
        // shares it. Its session starts 30 minutes after the first one, but it writes only once,
        // and the last write decides.
        new SavedStates(_folder).Write(new Dictionary<string, object> { ["coins"] = 2 });
        var laptop = Latest();
        for (var save = 3; save < 40; save++)
        {
            _game.Clock.Advance(TimeSpan.FromMinutes(1));
            Save(save, "v");
        }
        Preferences.Open(_folder);
        Assert.Equal((39, laptop), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        // Of the 37 saves that follow, only the latest ones are kept. The state of the other
        // computer is among the remaining files, because the warning has to point to a file that
        // exists.
        Assert.InRange(States().Length, 3, 5);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_new_session_continues_what_was_played_on_another_computer_meanwhile(bool wasPlayedElsewhere)
    {
        Scenes.Register("Zero", static () => new SceneObject("zero"));
        Play(1);
        _game.HasPlayer = false;
        _game.Step();
        _game.Clock.Advance(TimeSpan.FromDays(1));
        Save(2, "v"); // an idle village changes, too
        // A day has passed without a player, but the states still have the same start in their
        // names. Only StartNewSession() begins another session.
        Assert.Single(States().Select(static f => StateFile.At(f)!.Name!.Value.Start).Distinct());
        if (wasPlayedElsewhere)
        {
            // This object is created before the save with 3 coins, so its later state doesn't
            // follow from that one. The open game was only idle meanwhile, so its own changes give
            // way without a warning.
            var elsewhere = new SavedStates(_folder);
            _game.Clock.Advance(TimeSpan.FromMinutes(1));
            Save(3, "v"); // the folder is synchronised a little later
            elsewhere.Write(new Dictionary<string, object> { ["coins"] = 7 });
        }
        Preferences.Set("coins", 3);
        Loop.StartNewSession();
        _game.Step();
        // If nobody played elsewhere, the unsaved 3 coins must survive the change of session.
        // Otherwise the state with 7 coins is loaded over them.
        Assert.Equal((wasPlayedElsewhere ? 7 : 3, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        var before = Latest();
        Save(8, "v");
        Assert.NotEqual(StateFile.At(before)!.Name!.Value.Start, StateFile.At(Latest())!.Name!.Value.Start);
        // The first state of the new session names the state it continues as its origin. This
        // keeps both sessions in one save although their starts differ.
        Assert.Equal(StateFile.At(before)!.Name, StateFile.At(Latest())!.Origin);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(1, true)]
    [InlineData(2, true)]
    public void A_new_session_continues_although_the_latest_files_were_lost_while_the_game_was_open(int lost, bool areDamaged)
    {
        Scenes.Register("Zero", static () => new SceneObject("zero"));
        Play(1);
        Play(2);
        Assert.Equal(2, States().Length);
        if (areDamaged) _game.Expect(lost == 1 ? "opens instead" : "is damaged");
        // With 1 lost file, the state with 1 coin is still there, and with 2 there is none. In
        // both cases the values in memory are newer than the folder, so the new session must not
        // load the folder over them.
        foreach (var file in States()[^lost..])
        {
            if (areDamaged) File.WriteAllText(file, "");
            else File.Delete(file);
        }
        Loop.StartNewSession();
        _game.Step();
        Assert.Equal((2, false), (Preferences.GetInt("coins"), Preferences.TakeLossWarning()));
        // A change forces a write. The last Open() shows that this state contains all values, also
        // those that had been stored only in the lost files.
        Preferences.Set("session", 2);
        Preferences.Open(_folder);
        Assert.Equal(2, Preferences.GetInt("coins"));
    }

    [Fact]
    public void A_new_session_without_room_on_the_disk_loses_nothing()
    {
        _game.Expect("could not be written");
        Scenes.Register("Zero", static () => new SceneObject("zero"));
        Play(1);
        _game.HasFullDisk = true;
        Save(2, "v");
        Loop.StartNewSession();
        // The 2 coins exist only in memory now. A new session that simply loaded the folder again
        // would go back to 1.
        _game.Step();
        Assert.Equal(2, Preferences.GetInt("coins"));
        _game.HasFullDisk = false;
        Save(3, "v");
        Assert.Equal(3, Coins()[^1]);
    }

    [Fact]
    public void A_save_that_was_replaced_is_kept_but_never_opens_by_itself()
    {
        Play(1, Text(20_000));
        Preferences.DeleteAll(); // the player starts a new game
        for (var run = 2; run < 30; run++)
        {
            Save(run, "v");
            Preferences.Open(_folder);
            Preferences.MarkVerified();
            Assert.Equal((run, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        }
        // The first save has survived 28 starts, each with MarkVerified(), because the last state
        // of a replaced save isn't deleted.
        Assert.Equal(20_000, ((string)SavedFiles.Read(States()[0])["village"]).Length);
        Preferences.Close();
        var removed = States()[..^1].ToDictionary(static f => f, File.ReadAllBytes); // the player removes these files for a while
        foreach (var file in removed.Keys) File.Delete(file);
        // This state is written while the replaced save is absent. A foreign save that returned
        // like this would be reported, but the player has given this one up on purpose, so it must
        // stay silent.
        Play(30);
        Preferences.Close();
        foreach (var (file, state) in removed) File.WriteAllBytes(file, state);
        Preferences.Open(_folder);
        Assert.Equal((30, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void Later_states_that_are_copied_back_into_the_save_folder_are_reported_once()
    {
        for (var run = 1; run <= 5; run++) Play(run);
        Preferences.Close();
        var all = States().ToDictionary(static f => f, File.ReadAllBytes);
        // Keeps only the state with 2 coins. The state with 6 coins continues it, so the restored
        // states with 3 to 5 coins are a separate branch, and the later one of the two branches
        // opens.
        foreach (var file in States().Where((_, number) => number != 1)) File.Delete(file);
        _game.Clock.Advance(TimeSpan.FromDays(1));
        Preferences.Open(_folder);
        Assert.Equal((2, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Save(6, "v");
        foreach (var (file, state) in all) File.WriteAllBytes(file, state);
        for (var run = 7; run <= 9; run++)
        {
            Preferences.Open(_folder);
            // The first of these starts loads the 6 coins and reports the last state of the other
            // branch, the one with 5. The next starts load what was saved just before and report
            // nothing.
            Assert.Equal((run - 1, run == 7 ? all.Keys.Last() : null),
                (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.MarkVerified();
            Save(run, "v");
            Assert.All(all.Keys, static f => Assert.True(File.Exists(f)));
        }
    }

    /// <summary>Copies a state to another folder, as a player or another program does. The copy has a new file time.</summary>
    private static void CopySave(string file, string folder) =>
        File.Copy(file, Path.Combine(SavedStates.FolderIn(folder), Path.GetFileName(file)));

    [Fact]
    public void A_save_folder_that_is_unavailable_at_the_start_keeps_its_save()
    {
        _game.Expect("could not be written");
        var (folder, removed) = (Path.Combine(_folder, "stick"), Path.Combine(_folder, "away"));
        Preferences.Open(folder);
        Preferences.Set("village", Text(20_000));
        Preferences.Close();
        Directory.Move(folder, removed);
        File.WriteAllText(folder, ""); // a file in place of the folder prevents all writes
        _game.Clock.Advance(TimeSpan.FromDays(1));
        // Open() doesn't throw although the folder can't be used, because it may come back. The
        // game runs with an empty save, which must not overwrite the real one later.
        Preferences.Open(folder);
        Preferences.Set("gems", 1);
        Preferences.Flush();
        Assert.True(Preferences.IsWriteFailing);
        File.Delete(folder);
        Directory.Move(removed, folder);
        Preferences.Flush();
        Assert.False(Preferences.IsWriteFailing);
        var own = States(folder)[^1];
        Preferences.Open(folder);
        // After the folder has returned, its large village opens and the state with the single gem
        // is reported. Both files exist, so nothing of either session is lost.
        Assert.Equal((20_000, own), (Preferences.GetText("village").Length, Preferences.TakeOtherSavesWarning()));
    }

    [Fact(Skip = "Only there it is known where nobody may save.", SkipUnless = nameof(TestPlatform.IsLinux),
    SkipType = typeof(TestPlatform))]
    public void A_game_that_can_never_be_saved_does_not_start()
    {
        // 50 names of 100 letters with their slashes are 5050 characters, more than the 4096 that
        // Linux accepts for a path. Each single name is still short enough.
        var deep = "/" + string.Join('/', Enumerable.Repeat(new string('d', 100), 50));
        foreach (var (folder, texts) in (ReadOnlySpan<(string, string)>)
            // no program can write to /sys
            [(deep, StartupMessages.Current.PathTooLong), ("/sys/village", StartupMessages.Current.SaveFolderNotWritable)])
        {
            var message = Assert.Throws<StartupException>(() => Preferences.Open(folder)).Message;
            Assert.Equal(texts.Replace("{0}", folder, StringComparison.Ordinal), message);
        }
    }

    [Fact]
    public void Values_that_did_not_fit_on_the_disk_are_written_later_together_with_newer_values()
    {
        _game.Expect("could not be written");
        Play(100);
        _game.HasFullDisk = true;
        Preferences.Set("coins", 101);
        Preferences.Flush();
        Assert.Equal((true, false), (Preferences.IsWriteFailing, Preferences.IsAccessDenied));
        // A failed write must leave the previous state intact and readable.
        Assert.Equal(100, SavedFiles.Read(Latest())["coins"]);
        Preferences.Set("gems", 5);
        SavedStates.Writing = static _ => throw new IOException("Read-only file system", 30);
        Preferences.Flush();
        Assert.True(Preferences.IsAccessDenied); // free disk space would not help
        Assert.Single(_game.Lines, static l => l.Level == LogLevel.Error); // there is only one error, because the log is on the same disk
        _game.HasFullDisk = false;
        _game.Run(6);
        // The value that failed and the later one must arrive in the same state. Waiting for gems
        // is enough, because it was set last.
        Assert.Equal((101, 5), (Written("gems")["coins"], Written("gems")["gems"]));
        Assert.False(Preferences.IsWriteFailing);
    }

    [Fact]
    public void A_failed_write_is_repeated_even_without_further_changes()
    {
        _game.Expect("could not be written");
        Preferences.Open(_folder);
        _game.HasFullDisk = true;
        Preferences.Set("coins", 1);
        Preferences.Flush();
        _game.HasFullDisk = false;
        // No value is set after the failure, so only the pending retry can write the state within
        // these 6 seconds.
        _game.Run(6);
        Assert.Equal(1, Written("coins")["coins"]);
    }

    /// <summary>
    /// If the new save began with values of the old game, the new game could restore buildings from the old game's earlier states.
    /// </summary>
    [Fact]
    public void Unwritten_values_of_one_save_are_never_written_to_the_next_save()
    {
        _game.Expect("could not be written");
        Play(1);
        var late = new Thread(Preferences.Flush);
        // StartNewSave() first tries to write the 2 coins of the old save, and this hook lets that
        // write fail while a second thread already waits for its turn. The hook removes itself, so
        // that the second thread could write if it still found the old values.
        SavedStates.Writing = _ =>
        {
            SavedStates.Writing = null;
            late.Start();
            // waits until this write blocks the other thread
            SpinWait.SpinUntil(() => late.ThreadState.HasFlag(ThreadState.WaitSleepJoin));
            throw new IOException("No space left on device");
        };
        Preferences.Set("coins", 2);
        Preferences.StartNewSave();
        late.Join();
        // The 2 coins are lost with the failed write. They must appear neither in the old save nor
        // as the first state of the new one.
        Assert.Equal([1], Coins());
    }

    [Fact]
    public void Unwritten_values_of_one_folder_are_never_written_to_another_folder()
    {
        _game.Expect("could not be written");
        Preferences.Open(Path.Combine(_folder, "stick"));
        _game.HasFullDisk = true;
        Preferences.Set("coins", 1);
        Preferences.Close();
        _game.HasFullDisk = false;
        Preferences.Set("coins", 2); // while no folder is open
        Preferences.Open(_folder);
        Preferences.Flush();
        // The value that failed in the other folder and the one that was set without a folder are
        // both dropped, so there is nothing to write here.
        Assert.Empty(States());
        Preferences.Set("gems", 5);
        _game.Run(1.1f);
        Assert.Equal(["gems"], Written("gems").Keys);
    }

    [Fact]
    public void Values_that_change_during_a_write_are_saved_by_the_next_write()
    {
        Play(1);
        var late = new Thread(Preferences.Flush);
        // The hook runs when the 2 coins are already on their way to the disk. The 3 coins must
        // not slip into this state, nor may the end of the write mark them as saved, or the
        // waiting Flush() would skip them.
        SavedStates.Writing = _ =>
        {
            SavedStates.Writing = null;
            Preferences.Set("coins", 3);
            late.Start();
            SpinWait.SpinUntil(() => late.ThreadState.HasFlag(ThreadState.WaitSleepJoin));
        };
        Preferences.Set("coins", 2);
        Preferences.Flush();
        late.Join();
        // The first state is missing here because a session keeps only its last two.
        Assert.Equal([2, 3], Coins());
    }

    [Theory]
    [InlineData("playing")]
    [InlineData("stuck in the window system")]
    [InlineData("minimised")]
    public void Other_classes_can_add_their_unsaved_values_before_each_write(string situation)
    {
        var calls = 0;
        Loop.SaveNow += Pay;
        Preferences.Set("before there is a folder", 1);
        _game.Run(10);
        Preferences.Open(_folder);
        Preferences.Set("paid", 0);
        Preferences.Flush();
        if (situation == "minimised") Loop.SetPaused(true);
        Preferences.Set("word used", 1);
        // While playing, frames run and the write comes after about a second. The other two cases
        // only move the clock: a minimised game writes equally soon, but a window that produces no
        // frames without being paused takes up to 6.1 seconds.
        if (situation == "playing") _game.Run(1.1f);
        else _game.Clock.Advance(TimeSpan.FromSeconds(situation == "minimised" ? 1.1 : 6.1));
        // The filter would also show the value that was set before a folder was open, because it
        // is 1 as well. Its absence proves that Open() has dropped it. The 1 of paid comes from
        // the event, since 0 was set before.
        Assert.Equal(["paid", "word used"], Written("word used").Where(static v => v.Value is 1).Select(static v => v.Key));
        _game.Run(30);
        Loop.SaveNow -= Pay;
        // no value changes during these 30 seconds, so the event isn't raised over and over
        Assert.Equal(situation == "stuck in the window system" ? 2 : 1, calls);

        void Pay() => Preferences.Set("paid", ++calls);
    }

    /// <summary>
    /// A state from the middle of a frame could contain one half of a change, such as a price that
    /// is paid for a building that isn't there yet.
    /// </summary>
    [Fact]
    public void No_state_is_written_in_the_middle_of_a_frame()
    {
        Preferences.Open(_folder);
        using (Loop.FrameLock.EnterScope())
        {
            Preferences.Set("paid", 1);
            // The timers run on another thread because the thread that holds the lock could enter
            // it again. Join() returns while the lock is still held, so a timer must give up its
            // write for now instead of waiting for the frame.
            var timers = new Thread(() => _game.Clock.Advance(TimeSpan.FromSeconds(30)));
            timers.Start();
            timers.Join();
        }
        Assert.Empty(States());
        _game.Clock.Advance(TimeSpan.FromSeconds(6));
        Assert.Single(States());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void All_changes_are_saved_when_the_player_quits_or_leaves_the_window(bool ends)
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 1);
        // The clock doesn't move in this test, so the state must be written by these calls
        // themselves and not by the usual delay.
        if (ends) Loop.Quit();
        else Loop.SetFocus(false);
        Assert.Equal([1], Coins());
    }

    /// <summary>
    /// Covers the three ways to change values: setting, deleting one key and deleting all. No
    /// folder is open, so the text can only come from memory.
    /// </summary>
    [Fact]
    public void Changes_are_ignored_while_the_preferences_are_locked()
    {
        Preferences.Set("save", "restored");
        Preferences.Locked = true;
        Preferences.Set("save", "old");
        Preferences.Delete("save");
        Preferences.DeleteAll();
        Preferences.Locked = false;
        Assert.Equal("restored", Preferences.GetText("save"));
    }

    [Fact]
    public async Task Closing_and_deleting_a_save_wait_for_writes_on_other_threads()
    {
        Preferences.Open(_folder);
        var ended = false;
        // Each writer uses keys of its own and flushes after each one, so that writes overlap with
        // DeleteAll() and Open() at random moments. LongRunning asks for separate threads, because
        // these loops would otherwise occupy the thread pool.
        var writers = Enumerable.Range(0, 2).Select(i => Task.Factory.StartNew(() =>
        {
            for (var count = 0; !Volatile.Read(ref ended); count++)
            {
                Preferences.Set($"{i}, {count}", count);
                Preferences.Flush();
            }
        }, TaskCreationOptions.LongRunning)).ToArray();
        try
        {
            for (var game = 1; game <= 40; game++)
            {
                Preferences.DeleteAll();
                Preferences.Set("game", game);
                Preferences.Open(_folder);
                Assert.Equal((game, null), (Preferences.GetInt("game"), Preferences.TakeOtherSavesWarning()));
            }
        }
        finally
        {
            Volatile.Write(ref ended, true); // otherwise, these threads would continue during all later tests
        }
        await Task.WhenAll(writers); // rethrows exceptions of the writers
        // States with the same start belong to the same save. A state that was written between
        // DeleteAll() and the next Set() has no game yet. It gives null, which OfType drops, so a
        // group has no number or exactly one.
        var games = States().GroupBy(static f => StateFile.At(f)!.Name!.Value.Start,
            static f => SavedFiles.Read(f).GetValueOrDefault("game"));
        Assert.All(games, static g => Assert.InRange(g.OfType<int>().Distinct().Count(), 0, 1)); // no save contains values of another save
    }

    /// <summary>
    /// The value changes before each frame. If each change started the delay anew, no state would
    /// have been written by the end of the loop.
    /// </summary>
    [Fact]
    public void Continuous_changes_do_not_postpone_the_write()
    {
        Preferences.Open(_folder);
        for (var i = 0; i < 66; i++)
        {
            Preferences.Set("steps", i);
            _game.Step();
        }
        Assert.Contains("steps", Written("steps").Keys);
    }

    /// <summary>Sets an action that runs each time the game waits for a file at its start. Each wait takes a quarter of a second.</summary>
    private void WhileWaiting(Action action) => SavedStates.WaitBeforeRetry = () =>
    {
        // The clock moves before the action runs. Without this step the simulated time would stand
        // still, and the time limit for retries could never be reached.
        _game.Clock.Advance(TimeSpan.FromSeconds(0.25));
        action();
    };

    /// <summary>
    /// Opening the folder begins a new session, so each call leaves a state that counts as the last
    /// one of its start. MarkVerified() isn't called, and the folder stays open afterwards.
    /// </summary>
    private void Play(int coins, string village = "v")
    {
        Preferences.Open(_folder);
        Save(coins, village);
    }

    /// <summary>Returns a text that stands for a village of the given size. It can't be compressed much.</summary>
    private static string Text(int length) => new([.. new Random(1).GetItems("abcdefgh".ToCharArray(), length)]);

    /// <summary>
    /// Flush() writes before it returns, so a test can look at the files at once. Calling this
    /// twice with equal arguments writes only one state.
    /// </summary>
    private static void Save(int coins, string village)
    {
        Preferences.Set("coins", coins);
        Preferences.Set("village", village);
        Preferences.Flush();
    }

    /// <summary>
    /// The files come in the order of their names, the oldest first. The tests rely on this when
    /// they take states by their index.
    /// </summary>
    private string[] States(string? folder = null) => SavedFiles.In(folder ?? _folder);

    private string Latest() => States()[^1];

    /// <summary>
    /// Reads the files themselves. Each state must contain coins, or the lookup throws, so this
    /// only suits tests that save them every time.
    /// </summary>
    private int[] Coins() => [.. States().Select(static f => (int)SavedFiles.Read(f)["coins"])];

    /// <summary>
    /// Returns the values of the latest state as soon as it contains the key, because files are written in the background.
    /// </summary>
    private IReadOnlyDictionary<string, object> Written(string key)
    {
        // If the key doesn't appear within 30 seconds, the latest values are returned all the
        // same, and the assertion of the caller fails.
        SpinWait.SpinUntil(() => SavedFiles.ReadLatest(_folder).ContainsKey(key), TimeSpan.FromSeconds(30));
        return SavedFiles.ReadLatest(_folder);
    }
}
