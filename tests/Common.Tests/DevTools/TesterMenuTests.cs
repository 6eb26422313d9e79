/*
 * Composes the cheats menu in a headless game and operates it as a tester would. The constructor
 * spawns the services, unlocks the device, then spawns the menu and makes it interactable, in that
 * order. Open, Click and Press find controls by section name, label or object name and step the
 * game afterwards, so that the next lookup sees the updated menu. The tests that restart the game
 * don't use _menu: they open a menu through Zelt and find its parts with Scenes.
 */
namespace Fernhallow.Tests;

/// <summary>Uses the testers' menu through its buttons and fields.</summary>
public sealed class TesterMenuTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly CheatsManager _tools = new();
    private readonly CheatsController _menu;

    public TesterMenuTests()
    {
        GameSetup.Register();
        _game.Spawn(new SceneObject("services") { Components = { new Zelt { cheatsManager = _tools }, _tools, new HttpRequestCore() } });
        _game.Step();
        // Counting a use of this code is what makes CheatsManager.SHDB available, which the
        // snapshot section depends on, so it happens before the menu is composed.
        _tools.AddCheatUses("ñmaketester");
        var menu = CheatsController.Compose(openScenes: static () => { });
        menu.Active = true;
        _game.Spawn(Ui.Canvas("Menu", 1, menu));
        _menu = menu.Get<CheatsController>()!;
        _game.Step();
        menu.Get<Group>()!.Interactable = true; // enables the menu, as the end of its opening animation does
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_changed_variable_is_written_only_when_its_own_collection_is_saved()
    {
        var (coins, name) = (Variable("Currency", "Coins"), Variable("User", "Name"));
        var date = Variable("User", "Date");
        Open("Variables");
        Click("User");
        // markAsChanged only notes the new value in the row. The save keeps its old value until
        // the collection is saved.
        Rows<VariableUIElement>().Single(r => r.Variable == name).markAsChanged("Ann");
        var day = Rows<VariableUIElement>().Single(r => r.Variable == date);
        // The first paste is no date and the second is, so a rejected text must not block a later
        // valid one.
        App.Clipboard = "no date";
        Press(day, "Paste");
        App.Clipboard = "2024-03-07 09:05:12.005";
        Press(day, "Paste");
        Click("< Return");
        Click("Currency");
        Rows<VariableUIElement>().Single(r => r.Variable == coins).markAsChanged("77");
        // The page of Currency is open, so this writes the coins. The name changed on the page of
        // User is still pending and stays empty until the second save.
        Click("Save changes");
        Assert.Equal(("77", ""), (coins.Value, name.Value));
        Click("Save changes");
        // The date is stored without leading zeros, except in the milliseconds: 09:05:12.005
        // becomes 9:5:12.005. The next line checks that this form is read back as the same moment.
        Assert.Equal(("Ann", "2024-3-7 9:5:12.005"), (name.Value, date.Value));
        Assert.Equal(new DateTime(2024, 3, 7, 9, 5, 12, 5), date.GetValue<DateTime>());
    }

    [Fact]
    public void A_command_gets_the_typed_arguments_and_its_fields_are_cleared()
    {
        Open("Methods");
        Click(nameof(TestCheatsDefinition));
        var row = Rows<MethodUIElement>().First(static r => r.Parameters.Count > 1);
        row.OnClickOption();
        var (number, text) = (row.Parameters[0].noBoolParameter!, row.Parameters[1].noBoolParameter!);
        text.Value = "hello";
        foreach (var typed in (string[])["-", "7"]) // "-" is no number, so the command is only called for "7"
        {
            // On the second pass this shows that the refused "-" didn't clear the other field.
            // Only a command that was really called resets its fields, to 0 and to an empty text.
            Assert.Equal("hello", text.Value);
            number.Value = typed;
            if (typed == "7") _game.Expect("AAA with parameters int: 7, string: hello");
            Press(row, "Apply");
        }
        Assert.Equal(("0", ""), (number.Value, text.Value));
    }

    [Fact]
    public void A_menu_that_is_opened_twice_is_shown_once()
    {
        _game.Restart();
        _game.Run(0.5f);
        // No step lies between the two calls, so the second has to notice a menu that was
        // requested in the same frame.
        Zelt.CheatsManager!.OpenCheatsMenu();
        Zelt.CheatsManager.OpenCheatsMenu();
        Assert.Equal(1, Zelt.PopUp!.NavigationStackCount);
        Assert.Single(Scenes.FindAll<CheatsController>());
    }

    [Fact]
    public void A_clock_that_was_set_ahead_is_reset_when_the_clock_page_reopens_or_the_scene_reloads()
    {
        _game.Restart();
        _game.Run(0.5f);
        var clock = OpenClock();
        // The warning must be present and must also fit into its label.
        Assert.Contains(clock.Owner.GetBelow<Label>(),
            static l => l.Text.EndsWith("A reload, or opening this page anew, puts it right.", StringComparison.Ordinal)
                && !l.IsCutOff);
        SetAhead(clock);
        // Closing the menu leaves the clock ahead. It is OpenClock, called next, that finds it
        // back at 0.
        Zelt.PopUp!.PopNavigationItem();
        _game.Run(0.5f);
        Assert.Equal(25, HoursAhead());
        SetAhead(OpenClock());
        Tap(Scenes.Find<TimeCheatsUISection>()!.resetTimeButton);
        Assert.Equal(0, HoursAhead());
        // The fields still hold one day and one hour after the reset, so this button sets the
        // clock ahead by 25 hours again without new input.
        Tap(Scenes.Find<TimeCheatsUISection>()!.overwriteTimeButton);
        Assert.Equal(25, HoursAhead());
        Tap(Scenes.Find<TimeCheatsUISection>()!.reloadSceneButton);
        _game.Run(0.5f);
        Assert.Null(Scenes.Find<TimeCheatsUISection>());
        Assert.Equal(0, HoursAhead());

        // Opens the menu and selects the clock page. Its assertion proves the reset on opening: on
        // the second call the clock was 25 hours ahead just before.
        TimeCheatsUISection OpenClock()
        {
            Zelt.CheatsManager!.OpenCheatsMenu();
            _game.Run(0.5f);
            var menu = Scenes.Find<CheatsController>()!;
            menu.sectionsDropdown.Value = menu.sections.Select(static s => s.name).ToList().IndexOf("Time");
            _game.Step();
            Assert.Equal(0, HoursAhead());
            return Scenes.Find<TimeCheatsUISection>()!;
        }

        // One day and one hour make 25 hours.
        void SetAhead(TimeCheatsUISection clock)
        {
            (clock.daysInputField.Value, clock.hoursInputField.Value) = ("1", "1");
            Tap(clock.overwriteTimeButton);
            Assert.Equal(25, HoursAhead());
        }

        // Taps the button's position on the screen instead of calling Click, so the press takes
        // the way of real input.
        void Tap(Button button)
        {
            _game.Tap(button.Owner.Transform.WorldPosition);
            _game.Step();
        }

        // The results are compared exactly, which works because the game's clock doesn't move
        // between the two readings.
        static double HoursAhead() => (NTimeManager.CurrentTime - VedadoTime.Now).TotalHours;
    }

    [Fact]
    public void A_snapshot_is_selected_when_it_is_expanded_and_gets_a_number_when_it_is_shared()
    {
        Open("Snapshots");
        Click("Take one now");
        // Gives the second snapshot a later time than the first.
        _game.Clock.Advance(TimeSpan.FromSeconds(5));
        Click("Take one now");
        foreach (var row in Rows<SnapshotUIElement>()) row.OnClickOption();
        // Expanding the second row closes the first, but both stay selected: opening is exclusive
        // and selecting is not.
        Assert.Equal([(false, true), (true, true)], Rows<SnapshotUIElement>().Select(static r => (r.IsOpen, r.selected.Value)));
        Assert.Null(Find("Go there"));
        Rows<SnapshotUIElement>()[1].OnClickOption();
        Click("Share");
        var section = _menu.Owner.GetBelow<SnapshotCheatsUISection>()[0];
        // The upload takes several frames, so the game runs on until the answer is shown.
        StandInServer.Await(_game, () => section.Warning.message.Text.StartsWith("The snapshot was uploaded", StringComparison.Ordinal));
        Assert.Equal("The snapshot was uploaded successfully\nSnapshot server ID: 100000", section.Warning.message.Text);
        Assert.Equal("Snapshots: 1", section.totalSnapshots.Text);
        Click("OK");
        section.idToDownload.Value = "100000";
        // The snapshot with this number is still on the device, so the menu names the existing
        // one. Its button reads "Ok", while the one after the upload reads "OK", and Find
        // distinguishes them.
        Click("Download");
        Assert.StartsWith("The snapshot 100000 already exist with the name ", section.Warning.message.Text);
        Click("Ok");
        Click("Settings");
        Click("Kinds");
        section.checks.GetBelow<Toggle>()[2].Value = false; // hides the snapshots that were taken in this menu
        Assert.Empty(Rows<SnapshotUIElement>());
    }

    private static VariableBase Variable(string collection, string name) => SaveManager.GetPersistentVariableBase(collection, name)!;

    /// <summary>
    /// Selects a section by its position in the menu's list. A name that isn't listed gives index
    /// -1.
    /// </summary>
    private void Open(string section)
    {
        _menu.sectionsDropdown.Value = _menu.sections.Select(static s => s.name).ToList().IndexOf(section);
        _game.Step();
    }

    private IReadOnlyList<T> Rows<T>() where T : ExpandableRow => _menu.Owner.GetBelow<T>();

    /// <summary>
    /// Returns the first button whose first label starts with the text, or null. Since a prefix is
    /// enough, a short text can match an earlier button than the intended one. Buttons without a
    /// label are skipped.
    /// </summary>
    private Button? Find(string text) =>
        _menu.Owner.GetBelow<Button>()
            .FirstOrDefault(b => b.Owner.GetBelow<Label>() is [var label, ..] && label.Text.StartsWith(text, StringComparison.Ordinal));

    private void Click(string text)
    {
        Find(text)!.Click();
        _game.Step();
    }

    /// <summary>
    /// Searches by object name within one row and includes inactive buttons, so a row needn't be
    /// expanded first. Click, in contrast, searches the whole menu by label.
    /// </summary>
    private void Press(ExpandableRow row, string name)
    {
        row.Owner.GetBelow<Button>(includeInactive: true).First(b => b.Owner.Name == name).Click();
        _game.Step();
    }
}
