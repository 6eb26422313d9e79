namespace Fernhallow;

/// <summary>Knows which buildings are free for neighbours to work and rest in.</summary>
public sealed class RequestsManager : Component
{
    private const int CoinsShown = 12;

    public static RequestsManager? Instance => Scenes.The<RequestsManager>();

    /// <summary>For scenes in which requests run by a common clock. Here each neighbour has its own, and nobody raises them.</summary>
    public Action? OnTimerCompleteEvent { get; set; }

    /// <inheritdoc cref="OnTimerCompleteEvent"/>
    public Action<float>? OnTimerUpdateEvent { get; set; }

    public RequestsDefaultData _DefaultData { get; init; } = Resources.Load<RequestsDefaultData>(RequestsDefaultData.Path)!;

    /// <summary>Workshops in which nobody works. One that was moved may stand here twice, and is still handed out once.</summary>
    public List<ActivityBuilding> AvailableTaskBuildings { get; set; } = [];

    /// <summary>All places to rest; how much room they have their spots tell.</summary>
    public List<ActivityBuilding> AvailableRestStations { get; set; } = [];

    /// <summary>Whatever was ever added.</summary>
    public List<ActivityBuilding> AllTaskBuildings { get; set; } = [];

    private static IReadOnlyList<CharacterRequest> Neighbours => CharactersManager.Instance?.CharactersInScene ?? [];

    /// <summary>One by chance, which is taken off the list; null when all are in use.</summary>
    public ActivityBuilding? GetAvailableTaskBuildingForRequest()
    {
        var free = AvailableTaskBuildings.FindAll(static b => b.Alive() && !IsHeld(b));
        if (free.Count == 0) return null;
        var drawn = Dice.Pick(free);
        AvailableTaskBuildings.Remove(drawn);
        return drawn;
    }

    public void RemoveAvailableBuildingForRequest(ActivityBuilding? building)
    {
        if (building == null) return;
        PoolOf(building)?.Remove(building);
    }

    public void AddAvailableBuildingForRequest(ActivityBuilding? building)
    {
        if (building == null) return;
        PoolOf(building)?.Add(building);
        AllTaskBuildings.Add(building);
    }

    /// <summary>One by chance that has room. It stays on the list.</summary>
    public ActivityBuilding? GetAvailableRestStationForRequest()
    {
        var free = AvailableRestStations.FindAll(HasRoom);
        return free.Count == 0 ? null : Dice.Pick(free);
    }

    public bool IsRestStationAvailable() => AvailableRestStations.Exists(HasRoom);

    /// <summary>Somebody sits on every seat. One that is seen empty may be kept for who is on the way.</summary>
    internal bool IsEverySeatTaken => !AvailableRestStations.Exists(static s => s.Alive() && s.InteractingSpots.Count > 0);

    /// <summary>The store has another place to rest, and the village a plot for it.</summary>
    internal static bool IsPlaceToRestSold => MainSceneController.Instance is { } town
        && AssetReferencesManager.Instance.GetBuildingsData().Any(b => b.BuildingType == BuildingType.RestStation
            && town.GetPlacedBuildingsCountById(b.ID) < b.TimesCanBeBought
            && (b.NeededBuilding == null || town.GetPlacedBuildingsCountById(b.NeededBuilding.ID) > 0)
            && PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(b.Size, b.ContentMask) != null);

    public ActivityBuilding? FindAvailableTaskBuildingByCharacter(ForestCharacter character) =>
        AllTaskBuildings.Find(b => b.BuildingData.ID == character.CurrentBuildingID);

    public BuildingData? GetNeededRestStationData() => _DefaultData.DefaultRestStationData;

    public int GetCoinsRewards()
    {
        var row = BalanceManager.Instance.GetCharactersBalance()
            .GetBalanceByCharactersCount(CharactersManager.Instance?.CurrentCharactersNumber() ?? 0);
        return Dice.Int((int)row.MinTaskCoins, (int)row.MaxTaskCoins + 1);
    }

    public void GiveCoinRewards(CharacterRequest character, bool giveRewards)
    {
        if (giveRewards) Rewards.Give(Reward.Coins(GetCoinsRewards()) with { Pieces = CoinsShown }, from: character.Owner);
    }

    /// <summary>A building of this kind for somebody who comes back after a start, if there is one that nobody else has.</summary>
    internal ActivityBuilding? FindFor(CharacterRequest neighbour, string id)
    {
        if (MainSceneController.Instance is not { } town) return null;
        foreach (var building in town.PlacedBuildings)
        {
            if (building.MySaveData.DataId != id || building.ActivityBuilding is not { } activity) continue;
            if (building.BuildingType == BuildingType.RestStation ? HasRoom(activity) : !IsHeld(activity, neighbour)) return activity;
        }
        return null;
    }

    protected override void OnEnabled()
    {
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        Listen(() => BuildingObject.OnBuildingRemovedGlobal += OnBuildingRemoved,
            () => BuildingObject.OnBuildingRemovedGlobal -= OnBuildingRemoved);
    }

    private static bool IsHeld(ActivityBuilding building) => IsHeld(building, null);

    private static bool IsHeld(ActivityBuilding building, CharacterRequest? except)
    {
        foreach (var neighbour in Neighbours)
        {
            if (neighbour != except && neighbour.CurrentBuildingForRequest == building) return true;
        }
        return false;
    }

    private static bool HasRoom(ActivityBuilding station) =>
        station.Alive() && station.InteractingSpots.Count > station.WaitingInteractions;

    private List<ActivityBuilding>? PoolOf(ActivityBuilding building) => building.BuildingData.BuildingType switch
    {
        BuildingType.TaskBuilding => AvailableTaskBuildings,
        BuildingType.RestStation => AvailableRestStations,
        _ => null,
    };

    private void OnBuildingPlaced(BuildingObject placedBuilding, PlacingType placingType)
    {
        Join(placedBuilding);
        if (placingType == PlacingType.ByInitialization) return;
        // Whoever sets off from now on walks round it.
        SnuvelPathfinding.Instance?.GetWalkableCoords();
        SnuvelPathfinding.Instance?.CreatePathFinder();
        foreach (var neighbour in Neighbours) neighbour.OnPlaced(placedBuilding);
    }

    private void Join(BuildingObject placedBuilding)
    {
        if (placedBuilding.BuildingData is not { } data)
        {
            Log.Error("Building placed without building data");
            return;
        }
        if (placedBuilding.ActivityBuilding == null)
        {
            if (data.BuildingType == BuildingType.TaskBuilding) Log.Error("Building placed without activity building");
            return;
        }
        if (data.CharacterToGive is not { } guest || CharactersManager.Instance?.HasUnlockedCharacter(guest.ID) != false)
            AddAvailableBuildingForRequest(placedBuilding.ActivityBuilding);
    }

    private void OnBuildingRemoved(BuildingObject building)
    {
        if (building.ActivityBuilding is not { } activity) return;
        foreach (var list in (List<ActivityBuilding>[])[AvailableTaskBuildings, AvailableRestStations, AllTaskBuildings])
            list.RemoveAll(b => b == activity);
        foreach (var neighbour in Neighbours.ToArray()) neighbour.OnRemoved(building);
    }
}
