namespace Fernhallow;

/// <summary>Where one visitor at a time works or rests, and leaves coins to claim.</summary>
public sealed class ActivityBuilding : Component
{
    private int _CoinsToClaim;

    public static event Action? OnInteractionSpotReturned;
    public static event Action? OnInteractionSpotUsed;

    public event Action<ActivityBuilding>? OnRequestStarted;
    public event Action? OnRequestFinished;

    public BuildingObject BuildingObject { get; private set; } = null!; // set by its building
    public BuildingData BuildingData { get; private set; } = null!;

    /// <summary>The free spots.</summary>
    public List<InteractionSpot> InteractingSpots { get; init; } = [];

    /// <summary>All spots, taken or not.</summary>
    internal IReadOnlyList<InteractionSpot> Spots => field ??= Owner.GetBelow<InteractionSpot>(includeInactive: true);

    /// <summary>Visitors on their way here.</summary>
    public int WaitingInteractions { get; set; }
    public TimerRequestBuiling? timerRequestBuilding { get; set; }

    /// <summary>A second way for coins, from the building itself and with a sign to claim them. No building of the village takes it: what
    /// its worker makes goes to the bar.</summary>
    public BuildingResourceGenerator? ResourceGenerator { get; set; }
    public CharacterRequest? CharacterDoingActivity { get; private set; }
    public bool IsBeingUsed { get; private set; }

    public void SetBuildingData(BuildingObject buildingObject, BuildingData buildingData) =>
        (BuildingObject, BuildingData) = (buildingObject, buildingData);

    /// <summary>A visitor begins to work or to rest.</summary>
    /// <returns>Its spot, if one is free.</returns>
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

    /// <summary>Any spot, taken or not.</summary>
    public InteractionSpot? ForceFindInteractionSpot() => Spots.Count > 0 ? Spots[0] : null;

    public void ReturnInteractionSpot(InteractionSpot? spot)
    {
        if (spot != null && !InteractingSpots.Contains(spot)) InteractingSpots.Add(spot);
        OnInteractionSpotReturned.Raise();
        OnRequestFinished.Raise();
        IsBeingUsed = false;
    }

    /// <summary>Where a visitor can stand who leaves the building; its own cell when the village is full.</summary>
    public Vector3Int GetClosestCoordForCharacter()
    {
        var free = GridController.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Visitor);
        return free == null ? BuildingObject.SavedCoord : GridController.GetClosestCoord(BuildingObject.SavedCoord, free);
    }

    /// <summary>Somebody begins to work.</summary>
    public void StartGeneratingCoins(float spawnInterval, int spawnCount, (int Least, int Most) rewardRange) =>
        ResourceGenerator?.StartGenerating(spawnInterval, spawnCount, rewardRange, BuildingData);

    public void StopGeneratingCoins() => ResourceGenerator?.StopGenerating();

    /// <summary>The end of the way of <see cref="ResourceGenerator"/>.</summary>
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
