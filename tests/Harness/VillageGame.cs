namespace Fernhallow.Tests;

/// <summary>Base class of tests that play in the complete village without a window. The main tutorial is over.</summary>
public abstract class VillageGame : IDisposable
{
    /// <summary>
    /// Prices and rewards that tests calculate with. They replace the numbers in the tables, so that tests pass when the game's balance
    /// changes.
    /// </summary>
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

    /// <param name="isGuided">Whether the tutorials of buildings and the guided purchase of the first farm are still to come.</param>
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

    /// <summary>
    /// Creates tables with the numbers that tests rely on. Call it before the game starts, and dispose of the result after the game.
    /// </summary>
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

    /// <summary>Places a building without paying.</summary>
    /// <param name="id">Id of the building.</param>
    /// <param name="at">Where; null means the first free plot.</param>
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

    /// <summary>
    /// Registers the game's content from the present tables. The village begins with the great tree only, as tests count buildings and
    /// build on fixed plots. Tests of the main tutorial check the other objects of a new village.
    /// </summary>
    internal static void SetUp()
    {
        GameSetup.Register();
        Resources.Register(GameDefaultData.FILE_NAME, static () => new GameDefaultData
        {
            DefaultPlacedBuildings = [new() { DataId = BuildingIds.GreatTree }],
        });
    }

    /// <summary>Adds the service for ads. Without this call the game offers no rewarded ads.</summary>
    private protected AdService AddAds()
    {
        var (progress, closeButton) = (new Slider(), new Button());
        var screen = new SceneObject("film")
        {
            Children =
            {
                new SceneObject("progress") { Components = { progress } }, new SceneObject("close") { Components = { closeButton } },
            },
        };
        var service = new AdService { Screen = screen, Progress = progress, CloseButton = closeButton };
        var manager = new AdsManager { Service = service };
        var tool = new ToolAdsManager { AdsManager = manager };
        Game.Spawn(
            new SceneObject("videos") { Components = { new Zelt { adsManager = tool }, tool, service, manager }, Children = { screen } });
        Game.Run(0.5f);
        return service;
    }

    /// <param name="before">Called after the running game has ended and before the village is loaded again.</param>
    private protected void Restart(bool killed = false, Action? before = null)
    {
        SkipFirstScenes();
        Game.Restart(killed);
        before?.Invoke();
        Begin();
    }

    /// <summary>Minimises the game. If the player returns after some hours, a new session starts, and this method loads its
    /// village.</summary>
    private protected void Minimize(TimeSpan length)
    {
        SkipFirstScenes();
        Game.Minimize(length);
        if (!Loop.IsRestartDue) return;
        Game.Step();
        Begin();
    }

    /// <summary>Starts with an empty scene: the game's own first scene would show its questions and load the village a second
    /// time.</summary>
    private static void SkipFirstScenes()
    {
        Scenes.Register("Nothing", static () => new SceneObject("Nothing"));
        Scenes.SetStartScene("Nothing");
    }

    /// <summary>Marks the daily gift and all tips as shown, because their windows would cover the window that is tested.</summary>
    internal static void DisableGifts()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            new DailyRewardSaveData { HasClaimedToday = true, NextDailyRewardRefreshDate = "01/01/2100 00:00:00" });
        SaveManager.SetPersistentVariable("User", "GameplayTipsData",
            new GameplayTipsSaveData
            { tipsSaveData = [.. GameplayTipData.Read().Select(static t => new TipSaveData { tipId = t.tipId, shownTimes = 9 })] });
    }

    /// <summary>Keeps the game from leading the player to the farm. The setting isn't saved, so it is needed after each start.</summary>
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
        // Scenes.The returns null until the manager exists. The Instance property would create a manager too early.
        Game.RunUntil(static () => Scenes.The<FernhallowGameManager>() is { FinishedLoading: true });
        Game.Run(0.5f);
    }
}
