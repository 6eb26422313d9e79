using System.Globalization;

namespace Fernhallow.Village;

/// <summary>Lets crops grow on free cells, one now and then, as many as the open areas allow.</summary>
public sealed class BackgroundRewardsController : Component
{
    private const int GROUND_REWARD = PlaceableContents.GroundReward;

    /// <summary>Where a crop touches the ground, and what is to be seen of it.</summary>
    private static readonly Vector2[] _root = [new(-0.2f, 0), new(0, -0.06f), new(0, 0.05f), new(0.2f, 0)];
    private static readonly Vector2[] _top = [new(0, 0.3f), new(0, 0.42f)];

    private readonly List<BackgroundCropSpawnPosition> _ListOfCropPosition = [];
    private float _timeToSpawnCrops = 10;
    private int _maxCropsOnScreen = 1;
    private int _minCoins = 1;
    private int _maxCoins = 1;
    private int _currentRewardsInScreen;

    public static BackgroundRewardsController Instance => Scenes.The<BackgroundRewardsController>();

    public int CurrentRewardsInScreen => _currentRewardsInScreen;

    public void UpdateRewardsInScene(int reward) => _currentRewardsInScreen -= reward;

    protected override void OnStarted() => MainSceneController.WhenReady(this, Initialize);

    private void Initialize()
    {
        Listen(GridAreas_StateController.Instance, a => a.OnUnlockedArea += OnUnlockedArea, a => a.OnUnlockedArea -= OnUnlockedArea);
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        // A building that was carried comes back to a place where something may have grown.
        Listen(PlaceableObjects_Builder.Instance, b => b.OnCancelPlacing += ClearBuiltPlaces, b => b.OnCancelPlacing -= ClearBuiltPlaces);
        Grow();
        FernhallowTutorialController.Instance.Finished.WhenDone(this, () => Run(SpawnCrops()));
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType) => ClearBuiltPlaces();

    /// <summary>Under a building nobody could tap the crop, and it would keep others from growing. From behind it would look out of the
    /// roof.</summary>
    private void ClearBuiltPlaces()
    {
        var houses = Standing().Where(static s => s.Owner.GetAbove<BuildingObject>() != null).ToArray();
        foreach (var place in _ListOfCropPosition)
        {
            if (place.IsOccupied && !(IsBare(place) && IsOpen(place.PositionToSpawn.WorldPosition, houses))) place.OnCropDespawn();
        }
    }

    private void OnUnlockedArea(GridArea area) => Grow();

    /// <summary>More crops, on more places.</summary>
    private void Grow()
    {
        GetBalanceData();
        UpdateSpawnPositions();
    }

    private void GetBalanceData()
    {
        var (count, rows) = (
            GridAreas_StateController.Instance.UnlockedAreasCount, BalanceReferencesData.LoadFromResources().AreasBalance.Data);
        var at = count - 1;
        if (at >= rows.Length)
        {
            Log.Error(
                string.Create(CultureInfo.InvariantCulture,
                    $"AreasBalance scriptable doesnt contain enough data for all areas. Target index: {at} Data Length: {rows.Length}"));
            at = rows.Length - 1;
        }
        if (at < 0 || rows[at].Areas != count)
        {
            Log.Error("Balance Area not found");
            return;
        }
        var row = rows[at];
        (_minCoins, _maxCoins, _maxCropsOnScreen) = (row.MinReward_BackCrop, row.MaxReward_BackCrop, row.MaxSpawn_BackCrop);
        _timeToSpawnCrops = Dice.Float(row.MinTime_BackCrop, row.MaxTime_BackCrop);
    }

    /// <summary>Every cell that can take a crop gets a place for one.</summary>
    private void UpdateSpawnPositions()
    {
        var grid = GridController.Instance;
        foreach (var coord in grid.GetAvailableCoordsForContent(new Vector2Int(1, 1), GROUND_REWARD) ?? [])
        {
            var spot = PoolManager.Instance.GetPrefabPool(PoolKeys.SpawnerCrop).Spawn();
            spot.SetParent(Owner, keepWorld: false);
            grid.PlaceContent(coord, GROUND_REWARD);
            spot.Transform.WorldPosition = grid.GetCoordToWorldPosition(coord);
            _ListOfCropPosition.Add(spot.Get<BackgroundCropSpawnPosition>()!);
        }
    }

    private IEnumerator<Wait> SpawnCrops()
    {
        while (Owner.ActiveInScene)
        {
            yield return Wait.Seconds(_timeToSpawnCrops);
            if (_currentRewardsInScreen < _maxCropsOnScreen && GetFreePosition() is { } place)
            {
                place.SpawnCrop(Dice.Int(_minCoins, _maxCoins));
                _currentRewardsInScreen++;
            }
            while (_currentRewardsInScreen >= _maxCropsOnScreen) yield return Wait.Seconds(0.5f);
        }
    }

    private BackgroundCropSpawnPosition? GetFreePosition()
    {
        if (_ListOfCropPosition.Count == 0) Log.Error("List of Crop Position is empty");
        // A building may have come to stand where a crop could grow.
        var free = _ListOfCropPosition.FindAll(static p => !p.IsOccupied && IsBare(p));
        var standing = Standing().ToArray();
        while (free.Count > 0)
        {
            var place = Dice.Pick(free);
            if (IsOpen(place.PositionToSpawn.WorldPosition, standing)) return place;
            free.Remove(place);
        }
        return null;
    }

    private static IEnumerable<SpriteRenderer> Standing() =>
        Scenes.FindAll<SpriteRenderer>().Where(static s => s.SortingLayer == SortingLayers.Default);

    /// <summary>On a tree or a bush nothing grows, nor in the water, nor out of sight.</summary>
    private static bool IsOpen(Vector2 foot, SpriteRenderer[] standing)
    {
        if (Clearing.IsWater(foot)) return false;
        foreach (var thing in standing) // hundreds, for each place that is tried
        {
            if (Covers(thing, foot, _root) || thing.Owner.Transform.WorldDepth < foot.Y && Covers(thing, foot, _top)) return false;
        }
        return true;
    }

    private static bool Covers(SpriteRenderer thing, Vector2 foot, Vector2[] places)
    {
        foreach (var place in places)
        {
            if (thing.Covers(foot + place)) return true;
        }
        return false;
    }

    private static bool IsBare(BackgroundCropSpawnPosition place)
    {
        var coord = GridController.GetWorldPositionToCoord(place.PositionToSpawn.WorldPosition);
        return GridController.Instance.MyTilemap.TryGetValue(coord, out var tile) && (tile.Content & PlaceableContents.Building) == 0;
    }
}
