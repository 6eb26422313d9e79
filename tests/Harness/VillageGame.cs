namespace Fernhallow.Tests;

/// <summary>The real village after its first tutorial, without a window, for tests that play in it.</summary>
public abstract class VillageGame : IDisposable
{
    /// <summary>What tests pay and earn by heart, however dear a house is today.</summary>
    private static readonly (string Table, string Id, string Column, int Value)[] _fixedNumbers =
    [
        ("task-buildings", "lumberjack.building", "basePrice", 80), ("task-buildings", "mushroom.building", "basePrice", 120),
        ("rest-stations", "bench.rest", "basePrice", 40), ("area-prices", "Area_01", "cost", 300),
        ("special-buildings", BuildingIds.CarrotFarm, "basePrice", 240), ("special-buildings", BuildingIds.CarrotFarm, "reward", 200),
        ("special-buildings", "gems.specialbuilding", "reward", 3), ("special-buildings", "gems.specialbuilding", "timer", 240),
        ("characters-balance", "0", "minVadoCoins", 120), ("characters-balance", "0", "maxVadoCoins", 120),
        ("resources", "wood", "sell", 10), ("gem-store", "1", "coins", 80),
    ];

    private readonly AddedLines _tables = UseFixedNumbers();
    private readonly bool _isGuided;

    /// <param name="isGuided">The player is led to the first farm, and new buildings explain themselves.</param>
    private protected VillageGame(string at = "2026-05-01 12:00", bool isGuided = false)
    {
        _isGuided = isGuided;
        Game = new HeadlessGame(at);
        SetUp();
        NewGame.SkipTutorial(withFeatureTutorials: !isGuided);
        DisableGifts();
        Begin();
    }

    private protected static CurrencyData Money => CurrencyManager.Data;
    private protected static MainSceneController MainScene => Scenes.Find<MainSceneController>()!;
    private protected static PlaceableObjects_Builder Builder => PlaceableObjects_Builder.Instance;
    private protected static MenuController Menu => MenuController.Instance;

    private protected HeadlessGame Game { get; }

    public virtual void Dispose()
    {
        foreach (var scene in (string[])[MainGame.Name, Splash.Second, Splash.First]) Scenes.SetStartScene(scene);
        Game.Dispose();
        _tables.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>To be made before the game begins, and disposed of after its end.</summary>
    internal static AddedLines UseFixedNumbers()
    {
        var tables = new AddedLines();
        foreach (var (table, id, column, value) in _fixedNumbers) tables.Set(table, id, column, value);
        return tables;
    }

    private protected static BuildingData BuildingDataOf(string id) => (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!;

    private protected static BuildingObject Building(string id) =>
        MainScene.GetPlacedBuildingById(id, out var building) ? building! : throw new KeyNotFoundException(id);

    private protected T Show<T>(string window) where T : MenuWindow
    {
        var shown = (T)Menu.ShowWindow(window, hideOtherWindows: true)!;
        Game.Run(0.5f);
        return shown;
    }

    private protected void Buy(string id)
    {
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        store.ChangeTab(BuildingDataOf(id).BuildingType);
        store.BuyButtons.First(b => b.BuildingData!.ID == id).TryBuyBuilding();
        Game.Run(0.8f);
    }

    private protected void Confirm()
    {
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.RunUntil(static () => SpawnBuildingParticlesManager.Instance.CurrentBuilding == null);
    }

    /// <summary>Puts up a building without buying it, on the first free plot unless told where.</summary>
    private protected void PlaceBuilding(string id, Vector3Int? at = null)
    {
        var kind = BuildingDataOf(id);
        Builder.SpawnPlaceableObject(
            kind, PlacingType.ByPlacingFirstTime, static _ => Builder.SetPlacingState(PlacingObjectState.Confirming));
        Game.RunUntil(static () => Builder.PlacingObject != null);
        Game.Run(0.1f);
        Builder.SetCoordPosition(at ?? Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![0]);
        Builder.ConfirmPlacing();
        Game.RunUntil(static () => SpawnBuildingParticlesManager.Instance.CurrentBuilding == null);
    }

    /// <summary>Makes the game known, with its tables as they are now. Tests name the plots on which they build, and count what stands
    /// there: so villages have only the great tree. What else they begin with is seen by the tests of the first play.</summary>
    internal static void SetUp()
    {
        GameSetup.Register();
        Resources.Register(GameDefaultData.FILE_NAME, static () => new GameDefaultData
        {
            DefaultPlacedBuildings = [new() { DataId = BuildingIds.GreatTree }],
        });
    }

    /// <summary>Without them there is nothing to be had for watching a film.</summary>
    private protected AdService AddAds()
    {
        var (progress, close) = (new Slider(), new Button());
        var film = new SceneObject("film")
        {
            Children =
            {
                new SceneObject("progress") { Components = { progress } }, new SceneObject("close") { Components = { close } },
            },
        };
        var films = new AdService { Screen = film, Progress = progress, CloseButton = close };
        var videos = new AdsManager { Service = films };
        var door = new ToolAdsManager { AdsManager = videos };
        Game.Spawn(new SceneObject("videos") { Components = { new Zelt { adsManager = door }, door, films, videos }, Children = { film } });
        Game.Run(0.5f);
        return films;
    }

    /// <param name="before">Done after the end of the old game and before the village of the new one is loaded.</param>
    private protected void Restart(bool killed = false, Action? before = null)
    {
        // The usual beginning would ask its questions, and load the village once more.
        Scenes.Register("Nothing", static () => new SceneObject("Nothing"));
        Scenes.SetStartScene("Nothing");
        Game.Restart(killed);
        before?.Invoke();
        Begin();
    }

    /// <summary>The gift of the day and the tips would open over the test.</summary>
    internal static void DisableGifts()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            new DailyRewardSaveData { HasClaimedToday = true, NextDailyRewardRefreshDate = "01/01/2100 00:00:00" });
        SaveManager.SetPersistentVariable("User", "GameplayTipsData",
            new GameplayTipsSaveData
            { tipsSaveData = [.. GameplayTipData.Read().Select(static t => new TipSaveData { tipId = t.tipId, shownTimes = 9 })] });
    }

    /// <summary>Nobody is led to the farm as soon as it can be paid. It isn't saved, so each start needs it anew.</summary>
    internal static void DisableGuidedPurchase()
    {
        foreach (var tutorial in Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials)
            tutorial.isFinished = true;
    }

    private void Begin()
    {
        if (!_isGuided) DisableGuidedPurchase();
        Game.Spawn(new SceneObject("session") { Components = { new SesionTracking(), new TimersManager() } });
        Game.Run(0.5f);
        Scenes.Load(MainGame.Name);
        // Whoever asks for its instance makes it, and so earlier than the game does.
        Game.RunUntil(static () => Scenes.The<FernhallowGameManager>() is { FinishedLoading: true });
        Game.Run(0.5f);
    }
}
