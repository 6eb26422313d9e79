namespace Fernhallow;

/// <summary>Manages the neighbours of the village: their saved records and their figures.</summary>
public sealed partial class CharactersManager : ManagerBase, ILocalize
{
    /// <summary>Seconds between a minor change and its save.</summary>
    private const float SaveDelay = 1;

    private const string Id = "cb97373d-dcc8-4ddb-b847-310be078b83e";

    private readonly CurrencyData _CurrencyData = CurrencyManager.Instance.CurrencyData;
    private readonly SavedRecord<CharactersSavedData> _saved;
    private double _saveAt = double.PositiveInfinity;

    public CharactersManager() =>
        _saved = new(Id, () => new CharactersSavedData { currentCapacity = _CapacityController.BaseCapacity });

    /// <summary>Raised with the neighbour's id when its clothes have changed.</summary>
    public static event Action<string>? OnCharacterClothesUpdated;

    /// <summary>
    /// Manager of the current scene, or null if the scene has none. It is available before the first OnStarted hook runs.
    /// </summary>
    public static CharactersManager? Instance => Scenes.The<CharactersManager>();

    public event Action? OnCapacityChange;

    /// <summary>Raised when a new neighbour has been invited, before its arrival is shown.</summary>
    public event Action<ForestCharacter>? OnCharacterUnlocked;

    /// <summary>Shortest and longest additional time of work, in seconds.</summary>
    public Vector2 extraWorkingTime { get; init; } = new(0, 10);
    public Vector2 extraRestingTime { get; init; } = new(0, 15);
    public Vector2 TiredDelay { get; init; } = new(9, 12);

    /// <summary>Shortest and longest duration of work or rest without a building, in seconds.</summary>
    public Vector2 TimeWorking { get; init; } = new(10, 15);

    /// <summary>Units of goods that a neighbour produces during one task.</summary>
    public int ResourcesToGiveWhileWorking { get; init; } = 3;

    public CharacterCapacityData _CapacityController { get; init; } = Resources.Load<CharacterCapacityData>(CharacterCapacityData.Path)!;

    public CharNaturesAndSignData _NaturesAndSignsData { get; init; } =
        Resources.Load<CharNaturesAndSignData>(CharNaturesAndSignData.Path)!;

    public CharactersDatabase Database => field ??= Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!;

    public CharactersSavedData SavedData => _saved.Value;

    public IReadOnlyList<ForestCharacter> CurrentCharacters => SavedData.savedCharacters;

    /// <summary>Neighbours that stand in the village, in the order of their arrival.</summary>
    public List<CharacterRequest> CharactersInScene { get; } = [];

    public int CurrentCharactersNumber() => SavedData.savedCharacters.Count;

    public bool HasUnlockedCharacter(string characterID) => SavedData.HasUnlockedCharacter(characterID);

    /// <summary>
    /// Adds a neighbour's figure to the village. Call <see cref="CharacterRequest.InitCharacter"/> afterwards to start its first task.
    /// </summary>
    public CharacterRequest SpawnCharacterByID(string id)
    {
        var figure = PoolManager.Instance.GetPrefabPool(GetCharacterDataByID(id).PoolKey).Spawn(Vector2.Zero);
        var neighbour = figure.Get<CharacterRequest>()!;
        figure.Part<CharacterMaterialController>().SetCharacterMaterials(true);
        neighbour.AnimatorController!.CanRespondToClothesChange = false;
        neighbour.OnCharacterUpdate += OnUpdate;
        CharactersInScene.Add(neighbour);
        return neighbour;
    }

    /// <summary>
    /// Invites the neighbour that belongs to a building, if this has not happened before. <see cref="NewCharacterIntroduction"/> then shows
    /// its arrival.
    /// </summary>
    /// <returns>False if another neighbour is just arriving. The caller then has to try again later.</returns>
    public bool UnlockNewCharacter(PlaceableObject placedBuilding)
    {
        if (NewCharacterIntroduction.Instance is { IsSomebodyComing: true }) return false;
        if (placedBuilding is not BuildingObject { BuildingData.CharacterToGive: { } guest } building || HasUnlockedCharacter(guest.ID))
            return true;
        RequestsManager.Instance?.AddAvailableBuildingForRequest(building.ActivityBuilding);
        var character = new ForestCharacter(guest.ID, guest.DefaultName, "");
        SavedData.AddCharacter(character);
        SavedData.AddUnlockedCharacter(character);
        AssignBuildingToCharacter(character, building.ActivityBuilding);
        SaveData();
        OnCharacterUnlocked.Raise(character);
        SendUnlocked(guest.ID, building.BuildingType);
        return true;
    }

    /// <summary>Buys room for one more neighbour. Does nothing if the limit is reached or the player has too few coins.</summary>
    public void IncreaseMaxCapacity()
    {
        var price = _CapacityController.PriceToIncreaseCapacity;
        if (!CanIncreaseCapacity || !_CurrencyData.HasEnoughCoins(price)) return;
        _CurrencyData.AddCoins(-price);
        SavedData.currentCapacity++;
        SaveData();
        OnCapacityChange.Raise();
    }

    public bool CanIncreaseCapacity => _CapacityController.MaximumCapacity >= SavedData.currentCapacity;

    /// <summary>Changes the clothes of a neighbour, both on its figure and in its saved record.</summary>
    public void UpdateCharacterClothes(StoreClotheItemData clotheItem, ForestCharacter forestCharacter)
    {
        if (GetCharacterRequestByID(forestCharacter.ID) is not { } neighbour
            || !GetCharacterById(forestCharacter.ID, out var saved)) return;
        if (neighbour.Owner.GetBelow<CharacterClothesController>(includeInactive: true) is not [var clothes, ..]) return;
        if (!CharacterClothesController.ChangeClothesToForestCharacter(saved!, clotheItem)) return;
        SaveData();
        clothes.SetupClothes(saved!.ClothesData);
        CharacterVisualizerController.Instance.OrNull()?.SetupClothes(saved.ClothesData);
        OnCharacterClothesUpdated.Raise(saved.ID);
    }

    /// <summary>Resolves wishes that two or more neighbours have at the same time: each of them looks for something else to do.</summary>
    public void CheckForDuplicateTasks()
    {
        var busy = CharactersInScene.FindAll(static c => c.State > CharacterState.Resting);
        foreach (var twins in busy.GroupBy(static c => c.State).Where(static g => g.Count() > 1).ToArray())
        {
            foreach (var neighbour in twins) neighbour.ResetExtraRequest();
        }
    }

    /// <summary>Assigns a first building to a new neighbour.</summary>
    /// <param name="home">Building with which the neighbour has moved in. Null selects a random free workshop. A workshop is reserved for
    /// the neighbour, but a rest station stays available for all neighbours.</param>
    public void AssignBuildingToCharacter(ForestCharacter character, ActivityBuilding? home = null)
    {
        if (RequestsManager.Instance is not { } buildings) return;
        if (home == null) home = buildings.GetAvailableTaskBuildingForRequest();
        else if (home.BuildingData is TaskBuilding) buildings.RemoveAvailableBuildingForRequest(home);
        if (home == null) return;
        character.CurrentBuildingID = home.BuildingData.ID;
        Log.Info($"Assigning building {home.BuildingData.ID} to character {character.ID}");
    }

    /// <summary>Adds an invited neighbour to the village.</summary>
    public void MakeNewCharacterAppear(CharactersData characterData)
    {
        // The neighbour in the village uses the saved record itself and not a copy. So a later change of the name or the clothes is also
        // saved.
        if (!GetCharacterById(characterData.ID, out var record)) return;
        var neighbour = SpawnCharacterByID(characterData.ID);
        record!.RemainingRequestsToDo = ForestCharacter.CalculateRemainingRequestBase();
        neighbour.InitCharacter(record);
        Dress(neighbour, record);
        neighbour.MakeNewCharacterAppear(null);
    }

    /// <summary>Adds the first neighbour to a village without any.</summary>
    public void SpawnTutorialCharacter()
    {
        if (CurrentCharactersNumber() > 0) return;
        var first = Database.DefaultCharacter;
        SpawnCharacterByID(first.ID);
        var record = new ForestCharacter(first.ID, first.DefaultName, "");
        SavedData.AddCharacter(record);
        SavedData.AddUnlockedCharacter(record);
        SaveData();
    }

    /// <summary>Saves a changed record of a neighbour. If the record is a copy, the saved original is updated first.</summary>
    public void OnForestCharacterUpdate(ForestCharacter record)
    {
        if (GetCharacterById(record.ID, out var saved) && saved != record) saved!.TakeOver(record);
        SaveData();
    }

    /// <summary>Applies a new name that the player has given to a neighbour, also in dialogues.</summary>
    public void OnNameChange(ForestCharacter record)
    {
        var data = GetCharacterDataByID(record.ID);
        // If the neighbour has its original name in the current language, an empty text is stored, and the name changes with the language.
        // Any other name counts as the player's choice, even the original name in another language.
        if (data.ID == record.ID) SpeakerNames.Set(data.SpeakerKey, record.Name == data.DefaultName ? "" : record.Name);
        OnForestCharacterUpdate(record);
    }

    /// <summary>Translates the names of all neighbours that the player has never renamed.</summary>
    public void OnLocalize()
    {
        foreach (var record in CurrentCharacters)
        {
            var data = GetCharacterDataByID(record.ID);
            var isOwn = data.ID == record.ID && data.IsOwnName(record.Name) && !SpeakerNames.IsChosenByPlayer(data.SpeakerKey);
            if (isOwn || string.IsNullOrWhiteSpace(record.Name)) record.Name = data.DefaultName;
        }
    }

    /// <summary>
    /// Reads the saved records again. A neighbour in the village keeps its current record, because two records of one neighbour would
    /// overwrite each other.
    /// </summary>
    public void LoadData()
    {
        var loaded = _saved.Load().savedCharacters;
        foreach (var neighbour in CharactersInScene)
        {
            if (loaded.FindIndex(c => c.ID == neighbour.CharacterID) is >= 0 and var at) loaded[at] = neighbour.ForestCharacter;
        }
    }

    public void SaveData()
    {
        _saveAt = double.PositiveInfinity;
        Log.Info("Save Characters Data");
        _saved.Save();
        if (CurrentCharactersNumber() == 0) Log.Info("No characters saved");
    }

    protected override void OnEnabled()
    {
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        Listen(() => NameChangeUI.OnConfirmNameChange += OnNameChange, () => NameChangeUI.OnConfirmNameChange -= OnNameChange);
    }

    protected override void OnStarted()
    {
        if (CurrentCharactersNumber() == 0) Log.Info("No characters loaded");
        // A save from an older version may have room for fewer neighbours than a new village has now.
        SavedData.currentCapacity = Math.Max(SavedData.currentCapacity, _CapacityController.BaseCapacity);
        Localization.Instance.AddOnLocalizeEvent(this);
        MainSceneController.WhenReady(this, SpawnSavedCharacters);
    }

    protected override void OnFrame()
    {
        if (Time.Seconds >= _saveAt) SaveData();
    }

    protected override void OnPause(bool paused)
    {
        if (paused) SaveData();
    }

    protected override void OnQuit() => SaveData();

    protected override void OnDestroyed()
    {
        // The figures have to return to their pools, because the pools continue to exist without the village.
        foreach (var neighbour in CharactersInScene.ToArray()) Despawn(neighbour);
    }

    private void SpawnSavedCharacters()
    {
        GameContent.Preload("figures"); // the figures are loaded early, because a new neighbour can arrive at any time
        RepairRecords();
        EssentialTasksController.Instance.RepairTasks(CurrentCharacters);
        Log.Info("Spawn Saved Characters, count: " + CurrentCharactersNumber().ToInvariant());
        foreach (var record in CurrentCharacters.ToArray())
        {
            // An error with one neighbour must not stop the village from loading.
            try
            {
                var neighbour = SpawnCharacterByID(record.ID);
                Dress(neighbour, record);
                neighbour.InitCharacter(record);
            }
            catch (Exception exception)
            {
                Log.Failure(this, exception);
            }
            OnCapacityChange.Raise();
        }
        RaiseFinishLoading();
    }

    /// <summary>
    /// Restores missing records from the list of invited neighbours and from earlier saves, because neighbours never leave the village.
    /// Neighbours that only a newer version of the game knows are kept. Duplicates and records with a damaged id are removed.
    /// </summary>
    private void RepairRecords()
    {
        var (here, invited) = (SavedData.savedCharacters, SavedData.unlockedCharacters);
        var before = (here.Count, invited.Count);
        foreach (var (list, other) in ((List<ForestCharacter>, List<ForestCharacter>)[])[(here, invited), (invited, here)])
        {
            var known = new HashSet<string>(StringComparer.Ordinal);
            list.RemoveAll(c => !IsNeighbour(c, other) || !known.Add(c.ID));
        }
        var gone = before != (here.Count, invited.Count);
        foreach (var older in SaveRescue.ReadEarlierRecords<CharactersSavedData>(Id))
        {
            foreach (var record in older.savedCharacters.Where(c => IsNeighbour(c, older.unlockedCharacters))) Restore(record);
        }
        foreach (var guest in invited)
        {
            // The restored record is from the time before the neighbour's introduction. The introduction must not be repeated.
            if (Restore(guest)) guest.CurrentCharacterState = (int)CharacterState.OnCooldown;
        }
        foreach (var record in here.Where(c => !HasUnlockedCharacter(c.ID)).ToArray()) invited.Add(record);
        if (gone || before != (here.Count, invited.Count)) SaveData();

        bool Restore(ForestCharacter record)
        {
            if (here.Exists(c => c.ID == record.ID)) return false;
            Log.Error($"{record.ID} had no record any more, and is back.");
            here.Add(record);
            return true;
        }

        // A newer version of the game adds its own neighbours to both lists: to the neighbours in the village and to the invited ones. If
        // only one list contains an unknown id, the id is damaged.
        bool IsNeighbour(ForestCharacter record, List<ForestCharacter> other) =>
            Database.Characters.Any(a => a.ID == record.ID) || (record.ID.Length > 0 && other.Exists(c => c.ID == record.ID));
    }

    private void Despawn(CharacterRequest neighbour)
    {
        neighbour.OnCharacterUpdate -= OnUpdate;
        CharactersInScene.Remove(neighbour);
        if (Scenes.The<PoolManager>()?.Pools.GetValueOrDefault(GetCharacterDataByID(neighbour.CharacterID).PoolKey) is { } pool)
            pool.Despawn(neighbour.Owner);
    }

    private static void Dress(CharacterRequest neighbour, ForestCharacter record) =>
        neighbour.Owner.Part<CharacterClothesController>().SetupClothes(record.ClothesData);

    /// <summary>Saves at most once a second, because the tasks of neighbours change often.</summary>
    private void OnUpdate(ForestCharacter record) => _saveAt = Math.Min(_saveAt, Time.Seconds + SaveDelay);

    private void OnBuildingPlaced(BuildingObject placedBuilding, PlacingType placingType)
    {
        if (placedBuilding.BuildingData?.CharacterToGive is { } guest && !HasUnlockedCharacter(guest.ID))
            placedBuilding.BuildingUIController?.ActivateCharacterIcon(true, placingType);
    }

    private static void SendUnlocked(string id, BuildingType source)
    {
        if (!SesionTracking.Instance.Initialized)
        {
            Log.Error("SesionTracking not initialized");
            return;
        }
        Log.Info($"Send UnlockCharacter event, CharacterID: {id}, building type: {source}");
        ZVAnalyticsAdapter.SendEvent("UnlockCharacter", new Dictionary<string, object>
        {
            ["character_id"] = id, ["source"] = source.ToString(), ["game_session"] = SesionTracking.Instance.GameSession,
        });
    }
}
