/*
 * Exercises the testers' snapshots: making, restoring, removing, importing and comparing saves.
 * The constructor starts a game whose scene holds only the tools and whose preferences mark the
 * device as a tester's. Restoring restarts the game, so the tests go through RestoreSnapshotOf()
 * and RestartGame(), which run a few frames and then initialize the manager of the new scene.
 * While a snapshot is restored, the preference in Original names the file with the tester's own
 * save.
 */
namespace Fernhallow.Tests;

public sealed class SnapshotTests : IDisposable
{
    private const string Original = "SnapShotOriginal";

    private readonly HeadlessGame _game = new();

    public SnapshotTests()
    {
        GameSetup.Register();
        // Each time a snapshot is restored, the game restarts. This is fast, because the scene holds only the testers' tools.
        Scenes.Register("Tools", static () =>
        {
            var tools = new CheatsManager();
            return new SceneObject("tools") { Components = { new Zelt { cheatsManager = tools }, tools } };
        });
        Scenes.SetStartScene("Tools");
        // Has to be set before the restart, so that the new scene finds a tester's device.
        Preferences.Set("CEMS", "{\"ñmaketester\":1}");
        RestartGame();
    }

    /// <summary>
    /// Looked up on each use, because a restart replaces the manager.
    /// </summary>
    private static CheatsManager Manager => Scenes.Find<CheatsManager>()!;
    private static int Coins
    {
        get => SaveManager.GetPersistentVariable<int>("Currency", "Coins", 0);
        set => SaveManager.SetPersistentVariable("Currency", "Coins", value);
    }

    public void Dispose()
    {
        // The start scene is shared by all tests, so the usual ones are set again. Splash.First is
        // last in the list and so is set last.
        foreach (var scene in (string[])[MainGame.Name, Splash.Second, Splash.First]) Scenes.SetStartScene(scene);
        _game.Dispose();
    }

    [Fact]
    public void The_testers_own_save_survives_a_thousand_random_snapshot_actions()
    {
        const int own = 4711;
        // The fixed seed makes a failing run repeatable.
        var random = new Random(7);
        CheatsManager.MaxSnapShots = 6;
        Coins = own;
        CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand);
        for (var step = 0; step < 1000; step++)
        {
            var all = CheatsManager.GetAllSnapShots();
            _game.Clock.Advance(TimeSpan.FromSeconds(random.Next(0, 90)));
            var isRestored = Preferences.Has(Original);
            // Coins change only while a snapshot is restored, so the test itself never alters the
            // tester's own 4711.
            if (isRestored) Coins = random.Next(1000);
            // A 0 restores and a 1 removes a snapshot. The numbers 2 to 5, and a 0 or 1 whose
            // condition isn't met, make a new one.
            switch (random.Next(6))
            {
                case 0 when all.Count > 0:
                    RestoreSnapshotOf(all[random.Next(all.Count)]);
                    break;
                // The snapshot with the tester's own save is spared, since removing it would lose
                // what the test wants to see again.
                case 1 when all.Count > 3 && all[random.Next(all.Count)] is var snapshot
                    && snapshot.Filename != Preferences.GetText(Original):
                    CheatsManager.RemoveSnapshot(snapshot);
                    break;
                default:
                    CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.time);
                    break;
            }
            Assert.All(CheatsManager.GetAllSnapShots(), static s => Assert.NotNull(s.GetJSON()));
            // The list may exceed the limit of 6 a little, but has to stay bounded.
            Assert.True(CheatsManager.GetAllSnapShots().Count <= 9, "The list grows for ever.");
            // Whenever no snapshot is restored, the own save must be back.
            if (!Preferences.Has(Original)) Assert.Equal(own, Coins);
        }
        // The run can end with a snapshot restored. Then the own save is restored first, so that
        // the last check holds in either case.
        if (Preferences.Has(Original))
            RestoreSnapshotOf(CheatsManager.GetAllSnapShots().Single(static s => s.Filename == Preferences.GetText(Original)));
        Assert.Equal((own, false), (Coins, Preferences.Has("SnapShotDateTime")));
    }

    [Fact]
    public void A_new_snapshot_names_the_last_restored_snapshot_as_its_predecessor()
    {
        Coins = 5;
        var first = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!.Filename;
        CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand);
        CheatsManager.currentBranchId = CheatsManager.lastBranchId = 3; // selects a branch that contains no snapshots
        RestoreSnapshotOf(CheatsManager.GetAllSnapShots()[0]);
        var latest = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!;
        var present = CheatsManager.GetAllSnapShots().Single(static s => s.Name == "Present");
        // The snapshot "Present" has no predecessor, as the selected branch was empty. The latest
        // one follows the restored snapshot, not the second one, although that was made later.
        Assert.Equal(("", first), (present.PrevFile, latest.PrevFile));
    }

    [Fact]
    public void A_snapshot_contains_changes_of_records_that_are_not_saved_yet()
    {
        var board = new SavedRecord<DailyTaskSaveData>("b4e74461-937d-4903-9a80-108d5d50147f", static () => new());
        // The record is changed without Change(), so making the snapshot has to collect the new
        // value itself.
        board.Value.NextTaskRefreshDate = "tomorrow";
        Assert.Contains("tomorrow", CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!.GetJSON());
    }

    [Fact]
    public void A_snapshot_keeps_negative_values_and_can_be_restored_despite_invalid_values()
    {
        _game.Expect("The save is damaged"); // the variable "Days" is a number, so it loses the text "many"
        foreach (var (name, value) in new[] { ("Currency:Coins", "-5"), ("User:Days", "many") })
        {
            var variable = SaveManager.GetPersistentVariableBase(name.Split(':')[0], name.Split(':')[1])!;
            // Writes the texts straight into the save, past the typed variables, which would not
            // take "many" for a number.
            SaveManager.SaveScritableFile.SetVariableValue(variable.IdVariable, value);
        }
        var made = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!;
        Coins = 7;
        RestoreSnapshotOf(made);
        // The negative number survives, and the invalid text gives way to the default 0 without
        // stopping the restore.
        Assert.Equal((-5, 0), (Coins, SaveManager.GetPersistentVariable("User", "Days", 0)));
        Coins = -9;
        RestartGame();
        Assert.Equal(-9, Coins);
    }

    [Fact]
    public void A_damaged_snapshot_or_snapshot_list_leaves_the_save_unchanged()
    {
        Coins = 5;
        var made = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!;
        // The snapshot stays in the list, but its file no longer contains a save. Restoring has to
        // give up before it changes the coins or sets Original.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "SnapShots", made.Filename + ".txt"), "no save");
        Manager.RestoreSnapshot(made);
        _game.Step();
        Assert.Equal((5, false), (Coins, Preferences.Has(Original)));

        File.WriteAllText(Path.Combine(App.PersistentFolder, "SHDB.txt"), "{");
        RestartGame();
        Assert.Empty(CheatsManager.GetAllSnapShots());
        // The unreadable list is kept under another name while the game starts with an empty one.
        Assert.True(File.Exists(Path.Combine(App.PersistentFolder, "SHDB.txt.unreadable")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the list of snapshots was deleted by hand
    public void Snapshots_are_moved_aside_when_a_device_no_longer_belongs_to_a_tester(bool hasList)
    {
        CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand);
        if (!hasList) File.Delete(Path.Combine(App.PersistentFolder, "SHDB.txt"));
        // Without this entry, the device is no longer a tester's after the restart.
        Preferences.Delete("CEMS");
        _game.Restart();
        RestartGame();
        Assert.All((string[])["SnapShots", "SnapShotsToAdd"], static f =>
            Assert.False(Directory.Exists(Path.Combine(App.PersistentFolder, f))));
        // The snapshot file is kept in the folder for old ones, even if no list mentions it.
        Assert.Single(Directory.GetFiles(Path.Combine(App.PersistentFolder, "SnapShots.old", "SnapShots")));
    }

    [Fact]
    public void An_imported_snapshot_never_replaces_a_snapshot_of_the_same_name()
    {
        Coins = 5;
        var made = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!;
        var text = made.GetJSON();
        // The file waiting for import has the same name as the existing snapshot but another
        // content. Both have to be in the list afterwards, each with its own text.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "SnapShotsToAdd", made.Filename + ".txt"), "somebody else's");
        CheatsManager.AnalizePublicSnapshotsFolder();
        Assert.Equal([text, "somebody else's"], CheatsManager.GetAllSnapShots().Select(static s => s.GetJSON()));
    }

    [Fact]
    public void The_differences_between_two_snapshots_are_grouped_by_collection()
    {
        Coins = 5;
        var before = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!.GetJSON()!;
        Coins = 7;
        SaveManager.SetPersistentVariable("User", "Days", 3); // the first snapshot doesn't contain this variable
        var after = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!.GetJSON()!;
        var changes = SnapshotCheatsUISection.Compare(before, after);
        // Days is missing in the first snapshot and so counts as 0 there.
        Assert.Equal(["Currency Coins 5 7", "User Days 0 3"],
            changes.SelectMany(static g => g.variables.Select(v => $"{g.collection} {v.name} {v.val1} {v.val2}")).Order());
        // Excluding a group excludes its variables but leaves the other group included.
        changes[0].GroupIncluded = false;
        Assert.Equal((false, true), (changes[0].variables[0].included, changes[1].GroupIncluded));

        // Here the manager is not initialized after the restart, so the normal list is empty,
        // while the editor's list still finds both snapshots.
        _game.Restart();
        Assert.Empty(CheatsManager.GetAllSnapShots());
        Assert.Equal([before, after], CheatsManager.GetAllSnapShotsEditor().Select(static s => s.GetJSON()));
    }

    private void RestoreSnapshotOf(SnapShot snapshotToRestore)
    {
        Manager.RestoreSnapshot(snapshotToRestore);
        // These frames let the restart finish. Only then does Manager find the new scene's
        // manager.
        for (var i = 0; i < 3; i++) _game.Step();
        Manager.Init();
    }

    private void RestartGame()
    {
        _game.Restart();
        for (var i = 0; i < 3; i++) _game.Step();
        Manager.Init();
    }
}
