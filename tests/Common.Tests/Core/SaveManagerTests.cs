/*
 * Exercises the whole life of saved variables: defaults, delayed writing, type conversion,
 * recovery from damaged text, backups and the conversion of an older format. SaveManager holds the
 * values and writes them as one JSON text under the key CollectionN in Preferences, so many tests
 * set a value, serialize, restart the game and read the value back. Tests that need earlier states
 * of the save also open Preferences on the persistent folder and close it at the end. Texts given
 * to Expect are announced before the step that logs them.
 */
namespace Fernhallow.Tests;

public sealed class SaveManagerTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of this class for each test case, and field initialisers run
    /// before the constructor body, so the game exists by the time the content is registered.
    /// </summary>
    private readonly HeadlessGame _game = new();

    public SaveManagerTests() => GameSetup.RegisterContent();

    public void Dispose() => _game.Dispose();

    private sealed class Record
    {
        /// <summary>
        /// The default of 3 differs from the 8 and 9 used below, so a record that was merely
        /// constructed anew can't pass for one that was read from the save.
        /// </summary>
        public int count = 3;
    }

    [Fact]
    public void A_variable_without_a_saved_value_has_its_default_value()
    {
        // The default in the variable table, 5, wins over the 7 passed by the caller. The caller's
        // value counts only for a variable that the table doesn't have, as in the next line.
        Assert.Equal(5, SaveManager.GetPersistentVariable("Requests", "RemainingRestingGems", 7));
        Assert.Equal(7, SaveManager.GetPersistentVariable("Requests", "Unknown", 7));
        Assert.Null(new PersistentVariable<Record>("55b5d14c-a040-4688-b69f-983cd55e35a8", "Quests", "TrackedQuests").Value);
        Assert.Equal(DateTime.MinValue, SaveManager.GetPersistentVariable<DateTime>("MainScene:SafeBox"));
        // Reading defaults must not store them, so the saved text is still an empty list.
        Assert.Equal("[]", Preferences.GetText("CollectionN"));
    }

    [Fact]
    public void Values_are_saved_after_3_seconds_without_a_change_and_after_10_seconds_at_most()
    {
        SaveManager.SetPersistentVariable("Currency", "Coins", 10);
        Assert.Equal(10, SaveManager.GetPersistentVariable("Currency:Coins", 0));
        // The wait is split around the limit: after 2.9 seconds nothing may be written, and after
        // 3.1 seconds in total the 10 must be there.
        _game.Run(2.9f);
        Assert.Equal("[]", Preferences.GetText("CollectionN"));
        _game.Run(0.2f);
        Assert.Contains("\"value\":\"10\"", Preferences.GetText("CollectionN"));

        // A change in every second means that 3 quiet seconds never pass, so only the limit of 10
        // seconds can cause a save. That limit is reached around the tenth or eleventh round,
        // hence the values 900 to 1100.
        for (var i = 1; i <= 11; i++)
        {
            SaveManager.SetPersistentVariable("Currency", "Coins", i * 100);
            _game.Run(1);
        }
        Assert.Matches("\"value\":\"(900|1000|1100)\"", Preferences.GetText("CollectionN"));

        for (var i = 1; i <= 12; i++) // values are also saved while the clock is set back
        {
            SaveManager.SetPersistentVariable("Currency", "Coins", i * 10_000);
            // The step back of 30 hours falls in the middle of a run of changes. A delay measured
            // by that clock alone would then seem to last for more than a day.
            if (i == 5) _game.Clock.Advance(TimeSpan.FromHours(-30));
            _game.Run(1);
        }
        // Four zeros at the end after at least one other digit occur only in values of this loop.
        // The values of the loop before, such as 1000, can't match.
        Assert.Matches("\"value\":\"[0-9]+0000\"", Preferences.GetText("CollectionN"));
    }

    [Fact]
    public void Every_read_of_a_saved_record_returns_a_new_object()
    {
        var handle = new PersistentVariable<Record>("55b5d14c-a040-4688-b69f-983cd55e35a8", "Quests", "TrackedQuests")
        { Value = new Record { count = 8 } };
        // This changes only the copy that the getter returned. To save a change, the record has to
        // be assigned to Value again.
        handle.Value!.count = 9;
        Assert.Equal(8, handle.Value!.count);
        // The same handle must work after the restart, when the record comes from the saved text.
        _game.Restart();
        Assert.Equal(8, handle.Value!.count);
    }

    [Fact]
    public void An_integer_variable_accepts_a_decimal_number_but_no_date_or_record()
    {
        // The first text belongs to the date and the record written to Coins, the second to the
        // unknown variable Nothing and the third to the number written to SaveDate.
        _game.Expect("Invalid Cast in Coins!!!");
        _game.Expect("Dont exist");
        _game.Expect("Invalid Cast in SaveDate!!!");
        SaveManager.SetPersistentVariable("System", "Level", 2.5f);
        // The text keeps its fraction although Level is an integer variable. Conversion to a whole
        // number is left to the read.
        Assert.Equal("2.5", SaveManager.GetPersistentVariableBase("System", "Level")!.Value);
        SaveManager.SetPersistentVariable("System", "SaveDate", 2.5f); // the text "2.5" must not be read as a date
        Assert.False(SaveManager.GetPersistentVariableBase("System", "SaveDate")!.saved);
        SaveManager.SetPersistentVariable("Currency", "Coins", DateTime.MinValue);
        SaveManager.SetPersistentVariable("Currency", "Coins", new Record());
        SaveManager.SetPersistentVariable("Currency", "Nothing", 1);
        // The result is the table's default of 0, not the caller's 1 and not a remnant of the
        // refused writes.
        Assert.Equal(0, SaveManager.GetPersistentVariable("Currency", "Coins", 1));
    }

    [Fact]
    public void A_decimal_number_in_an_integer_variable_loses_only_its_fraction()
    {
        SaveManager.SetPersistentVariable("Currency", "Coins", 7);
        // Writes at once instead of after the 3 second delay, so that the restart finds the 7 in
        // the save.
        SaveManager.SerializeIfDirty();
        _game.Restart(); // from now on, the game could go back to the state with 7 coins, which would be wrong
        SaveManager.SetPersistentVariable("Currency", "Coins", 12.5f);
        _game.Expect("can't be read as a whole");
        Assert.Equal(12, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        // By default, .NET formats a float of this size with an exponent, as 2E+07, which a plain
        // integer parse rejects. The read has to understand that form too.
        SaveManager.SetPersistentVariable("Currency", "Coins", 2e7f);
        Assert.Equal(20_000_000, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        SaveManager.SetPersistentVariable("Currency", "Gems", 12.7f); // unlike the coins, this value is not read before the restart
        SaveManager.SerializeIfDirty();
        _game.Restart();
        Assert.Equal(20_000_000, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        // 12.7 becomes 13 while 12.5 became 12 above. Both agree with rounding to the nearest
        // whole number, where a half goes to the even neighbour, and not with cutting off the
        // fraction.
        Assert.Equal(13, SaveManager.GetPersistentVariable("Currency", "Gems", 0));
        // A fraction must not count as damage, because the game would then fall back to the
        // earlier state with 7 coins.
        Assert.DoesNotContain(_game.Lines, static l => l.Text.Contains("The save is damaged", StringComparison.Ordinal));
    }

    [Fact]
    public void An_unreadable_save_is_replaced_by_the_previous_state()
    {
        Preferences.Open(App.PersistentFolder);
        SaveManager.SetPersistentVariable("Currency", "Coins", 77);
        SaveManager.SerializeIfDirty();
        // Puts the state with 77 coins on the disk before the current text is spoiled, so that
        // there is something to fall back to.
        Preferences.Flush();
        // The text ends inside its first record, so it isn't valid JSON.
        Preferences.Set("CollectionN", "[{\"value\":\"1\"");
        _game.Expect("The save is damaged");
        _game.Restart(killed: true);
        Assert.Equal(77, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Preferences.Close();
    }

    [Fact]
    public void An_unreadable_village_is_reported_once_and_all_its_files_are_kept()
    {
        _game.Expect("so is every other state");
        _game.Expect("The save is damaged");
        Preferences.Open(App.PersistentFolder);
        // Several evenings leave more than one state to fall back to. None of these normal starts
        // may show a message.
        for (var evening = 1; evening <= 3; evening++)
        {
            SaveManager.SetPersistentVariable("Currency", "Coins", evening);
            Assert.Equal("", Start());
        }
        Preferences.Close();
        var files = SavedFiles.In(App.PersistentFolder);
        // Every saved file is spoiled, so no earlier state can stand in for the current one.
        foreach (var file in files) File.WriteAllText(file, "It was there once.");

        // The message must name the folder, so that the player can find the files that were kept.
        Assert.Contains(App.PersistentFolder, Start(), StringComparison.Ordinal);
        SaveWipe.Run(); // the player starts a new village, for which the game calls this method
        for (var evening = 1; evening <= 3; evening++)
        {
            // The message must not come back at later starts. The coins set in one round are
            // written by Start in the next.
            Assert.Equal("", Start());
            SaveManager.SetPersistentVariable("Currency", "Coins", 5);
        }
        Preferences.Close();
        // Checks that no file name from before has disappeared. New files may have been added.
        Assert.Empty(files.Except(SavedFiles.In(App.PersistentFolder)));
    }

    /// <returns>The startup message for the player, or an empty text.</returns>
    private string Start()
    {
        // Error output is redirected for the whole start and put back afterwards. Pending values
        // are serialized first, because Open and Restart then load the state that the next evening
        // would find.
        var (before, message) = (Console.Error, new StringWriter());
        Console.SetError(message);
        SaveManager.SerializeIfDirty();
        Preferences.Open(App.PersistentFolder);
        _game.Restart();
        SaveManager.Initialize();
        Console.SetError(before);
        return message.ToString();
    }

    /// <summary>Characters such as emoji are saved as surrogate pairs, two codes of 16 bits.</summary>
    [Theory]
    [InlineData("\\uDE00", "\\u1E00", "A\uFFFD\u1E00\uFFFD\\uD83Dz")]
    [InlineData("\\uD83D\\uDE00", "\\uD83D", "A\uFFFD\uFFFD\\uD83Dz")]
    [InlineData("\\uD83D\\uDE00", "\\uDE00\\uD83D", "A\uFFFD\uFFFD\uFFFD\\uD83Dz")]
    [InlineData("IdVariable", "IdVari\\uD83D", "0.6")] // the variable is lost, so it has the default of the table
    public void A_broken_surrogate_pair_damages_only_its_own_character(string whole, string half, string name)
    {
        SaveManager.SetPersistentVariable("Currency", "Coins", 77);
        // The emoji is the character to be damaged. The replacement character and the literal
        // backslash text after it look like damage or an escape, but must come through unchanged.
        SaveManager.SetPersistentVariable("User", "CurrentVersion", "A\U0001F600\uFFFD\\uD83Dz");
        SaveManager.Serialize();
        // The last match is taken because the version stands behind the coins in the save. In the
        // first case only the second half of the emoji is replaced, so the lone first half becomes
        // U+FFFD and U+1E00 stays a character of its own.
        var (save, at) = (SaveManager.MakeBackup(), SaveManager.MakeBackup().LastIndexOf(whole, StringComparison.Ordinal));
        // Fails early if the save no longer writes the text in this form, since the test would
        // then damage nothing.
        Assert.True(at > 0);
        Preferences.Set("CollectionN", save[..at] + half + save[(at + whole.Length)..]);
        _game.Expect("The save is damaged");
        _game.Restart(killed: true);
        Assert.Equal(77, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.Equal(name, SaveManager.GetPersistentVariable("User", "CurrentVersion", ""));
    }

    [Fact]
    public void Deleted_values_do_not_return_from_earlier_states_of_the_save()
    {
        Preferences.Open(App.PersistentFolder);
        SaveManager.SetPersistentVariable("Currency", "Coins", 77);
        SaveManager.SerializeIfDirty();
        _game.Restart();
        Assert.Equal(77, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Preferences.DeleteAll();
        SaveManager.RestartCollection();
        // Both the saved text and the variable itself must be empty. A fallback to the state with
        // 77 coins would show in either.
        Assert.Equal(("[]", false), (SaveManager.MakeBackup(), SaveManager.GetPersistentVariableBase("Currency", "Coins")!.saved));
        Preferences.Close();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_backup_is_restored_no_values_of_the_replaced_save_are_left(bool isDiskFull)
    {
        _game.Allow("");
        Preferences.Open(App.PersistentFolder);
        SaveManager.SetPersistentVariable("Currency", "Coins", 50);
        SaveManager.Serialize();
        var backup = SaveManager.MakeBackup();
        SaveManager.SetPersistentVariable("Currency", "Gems", 60);
        SaveManager.Serialize();
        Preferences.Flush(); // writes the gems to the disk, so that a state with 60 gems exists
        _game.Restart();
        Assert.Equal(60, SaveManager.GetPersistentVariable("Currency", "Gems", 0));
        // The disk fills up only now, so the state with 60 gems is already stored and only the
        // writes of the restore can fail.
        _game.HasFullDisk = isDiskFull;
        Assert.True(SaveManager.RestoreBackup(backup));
        // Proves that the simulated fault really took effect. The restore still reports success,
        // and the gems must be gone either way.
        Assert.Equal(isDiskFull, Preferences.IsWriteFailing);
        Assert.False(SaveManager.GetPersistentVariableBase("Currency", "Gems")!.saved);
        Preferences.Close();
    }

    [Fact]
    public void A_valid_backup_replaces_all_values_and_an_invalid_backup_changes_nothing()
    {
        SaveManager.SetPersistentVariable("Currency", "Coins", 50);
        SaveManager.Serialize();
        var backup = SaveManager.MakeBackup();
        SaveManager.SetPersistentVariable("Currency", "Coins", 60);
        _game.Expect("The backup isn't a valid save");
        Assert.False(SaveManager.RestoreBackup("{\"no\":"));
        Assert.False(SaveManager.RestoreBackup(""));
        // The 60 was never serialized, so this also shows that a rejected backup leaves unsaved
        // values in memory alone.
        Assert.Equal(60, SaveManager.GetPersistentVariable("Currency", "Coins", 0));

        var restored = false;
        SaveManager.OnSaveRestoreBackUp += () => restored = true;
        Assert.True(SaveManager.RestoreBackup(backup));
        Assert.True(restored);
        Assert.Equal(50, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        // After the restore, an object of the old game may still write a value before it is destroyed. This must not change the backup.
        SaveManager.SetPersistentVariable("Currency", "Coins", 60);
        SaveManager.Serialize();
        Assert.Equal(backup, Preferences.GetText("CollectionN"));
    }

    [Theory]
    [InlineData("10", VarOperations.Addition, "5", "15")]
    [InlineData("-7", VarOperations.Modulus, "3", "-1")]
    [InlineData("10", VarOperations.Floor, "2", "3")]
    [InlineData("5", VarOperations.Division, "0", "-2147483648")]
    [InlineData("0", VarOperations.Division, "0", "0")]
    [InlineData("5", VarOperations.Negation, "", "-5")]
    [InlineData("5", VarOperations.Reset, "", "0")]
    [InlineData("5", VarOperations.Assign, "12", "12")]
    public void Saved_numbers_can_be_changed_with_arithmetic_operations(string before, VarOperations operation, string operand,
        string after)
    {
        // The less obvious cases: -7 modulo 3 is -1, as the remainder takes the sign of the first
        // number; Floor of 10 and 2 is 3, so it isn't whole-number division; dividing 5 by zero
        // gives the smallest int and 0 by zero gives 0, without an exception.
        var variable = SaveManager.GetPersistentVariableBase("Currency", "Coins")!;
        variable.Value = before;
        var change = new SaveManager.OperationOnVariable { idVariable = variable.idVariable, operation = operation, value = operand };
        Assert.True(SaveManager.VariablesAssimilation([change]));
        Assert.Equal(after, variable.Value);
    }

    [Fact]
    public void Variables_can_be_found_by_a_part_of_their_name()
    {
        // Case is ignored with either value of the flag: "currency" finds Currency here, and "co"
        // finds Coins in the next line.
        Assert.Equal(["Currency:Coins", "Currency:Gems"], SaveManager.GetPersistentVariableMatchWith("currency", false));
        Assert.Equal(["Currency:Coins"], SaveManager.GetPersistentVariableMatchWith("Currency:co", true));
        // Other variables, such as Currency:Gems, contain this text too, so the test asks only
        // that this one is among the results.
        Assert.Contains("Requests:RemainingRestingGems", SaveManager.GetPersistentVariableMatchWith("gems", false));
    }

    [Fact]
    public void A_save_in_the_first_format_is_converted_once()
    {
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!.idVariable;
        // Builds a table in the first format, in which the entry Acorns of the collection Money
        // carries the id of today's Coins.
        OldSave Table(string? value, string? id) => new()
        {
            DataBase = new OldSave.Database
            {
                m_keys = ["Money"],
                m_values = [new OldSave.MValue
                {
                    Collection = new OldSave.Collection
                        { m_keys = ["Acorns"], m_values = [new OldSave.MValue2 { defaultData = value, idData = id }] },
                }],
            },
        };
        Resources.Register("SaveManager/Collections", () => Table("0", coins));
        // The old save has the value 12 but no id. The conversion has to look up Money and Acorns
        // in the registered table to learn that the value belongs to Coins.
        Preferences.Set("Collection",
            "{\"dataBase\":{\"m_keys\":[\"Money\"],\"m_values\":[{\"Collection\":{\"m_keys\":[\"Acorns\"],\"m_values\":[{\"Type\":0,\"defaultData\":\"12\"}]}}]}}");
        _game.Restart();
        Assert.Equal(12, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.Contains("\"12\"", Preferences.GetText("CollectionN"));
        // False means that there is nothing left to convert. RestoreOldSave makes the old save
        // eligible again, so the next check returns true.
        Assert.False(SaveManager.CheckCollection());
        SaveManager.RestoreOldSave();
        Assert.True(SaveManager.CheckCollection());
        Preferences.Delete("Collection");
    }

    [Fact]
    public void Every_variable_has_a_unique_id_and_name_and_a_readable_default()
    {
        var table = SaveManager.GetSaveFileDefinition()!;
        // An empty table would pass the checks for duplicates below, so its size is checked first.
        Assert.True(table.Variables.Count > 90);
        Assert.Equal(table.Variables.Count, table.Variables.Select(v => v.IdVariable).Distinct().Count());
        Assert.Equal(table.Variables.Count, table.Variables.Select(v => v.FullPath).Distinct().Count());
        // The result is ignored: a default that can't be read is expected to throw, and Assert.All
        // reports each variable that does.
        Assert.All(table.Variables, v => v.GetDefaultValue());
    }
}
