using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>Saves that players have: each opens in the game of today.</summary>
public sealed class OldSavesTests : IDisposable
{
    private readonly HeadlessGame _game = new("2027-05-02 12:00");

    public OldSavesTests()
    {
        VillageGame.SetUp();
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
    }

    /// <summary>Of each version that has changed a saved form since.</summary>
    public static TheoryData<string> Kept => [.. Directory.GetFiles(Folder).Select(static f => Path.GetFileName(f))];

    private static string Folder => Path.Combine(AppContext.BaseDirectory, "Core", "Saves");

    private static string Tomorrow => App.Version + ".1";

    private static MainSceneController MainScene => Scenes.Find<MainSceneController>()!;

    public void Dispose()
    {
        Preferences.Close();
        SaveMigrations.Remove<MainSceneDataEntity>(MainSceneDataController.RecordId, Tomorrow, LetBenchesBeTents);
        SaveMigrations.Remove<MainSceneDataEntity>(MainSceneDataController.RecordId, Tomorrow, Fail);
        _game.Dispose();
    }

    [Theory]
    [MemberData(nameof(Kept))]
    public void A_village_of_an_older_version_opens_with_everything_and_everybody_in_it(string file)
    {
        var values = Open(file);
        using var village = Record("MainSceneDataEntity");
        using var roster = Record("CharactersSavedData");
        var buildings = village.RootElement.GetProperty("_placedBuildingsSaveData").GetArrayLength();
        var areas = village.RootElement.GetProperty("_gridAreasSaveData").EnumerateArray()
            .Count(static a => a.GetProperty("_unlockingState").GetInt32() == (int)UnlockingState.UNLOCKED);
        var neighbours = roster.RootElement.GetProperty("savedCharacters").GetArrayLength();
        var (coins, gems) = (int.Parse(Value("Currency", "Coins"), null), int.Parse(Value("Currency", "Gems"), null));
        for (var start = 1; start <= 2; start++)
        {
            Start();
            Assert.InRange(CurrencyManager.Data.Gems, gems, gems + 1); // somebody may just have woken up, or come home from work
            Assert.InRange(CurrencyManager.Data.Coins, coins, coins + 50);
            Assert.Equal((buildings, neighbours, areas),
                (MainScene.PlacedBuildings.Count, CharactersManager.Instance!.CharactersInScene.Count,
                GridController.Instance.GridAreas.Count(static a => a.IsUnlocked)));
        }

        string Value(string collection, string name) =>
            values.Find(v => v.IdVariable == SaveManager.SaveScritableFile.GetVariableID(collection, name))!.value!;
        JsonDocument Record(string name) => JsonDocument.Parse(Value("MainScene", name));
    }

    [Fact]
    public void What_was_harvested_visited_and_found_in_an_older_version_stays_so()
    {
        Open("1.1.0.json");
        SaveManager.SetPersistentVariable(Guid.Parse("02e40330-34c9-489c-a0cf-b1ddff364cce"), true); // the parcel was taken
        Start();
        Assert.Equal((19, 8, 3, 0), (Scenes.Find<SpecialBuildingHarvestable>()!.TotalClaimedTimes,
            Scenes.Find<SpecialBuildingGemClaim>()!.TotalClaimedTimes,
            Scenes.FindAll<ActivableBuilding>().Count(static b => b.IsActived), Scenes.FindAll<HiddenReward>()
                .Count(static f => f.Area == "Area_03")));
    }

    [Fact]
    public void The_first_areas_of_the_first_version_have_their_names_of_today()
    {
        Open("1.0.0.json");
        for (var start = 1; start <= 2; start++)
        {
            Start();
            Assert.Equal(["vado.tree 0 0", "lumberjack.building 3 0", "carrots.specialbuilding 3 4", "bench.rest 4 0"],
                MainScene.PlacedBuildings.Select(static b => $"{b.MySaveData.DataId} {b.MySaveData.Coord.x} {b.MySaveData.Coord.y}"));
            Assert.Equal("Area_02", GridController.Instance.GridAreas.Single(static a => a.IsUnlocked).Id);
            Assert.Equal("Area_01", GridAreas_StateController.Instance.GetNextAreaToUnlock()!.Id);
        }
    }

    [Fact]
    public void A_rule_reaches_earlier_states_too_and_nothing_comes_back_under_its_old_name()
    {
        Preferences.Open(App.PersistentFolder);
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
        Open("1.0.0.json");
        Start();
        Preferences.Flush();
        SaveMigrations.Add<MainSceneDataEntity>(MainSceneDataController.RecordId, Tomorrow, LetBenchesBeTents);
        for (var start = 1; start <= 2; start++)
        {
            Start();
            Assert.Equal(["vado.tree", "lumberjack.building", "carrots.specialbuilding", "tent.rest"],
                MainScene.PlacedBuildings.Select(static b => b.MySaveData.DataId));
        }
    }

    [Fact]
    public void A_rule_that_fails_keeps_nobody_out_of_the_village()
    {
        Open("1.0.0.json");
        _game.Expect("stays in its old form");
        SaveMigrations.Add<MainSceneDataEntity>(MainSceneDataController.RecordId, Tomorrow, Fail);
        Start();
        Assert.Equal(4, MainScene.PlacedBuildings.Count);
    }

    /// <summary>The first play begins anew each time, and yet nobody has given anything up.</summary>
    [Fact]
    public void A_village_opens_where_the_first_play_was_looked_at_twice_before_it_came()
    {
        var home = Path.Combine(App.PersistentFolder, "home");
        foreach (var folder in (string[])[home, App.PersistentFolder])
        {
            Preferences.Open(folder);
            Preferences.Set("PlayerAge", 30);
            Preferences.Set("HasShownGDPR", 1);
            if (folder == home) Open("1.1.0.json");
        }
        for (var look = 1; look <= 2; look++)
        {
            _game.Restart();
            _game.Run(60);
            Preferences.Open(App.PersistentFolder);
        }
        Preferences.Close();
        foreach (var file in SavedFiles.In(home)) File.Copy(file, Path.Combine(App.PersistentFolder, "saves", Path.GetFileName(file)));
        Preferences.Open(App.PersistentFolder);
        Start();
        Assert.True(MainScene.PlacedBuildings.Count > 9);
    }

    private static bool Fail(MainSceneDataEntity village)
    {
        village.PlacedBuildingsSaveData.Clear();
        throw new InvalidOperationException("damaged");
    }

    private static bool LetBenchesBeTents(MainSceneDataEntity village)
    {
        var benches = village.PlacedBuildingsSaveData.FindAll(static b => b.DataId == "bench.rest");
        foreach (var bench in benches) bench.DataId = "tent.rest";
        return benches.Count > 0;
    }

    private static List<UserVariableBase> Open(string file)
    {
        var place = Path.Combine(Folder, file);
        var text = file.EndsWith(".json", StringComparison.Ordinal) // of the first versions
            ? File.ReadAllText(place) : (string)SavedFiles.Read(place)["CollectionN"];
        Preferences.Set("CollectionN", text);
        return SaveDocument.Read(text, []);
    }

    private void Start()
    {
        _game.Restart();
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
    }
}
