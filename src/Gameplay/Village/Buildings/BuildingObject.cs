/*
 * Connects a building on the map with its companions for activity, special requests, icons and
 * sounds, each of which may be null. Init passes the data on and reads the building type, which
 * later decides in OnSelected what a tap does. Changes of the placing state, placing and removal
 * run the base class first, then raise the building's own event and after it the static one. The
 * spawn animation is left to a shared manager, whose finish event is matched to the building by
 * id.
 */
namespace Fernhallow;

/// <summary>Building on the map. It raises events when it changes, and reacts to taps according to its type.</summary>
public sealed class BuildingObject : PlaceableObject, ITapped
{
    private BuildingElementSpawnConfig[]? _elements;

    public static event Action<BuildingObject, PlacingType>? OnBuildingPlacedGlobal;
    public static event Action<BuildingObject, PlacingObjectState>? OnBuildingIsPlacingGlobal;
    public static event Action<BuildingObject>? OnBuildingRemovedGlobal;

    /// <summary>Raised when the player taps the building or its bubble.</summary>
    internal event Action? Selected;

    /// <summary>Raised when a special building was tapped and has reacted.</summary>
    public event Action? OnTutorialBuildingClicked;
    public event Action<BuildingObject, PlacingType>? OnBuildingPlaced;
    public event Action<BuildingObject, PlacingObjectState>? OnBuildingIsPlacing;
    public event Action<BuildingObject>? OnBuildingRemoved;

    /// <summary>Hand with which tutorials point at the building.</summary>
    public SceneObject? HandTutorial { get; set; }
    public SpecialBuildingRequest? SpecialBuildingRequest { get; set; }
    public PlayBuildingAudios? playBuildingAudios { get; set; }
    public ActivityBuilding? ActivityBuilding { get; set; }
    public BuildingUIController? BuildingUIController { get; set; }
    public BuildingType BuildingType { get; private set; }

    /// <summary>Whether the building regularly has a bubble or a countdown over it.</summary>
    internal bool HasIcons => BuildingType is not (BuildingType.TaskBuilding or BuildingType.RestStation);

    /// <summary>
    /// Null if the data is of another kind. Init then leaves BuildingType at its default and gives
    /// ActivityBuilding no data.
    /// </summary>
    public BuildingData? BuildingData => MySaveData.Data as BuildingData;

    /// <summary>How the parts of a new building appear. Unless other values are set, all parts appear one after another.</summary>
    public IReadOnlyList<BuildingElementSpawnConfig> BuildingElementSpawnConfigs
    {
        // Made on the first read and then kept, so parts added later are not picked up. Three
        // parts give false with Basic, true with Big and true with Basic.
        get => _elements ??= [.. (Owner.Get<BuildingView>()?.Parts ?? []).Select(static (part, i) =>
            new BuildingElementSpawnConfig(part.Transform, i > 0, i == 1 ? SpawnParticleType.Big : SpawnParticleType.Basic))];
        set => _elements = [.. value];
    }

    public override void Init(PlaceableObject_SaveData saveData, PlacingObjectState initialState)
    {
        base.Init(saveData, initialState);
        if (BuildingData is { } data)
        {
            ActivityBuilding?.SetBuildingData(this, data);
            BuildingType = data.BuildingType;
        }
        EnableHandTutorial(false);
        playBuildingAudios?.PlayAudios();
    }

    public override void SetPlacingState(PlacingObjectState newState)
    {
        base.SetPlacingState(newState);
        OnBuildingIsPlacing.Raise(this, newState);
        OnBuildingIsPlacingGlobal.Raise(this, newState);
    }

    public override void Place(PlacingType placingType)
    {
        base.Place(placingType);
        OnBuildingPlaced.Raise(this, placingType);
        OnBuildingPlacedGlobal.Raise(this, placingType);
    }

    public override void Remove()
    {
        base.Remove();
        OnBuildingRemoved.Raise(this);
        OnBuildingRemovedGlobal.Raise(this);
    }

    public override void SendPlaceAnalytic(PlacingType placingType)
    {
        // Only the first placing is reported. Without a MainSceneController, the count is sent as
        // 0.
        if (placingType != PlacingType.ByPlacingFirstTime) return;
        var count = MainSceneController.Instance?.GetPlacedBuildingsCount() ?? 0;
        SesionTracking.SendAndLog("BuyBuilding", "SessionTracking not initialized",
            $"SendPlaceAnalytic, dataid: {MySaveData.DataId}, type: {BuildingType}, "
            + $"session: {SesionTracking.Instance.GameSession}, buildings_count: {count}",
            ("building_id", MySaveData.DataId), ("building_type", BuildingType.ToString()),
            ("game_session", SesionTracking.Instance.GameSession), ("buildings_count", count));
    }

    public void OnTapped(Pointer pointer) => OnSelected();

    /// <summary>
    /// Raises Selected for each allowed tap, even if the type has no reaction of its own, as with
    /// rest places. The first matching case wins: in a workshop with both a character to unlock and
    /// coins to claim, the tap goes to the character and the coins stay.
    /// </summary>
    public void OnSelected()
    {
        if (!GameStates.Allows(PlayerAction.TapWorld)) return;
        Selected.Raise();
        switch (BuildingType)
        {
            case BuildingType.TaskBuilding when BuildingUIController is { CanUnlockCharacter: true } ui:
                ui.ClickCharacterIcon();
                break;
            case BuildingType.TaskBuilding when ActivityBuilding is { IsBeingUsed: false } activity && activity.HasCoinsToClaim():
                activity.ClaimCoins();
                break;
            case BuildingType.SpecialBuilding or BuildingType.EssentialBuilding:
                HandleClickSpecialBuilding();
                break;
        }
    }

    /// <summary>
    /// Checks UseFeature here and not in OnSelected, so that direct calls obey it too.
    /// </summary>
    public void HandleClickSpecialBuilding()
    {
        if (GameStates.Allows(PlayerAction.UseFeature)) SpecialBuildingRequest?.OnClicked();
    }

    public void SendTutorialEvent()
    {
        EnableCollider(true, 0);
        OnTutorialBuildingClicked.Raise();
    }

    public void ClaimCoins() => ActivityBuilding?.ClaimCoins();

    public bool CanUnlockCharacter() => BuildingUIController?.CanUnlockCharacter ?? false;

    /// <summary>
    /// Does nothing while BuildingUIController is null, so Init can hide the hand only if the
    /// controller has been set before.
    /// </summary>
    public void EnableHandTutorial(bool enable) => BuildingUIController?.Icons.ShowHand(HandTutorial, enable);

    /// <summary>Picks the building up, so that the player can move it.</summary>
    public void EnterBuildingMode(bool isEnabled) => PlaceableObjects_Builder.Instance.SetBuildingToMoving(isEnabled, this);

    /// <summary>
    /// Returning true means that finished is called later, when the manager reports this id. False
    /// means that there is no manager, and finished is not called from here.
    /// </summary>
    protected override bool PlaySpawnAnimation(bool isTest, Action finished)
    {
        if (SpawnBuildingParticlesManager.Instance.OrNull() is not { } animations) return false;
        // Subscribes before the start, so that an animation that ends at once is not missed.
        animations.OnFinishedAnimation += OnFinished;
        animations.StartChainedSpawnAnimation(this, isTest);
        return true;

        void OnFinished(string id)
        {
            // Reports with other ids are ignored and keep the subscription. It is removed before
            // finished runs, so a repeated report can't call finished twice.
            if (id != MySaveData.DataId) return;
            animations.OnFinishedAnimation -= OnFinished;
            finished();
        }
    }
}
