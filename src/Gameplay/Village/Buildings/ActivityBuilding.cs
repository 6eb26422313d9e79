namespace Fernhallow;

/// <summary>Part of a workshop or a rest place that manages its spots, where neighbours work or rest.</summary>
public sealed class ActivityBuilding : Component
{
    private int _CoinsToClaim;

    public static event Action? OnInteractionSpotReturned;
    public static event Action? OnInteractionSpotUsed;

    public event Action<ActivityBuilding>? OnRequestStarted;
    public event Action? OnRequestFinished;

    public BuildingObject BuildingObject { get; private set; } = null!; // set by BuildingObject.Init
    public BuildingData BuildingData { get; private set; } = null!;

    /// <summary>The spots that are free.</summary>
    public List<InteractionSpot> InteractingSpots { get; init; } = [];

    /// <summary>All spots, whether taken or free.</summary>
    internal IReadOnlyList<InteractionSpot> Spots => field ??= Owner.GetBelow<InteractionSpot>(includeInactive: true);

    /// <summary>Number of neighbours on their way to the building.</summary>
    public int WaitingInteractions { get; set; }
    public TimerRequestBuiling? timerRequestBuilding { get; set; }

    /// <summary>
    /// Generator for coins that jump out of the building itself. It is null in all buildings of the village, because their workers make
    /// goods for the resource bar instead.
    /// </summary>
    public BuildingResourceGenerator? ResourceGenerator { get; set; }
    public CharacterRequest? CharacterDoingActivity { get; private set; }
    public bool IsBeingUsed { get; private set; }

    public void SetBuildingData(BuildingObject buildingObject, BuildingData buildingData) =>
        (BuildingObject, BuildingData) = (buildingObject, buildingData);

    /// <summary>Marks the building as used when a neighbour begins to work or rest.</summary>
    /// <returns>The spot for the neighbour, or null if none is free.</returns>
    public InteractionSpot? StartRequest(CharacterRequest newCharacter)
    {
        if (timerRequestBuilding is { isInitialized: false } timer) timer.Initialize();
        CharacterDoingActivity = newCharacter;
        IsBeingUsed = true;
        OnInteractionSpotUsed.Raise();
        OnRequestStarted.Raise(this);
        return GetAvailableInteractionSpot();
    }

    public InteractionSpot? GetAvailableInteractionSpot()
    {
        if (InteractingSpots.Count == 0)
        {
            Log.Error("No interaction spots available, please check the building prefab for: " + BuildingData.ID);
            return null;
        }
        var at = Dice.Int(0, InteractingSpots.Count);
        var spot = InteractingSpots[at];
        InteractingSpots.RemoveAt(at);
        return spot;
    }

    /// <summary>Returns the first spot, even if it is taken. Null if the building has no spots.</summary>
    public InteractionSpot? ForceFindInteractionSpot() => Spots.Count > 0 ? Spots[0] : null;

    public void ReturnInteractionSpot(InteractionSpot? spot)
    {
        if (spot != null && !InteractingSpots.Contains(spot)) InteractingSpots.Add(spot);
        OnInteractionSpotReturned.Raise();
        OnRequestFinished.Raise();
        IsBeingUsed = false;
    }

    /// <summary>
    /// Returns the free cell closest to the building, for a neighbour who leaves it. In a full village it is the building's own cell.
    /// </summary>
    public Vector3Int GetClosestCoordForCharacter()
    {
        var free = GridController.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Visitor);
        return free == null ? BuildingObject.SavedCoord : GridController.GetClosestCoord(BuildingObject.SavedCoord, free);
    }

    /// <summary>Starts the <see cref="ResourceGenerator"/>, if there is one, when a neighbour begins to work.</summary>
    public void StartGeneratingCoins(float spawnInterval, int spawnCount, (int Least, int Most) rewardRange) =>
        ResourceGenerator?.StartGenerating(spawnInterval, spawnCount, rewardRange, BuildingData);

    public void StopGeneratingCoins() => ResourceGenerator?.StopGenerating();

    /// <summary>Shows the icon for claiming the coins of the <see cref="ResourceGenerator"/>.</summary>
    public void ActivateClaimUI(int coins, CharacterRequest characterRequest)
    {
        CharacterDoingActivity = characterRequest;
        IsBeingUsed = false;
        _CoinsToClaim = coins;
        BuildingObject.EnableCollider(true, 0);
        BuildingObject.BuildingUIController?.EnableClaimCoin(true);
    }

    public bool HasCoinsToClaim() => _CoinsToClaim > 0;

    public void ClaimCoins()
    {
        var coins = _CoinsToClaim;
        if (coins > 0) Rewards.Give(Reward.Coins(coins), from: BuildingObject.Owner);
        _CoinsToClaim = 0;
        BuildingObject.BuildingUIController?.EnableClaimCoin(false);
        CharacterDoingActivity?.OnClaimCoins();
    }
}
