namespace Fernhallow;

/// <summary>Shows at most one tip in each session, as soon as the conditions for it are met.</summary>
public sealed class GameplayTipsManager : Component
{
    private const float SecondsBetweenChecks = 15;

    /// <summary>
    /// Seconds without a touch before a tip is shown, so that it doesn't interrupt the player or directly follow another window.
    /// </summary>
    private const float CooldownSeconds = 3;

    private readonly SavedRecord<GameplayTipsSaveData> _record = new("3683d55a-7f7b-47a9-a628-e4e5b891de97", static () => new());

    /// <summary>Tips that can still be shown, with their saved data.</summary>
    private readonly List<(GameplayTipData Tip, TipSaveData Entry)> _remaining = [];

    public static GameplayTipsManager? Instance => Scenes.The<GameplayTipsManager>();

    public IReadOnlyList<GameplayTipData> gameplayTips { get; init; } = GameplayTipData.Read();
    public bool Initialized { get; private set; }
    public bool ShowedTip { get; private set; }

    /// <summary>Tip that is shown, or null.</summary>
    public GameplayTipData? Current { get; private set; }

    private static FernhallowTutorialController TutorialController => FernhallowTutorialController.Instance;

    public void EvaluateGameplayTips()
    {
        if (ShowedTip) return;
        foreach (var (tip, entry) in _remaining)
        {
            if (!CanShowGameplayTip(tip)) continue;
            Show(tip, entry);
            return;
        }
    }

    public static bool ShowedMaxTimes(GameplayTipData tip, TipSaveData entry) => entry.shownTimes >= tip.showableTimes;

    public GameplayTipData? GetTipDataByID(string tipId)
    {
        var tip = gameplayTips.FirstOrDefault(t => t.tipId == tipId);
        if (tip == null) Log.Error("Tip with ID: " + tipId + " not found");
        return tip;
    }

    public static bool CanShowGameplayTip(GameplayTipData tip) =>
        GameStates.CanInterrupt && !IsLearnt(tip) && IsRelevant(tip)
        && MainSceneController.Instance!.GetPlacedBuildingsCount() >= tip.minBuildings
        && CharactersManager.Instance!.CurrentCharactersNumber() >= tip.minCharacters
        && GridAreas_StateController.Instance.UnlockedAreasCount >= tip.minUnlockedAreas && Time.Seconds >= tip.minSessionSeconds;

    public void SaveData() => _record.Save();

    /// <summary>Whether the player already does what the tip suggests.</summary>
    private static bool IsLearnt(GameplayTipData tip) => tip.tipId switch
    {
        "upgrade" => ResourcesManager.Instance?.SavedData.ResourceUpgradeList.Exists(static r => r.CurrentLevel > 1) == true,
        "wardrobe" => FeatureTutorials.IsClothingTutorialFinished,
        "move" => SaveManager.GetPersistentVariable("Tutorial", "MovesHouses", false),
        _ => false,
    };

    /// <summary>
    /// Whether the tip makes sense now. The tip "tree" explains why the great tree and the carrot farm need longer each time, so the player
    /// must have harvested the farm before.
    /// </summary>
    private static bool IsRelevant(GameplayTipData tip) => tip.tipId != "tree"
        || (MainSceneController.Instance!.GetPlacedBuildingById(BuildingIds.CarrotFarm, out var farm)
            && farm!.Owner.Get<SpecialBuildingHarvestable>() is { TotalClaimedTimes: > 0 });

    protected override void OnStarted() =>
        FernhallowGameManager.Instance.Loaded.Subscribe(this, () => TutorialController.Finished.Subscribe(this, Begin));

    private void Begin()
    {
        Listen(MainSceneController.Instance, s => s.OnAddedPlacedBuilding += OnBuilt, s => s.OnAddedPlacedBuilding -= OnBuilt);
        Listen(CharactersManager.Instance, c => c.OnCharacterUnlocked += OnNeighbourArrived, c =>
            c.OnCharacterUnlocked -= OnNeighbourArrived);
        Listen(GridAreas_StateController.Instance, a => a.OnUnlockedArea += OnAreaOpened, a => a.OnUnlockedArea -= OnAreaOpened);
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnPlaced, () => BuildingObject.OnBuildingPlacedGlobal -= OnPlaced);
        var known = _record.Value.tipsSaveData;
        foreach (var tip in gameplayTips.Where(t => !known.Exists(e => e.tipId == t.tipId)))
            known.Add(new TipSaveData { tipId = tip.tipId });
        foreach (var entry in known)
        {
            if (GetTipDataByID(entry.tipId) is { } tip && !ShowedMaxTimes(tip, entry)) _remaining.Add((tip, entry));
        }
        Run(CheckPeriodically());
        Initialized = true;
    }

    private IEnumerator<Wait> CheckPeriodically()
    {
        while (!ShowedTip)
        {
            yield return Wait.Seconds(SecondsBetweenChecks);
            yield return Wait.Until(static () =>
                GameStates.CanInterrupt && PassingHint.CanBeRead && GameStates.NoInputFor(CooldownSeconds));
            EvaluateGameplayTips();
        }
    }

    private void OnBuilt(BuildingObject building, PlacingType placingType) => EvaluateGameplayTips();

    /// <summary>Remembers that the player knows how to move buildings, so that the tip about it isn't shown.</summary>
    private void OnPlaced(BuildingObject building, PlacingType placingType)
    {
        if (placingType == PlacingType.ByMoving) NoteMoving();
    }

    private static void NoteMoving()
    {
        if (!SaveManager.GetPersistentVariable("Tutorial", "MovesHouses", false))
            SaveManager.SetPersistentVariable("Tutorial", "MovesHouses", true);
    }

    private void OnNeighbourArrived(ForestCharacter neighbour) => EvaluateGameplayTips();

    /// <summary>Explains how to move buildings, because the player has just got a new area.</summary>
    private void OnAreaOpened(GridArea area)
    {
        NoteMoving();
        PassingHint.ShowOnce("KnowsMoving", "Hint_Moving");
        EvaluateGameplayTips();
    }

    private void Show(GameplayTipData tip, TipSaveData entry)
    {
        (Current, ShowedTip) = (tip, true);
        MenuController.Instance.AddWindowToQueue(WindowIDs.GAMEPLAY_TIP_WINDOW_ID);
        entry.shownTimes++;
        SaveData();
    }
}
