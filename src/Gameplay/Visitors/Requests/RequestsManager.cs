namespace Fernhallow;

/// <summary>Manages the workshops and rest stations that neighbours can use.</summary>
public sealed class RequestsManager : Component
{
    private const int CoinsShown = 12;

    public static RequestsManager? Instance => Scenes.The<RequestsManager>();

    /// <summary>
    /// Callback for the end of a timer that all requests share. It is never invoked in this game, because each neighbour has its own timer.
    /// </summary>
    public Action? OnTimerCompleteEvent { get; set; }

    /// <summary>
    /// Callback for the progress of a timer that all requests share. Like <see cref="OnTimerCompleteEvent"/>, it is never invoked.
    /// </summary>
    public Action<float>? OnTimerUpdateEvent { get; set; }

    public RequestsDefaultData _DefaultData { get; init; } = Resources.Load<RequestsDefaultData>(RequestsDefaultData.Path)!;

    /// <summary>Workshops that no neighbour uses. A workshop that was moved may be in the list twice, but is assigned only once.</summary>
    public List<ActivityBuilding> AvailableTaskBuildings { get; set; } = [];

    /// <summary>All rest stations of the village, including full ones.</summary>
    public List<ActivityBuilding> AvailableRestStations { get; set; } = [];

    /// <summary>
    /// All buildings that were ever added for neighbours, whether they are in use or not. The list may contain duplicates.
    /// </summary>
    public List<ActivityBuilding> AllTaskBuildings { get; set; } = [];

    private static IReadOnlyList<CharacterRequest> Neighbours => CharactersManager.Instance?.CharactersInScene ?? [];

    /// <summary>Returns a random free workshop and removes it from the list. Null if all are in use.</summary>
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

    /// <summary>Returns a random rest station with a free spot, or null. The station stays in the list.</summary>
    public ActivityBuilding? GetAvailableRestStationForRequest()
    {
        var free = AvailableRestStations.FindAll(HasRoom);
        return free.Count == 0 ? null : Dice.Pick(free);
    }

    public bool IsRestStationAvailable() => AvailableRestStations.Exists(HasRoom);

    /// <summary>
    /// Whether neighbours sit on all seats of all rest stations. A free seat counts as free here, even if a neighbour is already on its way
    /// to it.
    /// </summary>
    internal bool IsEverySeatTaken => !AvailableRestStations.Exists(static s => s.Alive() && s.InteractingSpots.Count > 0);

    /// <summary>Whether the player can buy another rest station and has a free plot for it.</summary>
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

    /// <summary>
    /// Finds a building of this kind that no other neighbour uses, for a neighbour that continues after a restart. Null if there is none.
    /// </summary>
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
        // The new building changes the paths of all neighbours that start walking from now on.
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
        if (data.CharacterToGive is not { } newcomer || CharactersManager.Instance?.HasUnlockedCharacter(newcomer.ID) != false)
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
