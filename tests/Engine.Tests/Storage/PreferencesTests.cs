using System.Runtime.Versioning;

namespace Fernhallow.Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("preferences").FullName;

    public void Dispose()
    {
        SavedStates.Reading = null;
        Preferences.Close();
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Values_come_back_with_their_kind()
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
        Assert.Equal(states, States()); // a disk that rests is not woken for nothing
        Preferences.Delete("int");
        Preferences.Open(_folder);
        Assert.False(Preferences.Has("int"));
    }

    [Fact]
    public void A_state_that_was_cut_off_or_changed_anywhere_is_never_taken_for_a_whole_one()
    {
        var state = new SavedState(["start 1"], ["start 2"], [], new Dictionary<string,
            object>
        { ["village"] = string.Join(' ', Enumerable.Range(0, 300)) });
        var file = state.Write();
        const int trailer = 8; // behind all that is in it
        var harms = Enumerable.Range(0, file.Length - trailer).Select(length => file[..length])
            .Concat(Enumerable.Range(0, file.Length * 8).Select(Turned));
        foreach (var harm in harms)
        {
            try
            {
                Assert.Equal(state.Values, SavedState.Read(harm).Values);
            }
            catch (InvalidDataException) { }
        }

        byte[] Turned(int bit)
        {
            var turned = (byte[])file.Clone();
            turned[bit / 8] ^= (byte)(1 << (bit % 8));
            return turned;
        }
    }

    [Fact]
    public void A_damaged_state_stays_and_the_one_before_it_opens_with_a_word()
    {
        Play(100);
        Play(101);
        var latest = Latest();
        File.WriteAllBytes(latest, File.ReadAllBytes(latest)[..^50]);
        _game.Expect("opens instead");
        Preferences.Open(_folder);
        Preferences.Set("coins", 0);
        Preferences.DiscardWrites(); // before anybody could say it
        Preferences.Open(_folder);
        Assert.Equal((100, latest, null),
            (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning(), Preferences.TakeDamagedWarning()));
        Play(102);
        Preferences.Open(_folder);
        Assert.Equal((102, null, true), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning(), File.Exists(latest)));
        File.Move(latest, latest + ".away");
        Play(103);
        Preferences.Close();
        File.Move(latest + ".away", latest); // brought again, in the hope that it is whole now
        Preferences.Open(_folder);
        Assert.Equal((103, latest), (Preferences.GetInt("coins"), Preferences.TakeDamagedWarning()));
    }

    [Theory]
    [InlineData(3, 0, 101)]
    [InlineData(100, 0, 101)] // as long as half a minute
    [InlineData(1000, 0, 100)] // a broken disk is not waited for
    [InlineData(8, 1.4, 101)] // one that is slow to refuse
    public void A_disk_that_refuses_the_latest_state_is_asked_again_and_then_the_one_before_it_opens(int looks, double secondsToRefuse,
        int coins)
    {
        Play(100);
        Play(101);
        var latest = Latest();
        if (coins < 101) _game.Expect("opens instead");
        SavedStates.Reading = file =>
        {
            if (looks <= 0 || file != latest) return;
            _game.Clock.Advance(TimeSpan.FromSeconds(secondsToRefuse));
            throw new IOException("Input/output error", 5);
        };
        WhileWaiting(() => looks--);
        Preferences.Open(_folder);
        SavedStates.Reading = null;
        Assert.Equal((coins, coins < 101 ? latest : null), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
        if (coins == 101) return;

        // What the player reads then.
        Play(50);
        Preferences.Close();
        foreach (var file in States().Where(f => string.CompareOrdinal(f, latest) > 0)) File.Delete(file);
        Preferences.Open(_folder);
        Assert.Equal(101, Preferences.GetInt("coins"));
    }

    [Fact]
    public void After_several_refused_states_the_game_goes_on_from_the_one_that_opened()
    {
        Play(1);
        Preferences.StartNewSave();
        Save(2, Text(20_000));
        Play(3, Text(20_000));
        Preferences.Close();
        _game.Expect("opens instead");
        var refused = States()[^2..];
        SavedStates.Reading = file => _ = refused.Contains(file) ? throw new IOException("Input/output error", 5) : 0;
        Preferences.Open(_folder);
        SavedStates.Reading = null;
        Assert.Equal((1, $"{refused[1]}\n{refused[0]}"), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
        Play(4);
        Preferences.Open(_folder);
        Assert.Equal((4, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Assert.All(refused, static f => Assert.True(File.Exists(f)));
    }

    [Fact]
    public void Where_the_disk_gives_nothing_no_other_game_begins()
    {
        for (var coins = 98; coins <= 100; coins++) Play(coins);
        Preferences.Close();
        foreach (var (refusal, words) in (ReadOnlySpan<(Exception, string)>)
            [(new IOException("Input/output error", 5), StartupMessages.Current.DiskNotResponding),
             (new UnauthorizedAccessException(), StartupMessages.Current.SaveAccessDenied)])
        {
            var (asked, looks) = (0, 0);
            SavedStates.Reading = _ =>
            {
                asked++;
                throw refusal;
            };
            WhileWaiting(() => looks++);
            var told = Assert.Throws<StartupException>(() => Preferences.Open(_folder)).Message;
            Assert.Equal(words.Replace("{0}", _folder, StringComparison.Ordinal), told);
            Assert.Equal(looks + States().Length, asked); // one a look but for the last: a dying disk takes its time for each
        }
        SavedStates.Reading = null;
        Preferences.Open(_folder);
        Assert.Equal(100, Preferences.GetInt("coins"));
    }

    [Fact]
    public void A_start_waits_for_as_long_as_another_program_holds_the_latest_state()
    {
        Play(100);
        Preferences.Set("fills screen", 0);
        Play(101);
        var (held, words) = (new LockedFile(Latest()), new List<string?>());
        WhileWaiting(() =>
        {
            words.Add(SavedStates.WaitReason);
            if (words.Count < 500) return;
            Preferences.Set("fills screen", 1); // the window is there already
            held.Dispose();
        });
        Preferences.Open(_folder);
        Assert.Equal((101, 1), (Preferences.GetInt("coins"), Preferences.GetInt("fills screen")));
        Assert.Equal([null, StartupMessages.Current.SaveLocked], words.Distinct()); // most programs let go before anybody could read it
        Assert.Single(_game.Lines, static l => l.Text.StartsWith("The game waits for", StringComparison.Ordinal));
        Assert.Null(SavedStates.WaitReason);
        Preferences.Open(_folder);
        Assert.Equal(1, Preferences.GetInt("fills screen"));
    }

    [Fact]
    public void Whoever_closes_the_window_of_a_start_that_waits_ends_the_game()
    {
        Play(100);
        Preferences.Close();
        using var held = new LockedFile(Latest());
        WhileWaiting(Loop.RequestQuit);
        Assert.Throws<OperationCanceledException>(() => Preferences.Open(_folder));
    }

    [Fact(Skip = "Whoever runs this may read everything.", SkipUnless = nameof(TestPlatform.EnforcesPermissions),
    SkipType = typeof(TestPlatform))]
    [UnsupportedOSPlatform("windows")]
    public void A_state_that_the_player_may_not_read_is_spoken_of_and_no_new_game_takes_the_place_of_the_only_one()
    {
        _game.Allow("can't be read");
        Play(100);
        Preferences.Close();
        foreach (var file in States()) File.SetUnixFileMode(file, UnixFileMode.None);
        Assert.Contains(_folder, Assert.Throws<StartupException>(() => Preferences.Open(_folder)).Message);
        File.SetUnixFileMode(States()[0], UnixFileMode.UserRead);
        Play(101);
        var (latest, began) = (Latest(), Time.Device.GetTimestamp());
        File.SetUnixFileMode(latest, UnixFileMode.None);
        Preferences.Open(_folder);
        Assert.Equal((100, latest), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
        Assert.InRange(Time.Device.GetElapsedTime(began).TotalSeconds, 0, 5); // no waiting gives anybody a right
    }

    [Fact]
    public void Where_nothing_can_be_read_a_loss_is_told_until_there_is_another_game()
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
        File.WriteAllBytes(lost[0], whole); // a copy is put back, or the disk is well again
        Preferences.Open(_folder);
        Assert.Equal((100, States()[^1]), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void A_clock_that_goes_back_makes_no_state_older_than_the_one_before()
    {
        for (var coins = 1; coins <= 12; coins++)
        {
            Play(coins);
            _game.Clock.Advance(coins == 10 ? TimeSpan.FromDays(-400) : TimeSpan.FromSeconds(0.05)); // some begin in the same second
            Preferences.Open(_folder);
            Assert.Equal(coins, Preferences.GetInt("coins"));
            Assert.Equal(Enumerable.Range(1, coins), Coins()); // whoever looks into the folder finds the latest last
        }
    }

    [Fact]
    public void Of_each_start_the_last_state_stays_for_good()
    {
        for (var evening = 1; evening <= 30; evening++)
        {
            var read = 0;
            SavedStates.Reading = _ => read++;
            Preferences.Open(_folder);
            Assert.Equal((evening * 10 - 7, null), (Preferences.GetInt("coins", 3), Preferences.TakeOtherSavesWarning()));
            _ = Preferences.GetEarlierTexts("village");
            Assert.InRange(read, 0, 7); // a year of evenings would take seconds
            var before = States();
            Preferences.MarkVerified();
            Assert.Equal(before, States()); // before it writes nobody knows whether the game is sound
            for (var save = 1; save <= 3; save++) Save(evening * 10 + save, "v");
            Assert.Equal([.. Enumerable.Range(1, evening).Select(static e => e * 10 + 3).SkipLast(1), evening * 10 + 2, evening * 10 + 3],
                Coins());
        }
    }

    [Fact]
    public void What_a_damaged_village_could_need_and_what_the_player_has_copied_stays()
    {
        Play(1);
        var copy = Latest().Replace(StateFile.Extension, " before the great sale" + StateFile.Extension, StringComparison.Ordinal);
        File.Copy(Latest(), copy);
        for (var coins = 2; coins <= 4; coins++) Save(coins, "v");
        Play(5); // nobody has said that all of it is sound
        Assert.Equal([1, 3, 4, 5], Coins());
        Preferences.MarkVerified();
        File.WriteAllText(Latest() + AtomicFile.TemporaryExtension, "what a kill has left");
        Save(6, "v");
        Assert.Equal([1, 4, 5, 6], Coins());
        Assert.Equal(4, Directory.GetFiles(SavedStates.FolderIn(_folder)).Length);
        Preferences.Open(_folder);
        Assert.Equal((6, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void Whoever_clears_out_evenings_hears_of_no_other_villages()
    {
        for (var evening = 1; evening <= 9; evening++) Play(evening, Text(evening == 3 ? 20_000 : 9));
        Preferences.Close();
        foreach (var file in States().Where(static (_, number) => number % 2 == 1)) File.Delete(file);
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((9, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.Set("starts", start);
        }
    }

    [Fact]
    public void What_was_given_up_stays_so_though_the_game_is_killed()
    {
        Play(1);
        Preferences.DeleteAll();
        _game.Run(2);
        Assert.True(SpinWait.SpinUntil(() => States().Length == 2, TimeSpan.FromSeconds(30)));
        Preferences.DiscardWrites();
        Preferences.Open(_folder);
        Assert.False(Preferences.Has("coins"));
    }

    [Fact]
    public void Whoever_begins_anew_again_and_again_loses_no_village()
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
        Preferences.DeleteAll();
        Preferences.Open(_folder);
        Assert.False(Preferences.Has("coins"));
    }

    [Fact]
    public void States_that_leave_the_folder_while_a_start_looks_are_not_spoken_of()
    {
        for (var coins = 1; coins <= 4; coins++) Play(coins);
        Preferences.Close();
        var gone = States()[^2..];
        SavedStates.Reading = file => // somebody moves them away
        {
            if (gone.Contains(file)) File.Delete(file);
        };
        Preferences.Open(_folder);
        Assert.Equal((2, null, null), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning(), Preferences.TakeDamagedWarning()));
    }

    [Fact]
    public void Nothing_comes_back_from_a_village_that_another_one_has_replaced()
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

    /// <summary>As when a folder is copied into another one, or kept like that of another computer.</summary>
    [Theory]
    [InlineData(30_000, 20_000, true)] // the later one counts, however the other one came
    [InlineData(20_000, 9, false)] // somebody has looked at the game on a new computer before the village came
    public void A_village_that_comes_from_elsewhere_stays_and_is_spoken_of_once(int there, int here, bool opensOwn)
    {
        Play(1, Text(there));
        Preferences.Close();
        var came = States()[0];
        _game.Clock.Advance(TimeSpan.FromDays(1));
        var elsewhere = Directory.CreateDirectory(Path.Combine(_folder, "elsewhere")).FullName;
        Preferences.Open(elsewhere);
        Save(2, Text(here));
        CopySave(came, elsewhere); // while the game runs
        Save(3, Text(here));
        Preferences.Open(elsewhere);
        Assert.Equal(opensOwn ? 3 : 1, Preferences.GetInt("coins"));
        var other = Preferences.TakeOtherSavesWarning();
        Assert.Equal(Path.GetFileName(opensOwn ? came : States(elsewhere)[^1]), Path.GetFileName(other));
        for (var evening = 10; evening < 30; evening++)
        {
            Save(evening, Text(30_000));
            if (evening == 20) // it is taken out, and brought again
            {
                File.Move(other!, other + ".away");
                Preferences.Open(elsewhere);
                Save(evening, "");
                File.Move(other + ".away", other!);
                Save(evening, Text(30_000));
                Preferences.Open(elsewhere);
                Assert.Equal((evening, other), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            }
            if (evening == 28) Preferences.DeleteAll(); // the other one is much larger now, and stays closed
            if (evening >= 28) Save(evening, "v");
            Preferences.Open(elsewhere);
            Preferences.MarkVerified();
            Assert.Equal((evening, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        }
        Preferences.Close();
        foreach (var file in States(elsewhere).Where(f => f != other)) File.Delete(file); // as the player has read
        Preferences.Open(elsewhere);
        Assert.Equal((opensOwn ? 1 : 3, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void What_the_player_has_heard_is_not_said_again_when_a_much_larger_village_comes_and_opens()
    {
        string[] villages = [.. new[] { 1, 2, 3 }.Select(coins => Path.Combine(_folder, $"{coins}"))];
        foreach (var folder in villages)
        {
            Preferences.Open(folder);
            Save(1 + Array.IndexOf(villages, folder), Text(folder == villages[0] ? 20_000 : 9));
            _game.Clock.Advance(TimeSpan.FromDays(1));
        }
        Preferences.Close();
        foreach (var (comes, coins, isTold) in (ReadOnlySpan<(string?, int, bool)>)
            [(villages[1], 3, true), (villages[0], 1, true), (null, 1, false)])
        {
            if (comes != null) CopySave(States(comes)[0], villages[2]);
            Preferences.Open(villages[2]);
            Assert.Equal((coins, isTold), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning() != null));
            Preferences.Set("starts", coins);
            Preferences.Close();
        }
    }

    [Theory]
    [InlineData(true, 1, 20_000)]
    [InlineData(true, 3, 1)]
    [InlineData(false, 1, 20_000)]
    [InlineData(false, 3, 1)] // the one that is there opens, and the damaged one is spoken of all the same
    public void Where_a_village_comes_without_its_last_evening_the_player_hears_of_it(bool isRefused, int coins, int length)
    {
        Play(1, Text(length));
        Play(2, Text(length));
        Preferences.Close();
        var came = States();
        _game.Clock.Advance(TimeSpan.FromDays(1));
        var elsewhere = Directory.CreateDirectory(Path.Combine(_folder, "elsewhere")).FullName;
        Preferences.Open(elsewhere);
        Save(3, "v");
        foreach (var file in came) CopySave(file, elsewhere);
        var (first, last, own) = (States(elsewhere)[0], States(elsewhere)[1], States(elsewhere)[2]);
        if (!isRefused) File.WriteAllBytes(last, File.ReadAllBytes(last)[..^20]); // the stick was pulled too early
        SavedStates.Reading = file => _ = isRefused && file == last ? throw new IOException("Input/output error", 5) : 0;
        Preferences.Open(elsewhere);
        SavedStates.Reading = null;
        var others = coins == 1 ? own : isRefused ? $"{first}\n{last}" : first;
        Assert.Equal((coins, others), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Assert.Equal((isRefused && coins == 1 ? last : null, isRefused ? null : last),
            (Preferences.TakeUnreadWarning(), Preferences.TakeDamagedWarning()));
        Save(4, Text(20_000));
        Preferences.Open(elsewhere);
        Assert.Equal((4, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Assert.Equal((null, null), (Preferences.TakeUnreadWarning(), Preferences.TakeDamagedWarning()));

        // Nor does he hear of it again when a look at the game on a third computer comes, too.
        Preferences.Close();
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

    /// <summary>As when somebody else's folder was copied over this one.</summary>
    [Fact]
    public void A_later_village_that_nobody_here_may_read_is_not_called_the_newest_evening()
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
        var closed = States()[^2..];
        _game.Expect("opens instead");
        SavedStates.Reading = file => _ = closed.Contains(file) ? throw new IOException("Input/output error", 5) : 0;
        for (var start = 1; start <= 2; start++)
        {
            Preferences.Open(_folder);
            Assert.Equal((1, null), (Preferences.GetInt("coins"), Preferences.TakeUnreadWarning()));
            Assert.Equal(start == 1 ? closed[^1] : null, Preferences.TakeOtherSavesWarning());
            Preferences.Set("starts", start);
        }
    }

    [Fact]
    public void A_village_that_comes_is_awaited_while_another_program_still_holds_its_last_evening()
    {
        Play(1, Text(20_000));
        Play(2, Text(20_000));
        Preferences.Close();
        var came = States();
        _game.Clock.Advance(TimeSpan.FromDays(1));
        var elsewhere = Directory.CreateDirectory(Path.Combine(_folder, "elsewhere")).FullName;
        Preferences.Open(elsewhere);
        Save(3, "v"); // a look at the game on a new computer
        Preferences.Close();
        foreach (var file in came) CopySave(file, elsewhere);
        var (held, looks) = (new LockedFile(States(elsewhere)[1]), 0);
        WhileWaiting(() =>
        {
            if (++looks == 500) held.Dispose();
        });
        Preferences.Open(elsewhere);
        Assert.Equal((2, States(elsewhere)[2], null),
            (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning(), Preferences.TakeUnreadWarning()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // what both have gone on from was cleared out
    public void Whoever_looks_in_on_another_computer_while_the_game_goes_on_at_home_hears_of_both(bool hasBoth)
    {
        Play(1, "both");
        var elsewhere = SavedFiles.Copy(_folder);
        Save(2, Text(20_000)); // much larger, but no other village
        Preferences.Close();
        _game.Clock.Advance(TimeSpan.FromDays(1));
        Preferences.Open(elsewhere);
        Save(3, "elsewhere");
        CopySave(Latest(), elsewhere);
        if (!hasBoth) File.Delete(States(elsewhere)[0]);
        Preferences.Open(elsewhere);
        Assert.Equal((3, Path.GetFileName(Latest())), (Preferences.GetInt("coins"), Path.GetFileName(Preferences.TakeOtherSavesWarning())));
        // Since then they have nothing to do with each other.
        Assert.Equal(hasBoth ? ["elsewhere", "both"] : ["elsewhere"], Preferences.GetEarlierTexts("village"));
        Preferences.Close();
        Directory.Delete(elsewhere, recursive: true);
    }

    [Fact]
    public void A_village_that_another_one_has_replaced_stays_and_never_opens_again_by_itself()
    {
        Play(1, Text(20_000));
        Preferences.DeleteAll(); // on purpose
        for (var evening = 2; evening < 30; evening++)
        {
            Save(evening, "v");
            Preferences.Open(_folder);
            Preferences.MarkVerified();
            Assert.Equal((evening, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        }
        Assert.Equal(20_000, ((string)SavedFiles.Read(States()[0])["village"]).Length);
        Preferences.Close();
        var away = States()[..^1].ToDictionary(static f => f, File.ReadAllBytes); // to look at one evening alone
        foreach (var file in away.Keys) File.Delete(file);
        Play(30);
        Preferences.Close();
        foreach (var (file, state) in away) File.WriteAllBytes(file, state);
        Preferences.Open(_folder);
        Assert.Equal((30, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
    }

    [Fact]
    public void An_early_evening_opens_alone_and_what_is_put_back_later_is_spoken_of_once()
    {
        for (var evening = 1; evening <= 5; evening++) Play(evening);
        Preferences.Close();
        var all = States().ToDictionary(static f => f, File.ReadAllBytes);
        foreach (var file in States().Where((_, number) => number != 1)) File.Delete(file);
        _game.Clock.Advance(TimeSpan.FromDays(1));
        Preferences.Open(_folder);
        Assert.Equal((2, null), (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
        Save(6, "v");
        foreach (var (file, state) in all) File.WriteAllBytes(file, state);
        for (var evening = 7; evening <= 9; evening++)
        {
            Preferences.Open(_folder);
            Assert.Equal((evening - 1, evening == 7 ? all.Keys.Last() : null),
                (Preferences.GetInt("coins"), Preferences.TakeOtherSavesWarning()));
            Preferences.MarkVerified();
            Save(evening, "v");
            Assert.All(all.Keys, static f => Assert.True(File.Exists(f)));
        }
    }

    /// <summary>As a player or another program does, with a new time.</summary>
    private static void CopySave(string file, string folder) =>
        File.Copy(file, Path.Combine(SavedStates.FolderIn(folder), Path.GetFileName(file)));

    [Fact]
    public void A_folder_that_comes_late_keeps_the_village_that_lies_in_it()
    {
        _game.Expect("could not be written");
        var (folder, away) = (Path.Combine(_folder, "stick"), Path.Combine(_folder, "away"));
        Preferences.Open(folder);
        Preferences.Set("village", Text(20_000));
        Preferences.Close();
        Directory.Move(folder, away);
        File.WriteAllText(folder, ""); // nothing can be made there
        _game.Clock.Advance(TimeSpan.FromDays(1));
        Preferences.Open(folder);
        Preferences.Set("gems", 1);
        Preferences.Flush();
        Assert.True(Preferences.IsWriteFailing);
        File.Delete(folder);
        Directory.Move(away, folder);
        Preferences.Flush();
        Assert.False(Preferences.IsWriteFailing);
        var own = States(folder)[^1];
        Preferences.Open(folder);
        Assert.Equal((20_000, own), (Preferences.GetText("village").Length, Preferences.TakeOtherSavesWarning()));
    }

    [Fact(Skip = "Only there it is known where nobody may save.", SkipUnless = nameof(TestPlatform.IsLinux),
    SkipType = typeof(TestPlatform))]
    public void A_new_game_that_could_never_be_saved_says_so_before_it_begins()
    {
        var deep = "/" + string.Join('/', Enumerable.Repeat(new string('d', 100), 50));
        foreach (var (folder, words) in (ReadOnlySpan<(string, string)>)
            // where nobody may save
            [(deep, StartupMessages.Current.PathTooLong), ("/sys/village", StartupMessages.Current.SaveFolderNotWritable)])
        {
            var told = Assert.Throws<StartupException>(() => Preferences.Open(folder)).Message;
            Assert.Equal(words.Replace("{0}", folder, StringComparison.Ordinal), told);
        }
    }

    [Fact]
    public void What_found_no_room_is_written_later_with_all_that_came_since()
    {
        _game.Expect("could not be written");
        Play(100);
        _game.HasFullDisk = true;
        Preferences.Set("coins", 101);
        Preferences.Flush();
        Assert.Equal((true, false), (Preferences.IsWriteFailing, Preferences.IsAccessDenied));
        Assert.Equal(100, SavedFiles.Read(Latest())["coins"]);
        Preferences.Set("gems", 5);
        SavedStates.Writing = static _ => throw new IOException("Read-only file system", 30);
        Preferences.Flush();
        Assert.True(Preferences.IsAccessDenied); // room would not help
        Assert.Single(_game.Lines, static l => l.Level == LogLevel.Error); // the log lies on the same disk
        _game.HasFullDisk = false;
        _game.Run(6);
        Assert.Equal((101, 5), (Written("gems")["coins"], Written("gems")["gems"]));
        Assert.False(Preferences.IsWriteFailing);
    }

    [Fact]
    public void What_was_refused_is_tried_again_though_nothing_more_changes()
    {
        _game.Expect("could not be written");
        Preferences.Open(_folder);
        _game.HasFullDisk = true;
        Preferences.Set("coins", 1);
        Preferences.Flush();
        _game.HasFullDisk = false;
        _game.Run(6);
        Assert.Equal(1, Written("coins")["coins"]);
    }

    /// <summary>Else its houses would be looked for in the new one, and found.</summary>
    [Fact]
    public void What_the_disk_refused_of_one_game_is_never_written_as_the_next()
    {
        _game.Expect("could not be written");
        Play(1);
        var late = new Thread(Preferences.Flush);
        SavedStates.Writing = _ =>
        {
            SavedStates.Writing = null;
            late.Start();
            SpinWait.SpinUntil(() => late.ThreadState.HasFlag(ThreadState.WaitSleepJoin)); // for this one to end
            throw new IOException("No space left on device");
        };
        Preferences.Set("coins", 2);
        Preferences.StartNewSave();
        late.Join();
        Assert.Equal([1], Coins());
    }

    [Fact]
    public void What_the_disk_refused_of_one_folder_never_comes_into_another()
    {
        _game.Expect("could not be written");
        Preferences.Open(Path.Combine(_folder, "stick"));
        _game.HasFullDisk = true;
        Preferences.Set("coins", 1);
        Preferences.Close();
        _game.HasFullDisk = false;
        Preferences.Open(_folder);
        Preferences.Flush();
        Assert.Empty(States());
        Preferences.Set("gems", 5);
        _game.Run(1.1f);
        Assert.Equal(["gems"], Written("gems").Keys);
    }

    [Fact]
    public void What_changes_while_the_disk_writes_is_written_next()
    {
        Play(1);
        var late = new Thread(Preferences.Flush);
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
        Assert.Equal([2, 3], Coins());
    }

    [Theory]
    [InlineData("playing")]
    [InlineData("stuck in the window system")]
    [InlineData("minimised")]
    public void Others_put_in_what_they_keep_back_before_anything_is_written(string how)
    {
        var asked = 0;
        Loop.SaveNow += Pay;
        Preferences.Set("before there is a folder", 1);
        _game.Run(10);
        Preferences.Open(_folder);
        Preferences.Set("paid", 0);
        Preferences.Flush();
        if (how == "minimised") Loop.SetPaused(true);
        Preferences.Set("word used", 1);
        if (how == "playing") _game.Run(1.1f);
        else _game.Clock.Advance(TimeSpan.FromSeconds(how == "minimised" ? 1.1 : 6.1));
        Assert.Equal(["paid", "word used"], Written("word used").Where(static v => v.Value is 1).Select(static v => v.Key));
        _game.Run(30);
        Loop.SaveNow -= Pay;
        Assert.Equal(how == "stuck in the window system" ? 2 : 1, asked); // and then they are left in peace

        void Pay() => Preferences.Set("paid", ++asked);
    }

    [Fact]
    public void Half_a_frame_is_never_written()
    {
        Preferences.Open(_folder);
        using (Loop.FrameLock.EnterScope())
        {
            Preferences.Set("paid", 1);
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
    public void Whoever_leaves_the_game_finds_all_as_it_was(bool ends)
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 1);
        if (ends) Loop.Quit();
        else Loop.SetFocus(false);
        Assert.Equal([1], Coins());
    }

    [Fact]
    public void While_locked_nothing_is_written()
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
    public async Task Who_closes_or_begins_anew_waits_for_a_write_on_another_thread()
    {
        Preferences.Open(_folder);
        var ended = false;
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
            Volatile.Write(ref ended, true); // or they would write through all later tests
        }
        await Task.WhenAll(writers); // throws what a writer threw
        var games = States().GroupBy(static f => StateFile.At(f)!.Name!.Value.Start,
            static f => SavedFiles.Read(f).GetValueOrDefault("game"));
        Assert.All(games, static g => Assert.InRange(g.OfType<int>().Distinct().Count(), 0, 1)); // none has anything of another one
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

    /// <summary>What happens while a start waits for a file.</summary>
    private void WhileWaiting(Action happens) => SavedStates.WaitBeforeRetry = () =>
    {
        _game.Clock.Advance(TimeSpan.FromSeconds(0.25));
        happens();
    };

    private void Play(int coins, string village = "v")
    {
        Preferences.Open(_folder);
        Save(coins, village);
    }

    /// <summary>As much of a village, which can't be packed into nothing.</summary>
    private static string Text(int length) => new([.. new Random(1).GetItems("abcdefgh".ToCharArray(), length)]);

    private static void Save(int coins, string village)
    {
        Preferences.Set("coins", coins);
        Preferences.Set("village", village);
        Preferences.Flush();
    }

    private string[] States(string? folder = null) => SavedFiles.In(folder ?? _folder);

    private string Latest() => States()[^1];

    private int[] Coins() => [.. States().Select(static f => (int)SavedFiles.Read(f)["coins"])];

    /// <summary>What the latest state holds as soon as it holds this key: the disk has a time of its own.</summary>
    private IReadOnlyDictionary<string, object> Written(string key)
    {
        SpinWait.SpinUntil(() => SavedFiles.ReadLatest(_folder).ContainsKey(key), TimeSpan.FromSeconds(30));
        return SavedFiles.ReadLatest(_folder);
    }
}
