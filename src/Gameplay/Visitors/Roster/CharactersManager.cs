namespace Fernhallow;

/// <summary>Who lives in the village: everybody's saved record, and everybody who walks about.</summary>
public sealed partial class CharactersManager : ManagerBase, ILocalize
{
    /// <summary>Seconds between a change that can wait and its save.</summary>
    private const float SaveDelay = 1;

    private const string Id = "cb97373d-dcc8-4ddb-b847-310be078b83e";

    private readonly CurrencyData _CurrencyData = CurrencyManager.Instance.CurrencyData;
    private readonly SavedRecord<CharactersSavedData> _saved;
    private double _saveAt = double.PositiveInfinity;

    public CharactersManager() =>
        _saved = new(Id, () => new CharactersSavedData { currentCapacity = _CapacityController.BaseCapacity });

    /// <summary>A neighbour, by its id, wears something else.</summary>
    public static event Action<string>? OnCharacterClothesUpdated;

    /// <summary>There before any start hook runs, when the scene has one.</summary>
    public static CharactersManager? Instance => Scenes.The<CharactersManager>();

    public event Action? OnCapacityChange;

    /// <summary>Somebody new has been invited, and is about to be shown.</summary>
    public event Action<ForestCharacter>? OnCharacterUnlocked;

    /// <summary>Shortest and longest extra time of work, in seconds.</summary>
    public Vector2 extraWorkingTime { get; init; } = new(0, 10);
    public Vector2 extraRestingTime { get; init; } = new(0, 15);
    public Vector2 TiredDelay { get; init; } = new(9, 12);

    /// <summary>Work or rest without a building.</summary>
    public Vector2 TimeWorking { get; init; } = new(10, 15);

    /// <summary>Goods that one task brings.</summary>
    public int ResourcesToGiveWhileWorking { get; init; } = 3;

    public CharacterCapacityData _CapacityController { get; init; } = Resources.Load<CharacterCapacityData>(CharacterCapacityData.Path)!;

    public CharNaturesAndSignData _NaturesAndSignsData { get; init; } =
        Resources.Load<CharNaturesAndSignData>(CharNaturesAndSignData.Path)!;

    public CharactersDatabase Database => field ??= Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!;

    public CharactersSavedData SavedData => _saved.Value;

    public IReadOnlyList<ForestCharacter> CurrentCharacters => SavedData.savedCharacters;

    /// <summary>Everybody who stands in the village, in the order of arrival.</summary>
    public List<CharacterRequest> CharactersInScene { get; } = [];

    public int CurrentCharactersNumber() => SavedData.savedCharacters.Count;

    public bool HasUnlockedCharacter(string characterID) => SavedData.HasUnlockedCharacter(characterID);

    /// <summary>Takes a figure into the village. What it does there begins with <see cref="CharacterRequest.InitCharacter"/>.</summary>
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

    /// <summary>Invites the visitor that a building brings, once. <see cref="NewCharacterIntroduction"/> tells how it comes.</summary>
    /// <returns>False while somebody else is coming: the next one waits in its house.</returns>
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

    /// <summary>Buys one more place. Where there is room for everybody nothing is sold.</summary>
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

    /// <summary>Dresses a neighbour, in the village and in its record.</summary>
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

    /// <summary>Two with the same wish: all of them look for something else to do.</summary>
    public void CheckForDuplicateTasks()
    {
        var busy = CharactersInScene.FindAll(static c => c.State > CharacterState.Resting);
        foreach (var twins in busy.GroupBy(static c => c.State).Where(static g => g.Count() > 1).ToArray())
        {
            foreach (var neighbour in twins) neighbour.ResetExtraRequest();
        }
    }

    /// <summary>Gives a newcomer a home.</summary>
    /// <param name="home">The house that was built for it; without one it gets any workshop that is free. A place to rest stays open to
    /// everybody.</param>
    public void AssignBuildingToCharacter(ForestCharacter character, ActivityBuilding? home = null)
    {
        if (RequestsManager.Instance is not { } buildings) return;
        if (home == null) home = buildings.GetAvailableTaskBuildingForRequest();
        else if (home.BuildingData is TaskBuilding) buildings.RemoveAvailableBuildingForRequest(home);
        if (home == null) return;
        character.CurrentBuildingID = home.BuildingData.ID;
        Log.Info($"Assigning building {home.BuildingData.ID} to character {character.ID}");
    }

    /// <summary>Somebody who was invited comes into the village.</summary>
    public void MakeNewCharacterAppear(CharactersData characterData)
    {
        // The record is the one that is saved: a name or a dress given later is that of the neighbour in the village, too.
        if (!GetCharacterById(characterData.ID, out var record)) return;
        var neighbour = SpawnCharacterByID(characterData.ID);
        record!.RemainingRequestsToDo = ForestCharacter.CalculateRemainingRequestBase();
        neighbour.InitCharacter(record);
        Dress(neighbour, record);
        neighbour.MakeNewCharacterAppear(null);
    }

    /// <summary>Puts the first neighbour into a village without any.</summary>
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

    /// <summary>Something about a neighbour has changed, here or elsewhere.</summary>
    public void OnForestCharacterUpdate(ForestCharacter record)
    {
        if (GetCharacterById(record.ID, out var saved) && saved != record) saved!.TakeOver(record);
        SaveData();
    }

    /// <summary>The player has given a neighbour another name, which dialogues use, too.</summary>
    public void OnNameChange(ForestCharacter record)
    {
        var data = GetCharacterDataByID(record.ID);
        // Its own name follows the language. Whoever is called as in another one was given that name.
        if (data.ID == record.ID) SpeakerNames.Set(data.SpeakerKey, record.Name == data.DefaultName ? "" : record.Name);
        OnForestCharacterUpdate(record);
    }

    /// <summary>Whoever was never renamed is called as in the player's language.</summary>
    public void OnLocalize()
    {
        foreach (var record in CurrentCharacters)
        {
            var data = GetCharacterDataByID(record.ID);
            var isOwn = data.ID == record.ID && data.IsOwnName(record.Name) && !SpeakerNames.IsChosenByPlayer(data.SpeakerKey);
            if (isOwn || string.IsNullOrWhiteSpace(record.Name)) record.Name = data.DefaultName;
        }
    }

    /// <summary>Reads the roster again. Whoever is in the village keeps its record: two of one neighbour would undo each other.</summary>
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
        // Saves from when there was less room.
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
        // They hang in pools, which outlive the village.
        foreach (var neighbour in CharactersInScene.ToArray()) Despawn(neighbour);
    }

    private void SpawnSavedCharacters()
    {
        GameContent.Preload("figures"); // somebody may come any moment
        RepairRecords();
        EssentialTasksController.Instance.RepairTasks(CurrentCharacters);
        Log.Info("Spawn Saved Characters, count: " + CurrentCharactersNumber().ToInvariant());
        foreach (var record in CurrentCharacters.ToArray())
        {
            // Whoever can't come must not keep the whole village waiting.
            try
            {
                var neighbour = SpawnCharacterByID(record.ID);
                Dress(neighbour, record);
                neighbour.InitCharacter(record);
            }
            catch (Exception fault)
            {
                Log.Failure(this, fault);
            }
            OnCapacityChange.Raise();
        }
        RaiseFinishLoading();
    }

    /// <summary>Nobody ever leaves: whoever was invited, or lived here in an earlier state of the save, has a record, also
    /// somebody whom only a newer version of the game knows. A second record of the same neighbour is left out, and so is one that is
    /// nobody's.</summary>
    private void RepairRecords()
    {
        var (here, invited) = (SavedData.savedCharacters, SavedData.unlockedCharacters);
        var before = (here.Count, invited.Count);
        foreach (var (list, other) in ((List<ForestCharacter>, List<ForestCharacter>)[])[(here, invited), (invited, here)])
        {
            var known = new HashSet<string>(StringComparer.Ordinal);
            list.RemoveAll(c => !IsSomebody(c, other) || !known.Add(c.ID));
        }
        var gone = before != (here.Count, invited.Count);
        foreach (var older in SaveRescue.ReadEarlierRecords<CharactersSavedData>(Id))
        {
            foreach (var record in older.savedCharacters.Where(c => IsSomebody(c, older.unlockedCharacters))) BringBack(record);
        }
        foreach (var guest in invited)
        {
            // As it was when it was invited; since then it has been introduced.
            if (BringBack(guest)) guest.CurrentCharacterState = (int)CharacterState.OnCooldown;
        }
        foreach (var record in here.Where(c => !HasUnlockedCharacter(c.ID)).ToArray()) invited.Add(record);
        if (gone || before != (here.Count, invited.Count)) SaveData();

        bool BringBack(ForestCharacter record)
        {
            if (here.Exists(c => c.ID == record.ID)) return false;
            Log.Error($"{record.ID} had no record any more, and is back.");
            here.Add(record);
            return true;
        }

        // A newer version has written its neighbours into both lists. An id that stands in one alone is damaged: nobody comes twice.
        bool IsSomebody(ForestCharacter record, List<ForestCharacter> other) =>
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

    /// <summary>What somebody does changes all the time; one save a second is enough for that.</summary>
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
