namespace Fernhallow;

/// <summary>Manages the looks and clothes of the player's figure, and its place in the village.</summary>
public sealed class AvatarManager : Component
{
    /// <summary>Flag of a map cell on which a figure stands.</summary>
    public const int CHARACTER_CONTENT = 8;

    internal const string RecordId = "bc9b12e5-c85b-44d1-bad2-cc439a4fbb65";

    /// <summary>Name of the saved flag that is set when the player has created the first figure.</summary>
    internal const string ProfileSaved = "hasFinishedFirstProfile";

    private const string FirstProfileEvent = "ConfirmFirstAvatarProfile";

    /// <summary>Length of the clip <see cref="FigureClips.Greet"/>.</summary>
    private const float SecondsToWave = 1.9f;

    private readonly SavedRecord<AvatarSaveData> _record;
    private Vector3Int? _cell;

    public AvatarManager() => _record = new(RecordId, First);

    public static AvatarManager Instance => Scenes.TheOrNew<AvatarManager>();

    public static event Action? OnFinishFirstPlayerProfile;
    public static event Action<AvatarLookData>? OnLooksUpdate;
    public static event Action<StoreClotheItemData, CharacterClothesData>? OnClothesUpdate;

    public AvatarSaveData SavedData => _record.Value;

    /// <summary>Saved record of the figure. If there is none, a new record is created.</summary>
    public AvatarSaveData avatarSaveData { get => _record.Value; set => _record.Value = value; }
    public SceneObject? Avatar { get; private set; }
    public AvatarController? AvatarController { get; private set; }

    public bool HasFinishedFirstPlayerProfile
    {
        get => SaveManager.GetPersistentVariable("Tutorial", ProfileSaved, false);
        set => SaveManager.SetPersistentVariable("Tutorial", ProfileSaved, value);
    }

    /// <summary>New record with the default looks and a random name.</summary>
    public AvatarSaveData DefaultSavedData
    {
        get
        {
            var looks = LookCatalogue.Default;
            var names = LoadRandomNames();
            var made = new AvatarSaveData
            {
                HairColor = looks.DefaultHairColor.ID, HairStyle = looks.DefaultHairStyle.ID, SkinColor = looks.DefaultSkinColor.ID,
                Name = names[Dice.Int(0, names.Length)],
            };
            foreach (var type in ClothesStruct.Instance.CharacterClothes) made.UpdateAvatarClothes(type.Category, type.DefaultID);
            return made;
        }
    }

    public static string[] LoadRandomNames() => Resources.Load<NameList>(NameList.Path)!.Names;

    public void LoadData() => _record.Load();

    public void SaveData() => _record.Save();

    public void SpawnAndConfigAvatar()
    {
        SpawnAvatar();
        SetLooks();
        SetClothes();
    }

    public void SpawnAvatar()
    {
        // Scenes without object pools don't show the player's figure.
        if (Avatar.Alive() || Scenes.The<PoolManager>()?.Pools.GetValueOrDefault(PoolKeys.AvatarPrefab) is not { } pool) return;
        Avatar = pool.Spawn();
        AvatarController = Avatar.Get<AvatarController>();
        Avatar.Get<AvatarMaterialController>()!.SetMaterials(true);
        // Free cells are known only after areas and buildings have been created.
        if (MainSceneController.Instance.OrNull() is { } town) town.Ready.Subscribe(this, SetAvatarRandomPosition);
        else SetAvatarRandomPosition();
    }

    /// <summary>Places the figure on a random free cell. Without a free cell it stays where it is.</summary>
    public void SetAvatarRandomPosition() => StandOn(static () => StandingPlaces.Anywhere(staysLong: true));

    public void StandBeside(BuildingObject building) => StandOn(() => StandingPlaces.FindNear(building, staysLong: true));

    private void StandOn(Func<Vector3Int?> find)
    {
        var grid = GridController.Instance.OrNull();
        if (!Avatar.Alive() || grid == null || find() is not { } cell) return;
        Avatar.Transform.WorldPosition = grid.MyTilemap[cell].CenterWorldPosition;
        ReservePlace();
    }

    /// <summary>Marks the cell of the figure as occupied, so that no neighbour is placed there or directly behind it.</summary>
    public void ReservePlace()
    {
        var grid = GridController.Instance;
        if (_cell is { } old) grid.RemoveContent(old, CHARACTER_CONTENT);
        var cell = GridController.GetWorldPositionToCoord(Avatar!.Transform.WorldPosition);
        _cell = grid.MyTilemap.ContainsKey(cell) ? cell : null;
        if (_cell != null) grid.PlaceContent(cell, CHARACTER_CONTENT);
    }

    public void SetLooks() => AvatarController?.SetupAvatarLook(GetHairStyle(), GetHairColor(), GetSkinColor());

    public void SetClothes() => AvatarController?.SetupAvatarClothes(SavedData.AvatarClothes);

    /// <summary>Applies the saved looks and clothes to another figure.</summary>
    public void Dress(AvatarController likeness)
    {
        likeness.SetupAvatarLook(GetHairStyle(), GetHairColor(), GetSkinColor());
        likeness.SetupAvatarClothes(SavedData.AvatarClothes);
    }

    /// <summary>Returns a hair style of the player's figure.</summary>
    /// <param name="id">Id of the hair style. Null means the saved one. For an unknown id the default hair style is returned.</param>
    public AvatarHairStyleData GetHairStyle(string? id = null) =>
        LookCatalogue.Find<AvatarHairStyleData>(id ?? SavedData.HairStyle) ?? LookCatalogue.Default.DefaultHairStyle;

    /// <summary>Returns a hair colour of the player's figure.</summary>
    /// <param name="id">Id of the hair colour. Null means the saved one. For an unknown id the default hair colour is returned.</param>
    public AvatarHairColorData GetHairColor(string? id = null) =>
        LookCatalogue.Find<AvatarHairColorData>(id ?? SavedData.HairColor) ?? LookCatalogue.Default.DefaultHairColor;

    /// <summary>Returns a skin colour of the player's figure.</summary>
    /// <param name="id">Id of the skin colour. Null means the saved one. For an unknown id the default skin colour is returned.</param>
    public AvatarSkinColorData GetSkinColor(string? id = null) =>
        LookCatalogue.Find<AvatarSkinColorData>(id ?? SavedData.SkinColor) ?? LookCatalogue.Default.DefaultSkinColor;

    public string? GetCurrentClothesIDByCategory(ClothesCategoryType category) =>
        SavedData.GetCharacterClothesDataByCategory(category)?.ClothesID;

    /// <summary>Confirms the figure that a new player has created, and places it in the village.</summary>
    public void ReadyFirstCustomization()
    {
        if (HasFinishedFirstPlayerProfile) return;
        HasFinishedFirstPlayerProfile = true;
        SendFirstCustomizationAnalytic();
        SpawnAndConfigAvatar();
        OnFinishFirstPlayerProfile.Raise();
    }

    /// <summary>Moves the camera to the player's figure, which then waves. This happens as soon as the player can be interrupted.</summary>
    internal void ShowNewLook()
    {
        if (Avatar.Alive()) Run(Wave(Avatar));

        IEnumerator<Wait> Wave(SceneObject figure)
        {
            yield return Wait.Until(static () => GameStates.CanInterruptFor(null));
            using (GameStates.Enter(GameState.Greeting, this))
            {
                yield return Wait.Seconds(CameraController.instance.BringIntoView(figure.Transform.WorldPosition, 1.2f));
                figure.Get<AvatarAnimatorController>()?.PlayGreetingsAnimationOnce();
                yield return Wait.Seconds(SecondsToWave);
            }
        }
    }

    /// <summary>Returns a name of the player for display. For an empty name it returns a replacement text.</summary>
    internal static string Shown(string name) =>
        string.IsNullOrWhiteSpace(name) ? Localization.Get("Wardrobe_Nameless") : SpeakerNames.Escape(name);

    public void UpdateName(string newName)
    {
        _record.Change(r => r.UpdateName(newName));
        SpeakerNames.Set(SnuvelSayDialog.PlayerName, newName);
    }

    public void UpdateLook(AvatarLookData lookData)
    {
        _record.Change(r => r.UpdateAvatarLook(lookData.LookType, lookData.ID));
        OnLooksUpdate.Raise(lookData);
    }

    public void UpdateClothes(StoreClotheItemData clothesItem)
    {
        _record.Change(r => r.UpdateAvatarClothes(clothesItem.ClothesCategory, clothesItem.ClothesID));
        OnClothesUpdate.Raise(clothesItem, SavedData.GetCharacterClothesDataByCategory(clothesItem.ClothesCategory)!);
    }

    protected override void OnStarted()
    {
        LoadData();
        _ = WardrobeBalance.Loaded; // the tables are loaded now, so that the wardrobe opens without a delay later
        // Saves from older versions may contain an empty name, or no name for dialogues. Both are restored, because neighbours greet the
        // player by name.
        if (string.IsNullOrWhiteSpace(SavedData.Name) || !SpeakerNames.IsChosenByPlayer(SnuvelSayDialog.PlayerName))
            SpeakerNames.Set(SnuvelSayDialog.PlayerName, SavedData.Name);
        if (HasFinishedFirstPlayerProfile) SpawnAndConfigAvatar();
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += StepAside, () => BuildingObject.OnBuildingPlacedGlobal -= StepAside);
    }

    // The figure has to return to its pool, because the pool continues to exist without the village.
    protected override void OnDestroyed()
    {
        if (Avatar.Alive() && Scenes.The<PoolManager>()?.Pools.GetValueOrDefault(PoolKeys.AvatarPrefab) is { } pool) pool.Despawn(Avatar);
    }

    /// <summary>
    /// Moves the figure if a new building would cover it, or if the figure would cover the building or neighbours working there.
    /// </summary>
    private void StepAside(BuildingObject building, PlacingType placingType)
    {
        if (_cell is not { } cell) return;
        if (building.CurrentCoords.Contains(cell)) SetAvatarRandomPosition();
        else if (!GameStates.Is(GameState.MainTutorial) && placingType != PlacingType.ByInitialization
            && (StandingPlaces.IsBefore(cell, building)
                || !StandingPlaces.CanBeSeen(GridController.Instance.GetCoordToCenterWorldPosition(cell))))
            StandBeside(building);
    }

    private static void SendFirstCustomizationAnalytic()
    {
        if (SesionTracking.Instance is not { Initialized: true })
        {
            Log.Error("SessionTracking not initialized. EventName: " + FirstProfileEvent);
            return;
        }
        Log.Info("Send Tutorial Analytic, ".SetColor("#5EC753") + FirstProfileEvent);
        ZVAnalyticsAdapter.SendEvent(FirstProfileEvent);
    }

    /// <summary>
    /// Creates the first record. The name is also set for dialogues, so that they can address the player from the beginning.
    /// </summary>
    private AvatarSaveData First()
    {
        var made = DefaultSavedData;
        SpeakerNames.Set(SnuvelSayDialog.PlayerName, made.Name);
        return made;
    }
}
