/*
 * Loads saves of older versions into a headless game and compares the village with what the save
 * contains. Open puts the text of a save into the preferences, and Start restarts the game and
 * waits until the village has loaded, so Open has to come first. Several tests start twice,
 * because the village must also survive being loaded again. Save migrations are registered
 * statically and are removed in Dispose.
 */
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>Saves of older versions open in the current version of the game.</summary>
public sealed class OldSavesTests : IDisposable
{
    private readonly HeadlessGame _game = new("2027-05-02 12:00");

    public OldSavesTests()
    {
        VillageGame.SetUp();
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
    }

    /// <summary>Names of the save files. Each file comes from the last version before a change in the format of a saved record.</summary>
    public static TheoryData<string> SaveFiles => [.. Directory.GetFiles(Folder).Select(static f => Path.GetFileName(f))];

    private static string Folder => Path.Combine(AppContext.BaseDirectory, "Core", "Saves");

    /// <summary>
    /// Higher than the running version, so that a migration registered for it also applies to saves
    /// that this version has just written.
    /// </summary>
    private static string NextVersion => App.Version + ".1";

    private static MainSceneController MainScene => Scenes.Find<MainSceneController>()!;

    public void Dispose()
    {
        Preferences.Close();
        // Both migrations are removed whichever test has run, since one left behind would convert
        // the saves of later tests.
        SaveMigrations.Remove<MainSceneDataEntity>(MainSceneDataController.RecordId, NextVersion, ReplaceBenchesWithTents);
        SaveMigrations.Remove<MainSceneDataEntity>(MainSceneDataController.RecordId, NextVersion, Fail);
        _game.Dispose();
    }

    [Theory]
    [MemberData(nameof(SaveFiles))]
    public void A_village_of_an_older_version_opens_with_all_buildings_and_neighbours(string file)
    {
        // The expected numbers are read from the save itself before the game starts, and don't
        // pass through the game's own loading.
        var values = Open(file);
        using var village = Record("MainSceneDataEntity");
        using var roster = Record("CharactersSavedData");
        var buildings = village.RootElement.GetProperty("_placedBuildingsSaveData").GetArrayLength();
        var areas = village.RootElement.GetProperty("_gridAreasSaveData").EnumerateArray()
            .Count(static a => a.GetProperty("_unlockingState").GetInt32() == (int)UnlockingState.UNLOCKED);
        var neighbours = roster.RootElement.GetProperty("savedCharacters").GetArrayLength();
        var (coins, gems) = (int.Parse(Value("Currency", "Coins"), null), int.Parse(Value("Currency", "Gems"), null));
        // The second round shows that nothing is lost or doubled when the village is loaded once
        // more.
        for (var start = 1; start <= 2; start++)
        {
            Start();
            Assert.InRange(CurrencyManager.Data.Gems, gems, gems + 1); // a neighbour may bring a gem after sleeping, or coins after work
            Assert.InRange(CurrencyManager.Data.Coins, coins, coins + 50);
            Assert.Equal((buildings, neighbours, areas),
                (MainScene.PlacedBuildings.Count, CharactersManager.Instance!.CharactersInScene.Count,
                GridController.Instance.GridAreas.Count(static a => a.IsUnlocked)));
        }

        // Variables are stored under an ID made from collection and name. A missing one stops the
        // test here.
        string Value(string collection, string name) =>
            values.Find(v => v.IdVariable == SaveManager.SaveScritableFile.GetVariableID(collection, name))!.value!;
        // A record is JSON text within the value of a variable, so it is parsed a second time.
        JsonDocument Record(string name) => JsonDocument.Parse(Value("MainScene", name));
    }

    [Fact]
    public void An_old_save_keeps_its_harvests_and_active_buildings_and_found_rewards()
    {
        Open("1.1.0.json");
        // saves that the player has already found the hidden parcel
        SaveManager.SetPersistentVariable(Guid.Parse("02e40330-34c9-489c-a0cf-b1ddff364cce"), true);
        Start();
        // In order: harvests, gem claims, active buildings and hidden rewards left in Area_03. The
        // last is 0 because the parcel was marked as found before the start.
        Assert.Equal((19, 8, 3, 0), (Scenes.Find<SpecialBuildingHarvestable>()!.TotalClaimedTimes,
            Scenes.Find<SpecialBuildingGemClaim>()!.TotalClaimedTimes,
            Scenes.FindAll<ActivableBuilding>().Count(static b => b.IsActived), Scenes.FindAll<HiddenReward>()
                .Count(static f => f.Area == "Area_03")));
    }

    [Fact]
    public void Areas_saved_by_the_first_version_get_their_current_names()
    {
        Open("1.0.0.json");
        for (var start = 1; start <= 2; start++)
        {
            Start();
            Assert.Equal(["vado.tree 0 0", "lumberjack.building 3 0", "carrots.specialbuilding 3 4", "bench.rest 4 0"],
                MainScene.PlacedBuildings.Select(static b => $"{b.MySaveData.DataId} {b.MySaveData.Coord.x} {b.MySaveData.Coord.y}"));
            Assert.Equal("Area_02", GridController.Instance.GridAreas.Single(static a => a.IsUnlocked).Id);
            // Areas are not unlocked in the order of their numbers: Area_02 is open here and
            // Area_01 comes next.
            Assert.Equal("Area_01", GridAreas_StateController.Instance.GetNextAreaToUnlock()!.Id);
        }
    }

    [Fact]
    public void A_save_migration_also_converts_earlier_states_of_the_save()
    {
        Preferences.Open(App.PersistentFolder);
        // The constructor set both values before this folder was opened, so they are set again for
        // it.
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
        Open("1.0.0.json");
        Start();
        Preferences.Flush();
        // Added after a start and a flush, so the migration meets a village that has already been
        // stored in the current format.
        SaveMigrations.Add<MainSceneDataEntity>(MainSceneDataController.RecordId, NextVersion, ReplaceBenchesWithTents);
        // In the second round no bench is left to replace, and the village must stay as it is.
        for (var start = 1; start <= 2; start++)
        {
            Start();
            Assert.Equal(["vado.tree", "lumberjack.building", "carrots.specialbuilding", "tent.rest"],
                MainScene.PlacedBuildings.Select(static b => b.MySaveData.DataId));
        }
    }

    [Fact]
    public void The_village_opens_even_if_a_save_migration_fails()
    {
        Open("1.0.0.json");
        _game.Expect("keeps its old format");
        // Fail empties the list of buildings before it throws. The four buildings below show that
        // the half-finished change is dropped.
        SaveMigrations.Add<MainSceneDataEntity>(MainSceneDataController.RecordId, NextVersion, Fail);
        Start();
        Assert.Equal(4, MainScene.PlacedBuildings.Count);
    }

    /// <summary>
    /// The player starts the game on a new computer, and then copies an old village into the save folder. The village must open, although
    /// the first start has written newer saves there.
    /// </summary>
    [Fact]
    public void An_old_save_opens_even_if_newer_saves_are_in_its_folder()
    {
        var home = Path.Combine(App.PersistentFolder, "home");
        // The order matters: home comes first and receives the old village, and the persistent
        // folder stays open for the starts that follow.
        foreach (var folder in (string[])[home, App.PersistentFolder])
        {
            Preferences.Open(folder);
            Preferences.Set("PlayerAge", 30);
            Preferences.Set("HasShownGDPR", 1);
            if (folder == home) Open("1.1.0.json");
        }
        // Two runs of 60 seconds leave newer saves in the folder that the old village is copied
        // into later.
        for (var attempt = 1; attempt <= 2; attempt++)
        {
            _game.Restart();
            _game.Run(60);
            Preferences.Open(App.PersistentFolder);
        }
        // The preferences are closed while files are copied and opened afterwards, so that the
        // copied saves are read from the disk.
        Preferences.Close();
        // This form of File.Copy throws if the target exists, so the old files must not share a
        // name with the newer ones.
        foreach (var file in SavedFiles.In(home)) File.Copy(file, Path.Combine(App.PersistentFolder, "saves", Path.GetFileName(file)));
        Preferences.Open(App.PersistentFolder);
        Start();
        Assert.True(MainScene.PlacedBuildings.Count > 9);
    }

    private static bool Fail(MainSceneDataEntity village)
    {
        // Changes the village before the exception, to imitate a migration that stops halfway.
        village.PlacedBuildingsSaveData.Clear();
        throw new InvalidOperationException("damaged");
    }

    private static bool ReplaceBenchesWithTents(MainSceneDataEntity village)
    {
        var benches = village.PlacedBuildingsSaveData.FindAll(static b => b.DataId == "bench.rest");
        foreach (var bench in benches) bench.DataId = "tent.rest";
        // Reports whether anything was changed; a village without benches gives false.
        return benches.Count > 0;
    }

    private static List<UserVariableBase> Open(string file)
    {
        var path = Path.Combine(Folder, file);
        var text = file.EndsWith(".json", StringComparison.Ordinal) // the first versions saved plain JSON
            ? File.ReadAllText(path) : (string)SavedFiles.Read(path)["CollectionN"];
        // The game gets the save through this preference. The returned list is a separate reading
        // of the same text, for the test to compare with.
        Preferences.Set("CollectionN", text);
        return SaveDocument.Read(text, []);
    }

    private void Start()
    {
        _game.Restart();
        // The scene is checked first, so the manager is not asked before the main scene is active;
        // ?. covers the time without an active scene.
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
    }
}
