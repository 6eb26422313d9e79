using System.Globalization;

namespace Fernhallow;

/// <summary>Lets crops grow on free cells from time to time. The number of open areas decides how many crops there can be.</summary>
public sealed class BackgroundRewardsController : Component
{
    private const int GROUND_REWARD = PlaceableContents.GroundReward;

    /// <summary>Points at which a crop touches the ground, relative to its foot.</summary>
    private static readonly Vector2[] _groundPoints = [new(-0.2f, 0), new(0, -0.06f), new(0, 0.05f), new(0.2f, 0)];
    /// <summary>Points of a crop that the player should see, relative to its foot.</summary>
    private static readonly Vector2[] _visiblePoints =
        [.. from y in (float[])[-0.06f, 0.09f, 0.25f, 0.41f] from x in (float[])[-0.22f, 0, 0.22f] select new Vector2(x, y)];

    /// <summary>
    /// Positions of a crop in its cell, relative to the lowest corner. Positions near that corner come first, because neighbours seldom
    /// stand there.
    /// </summary>
    private static readonly Vector2[] _spots =
        [new(0, 0.02f), new(0, 0.12f), new(-0.24f, 0.17f), new(0.24f, 0.17f), new(-0.2f, 0.38f), new(0.2f, 0.38f), new(0, 0.29f)];

    /// <summary>Space that the icons over a building can take, relative to the anchor of the icons.</summary>
    private static readonly RectF _iconBounds = new(new Vector2(-0.65f, 0), new Vector2(0.65f, 0.65f));

    private readonly List<BackgroundCropSpawnPosition> _ListOfCropPosition = [];
    private float _timeToSpawnCrops = 10;
    private int _maxCropsOnScreen = 1;
    private int _minCoins = 1;
    private int _maxCoins = 1;
    private int _currentRewardsInScreen;

    public static BackgroundRewardsController? Instance => Scenes.The<BackgroundRewardsController>();

    public int CurrentRewardsInScreen => _currentRewardsInScreen;

    public void UpdateRewardsInScene(int reward) => _currentRewardsInScreen -= reward;

    /// <summary>Whether a crop hides a part of a character who stands at this position.</summary>
    internal static bool HidesFigureAt(Vector2 feet) => Instance.OrNull()?._ListOfCropPosition
        .Exists(p => p.IsOccupied && IsBefore(p.PositionToSpawn.WorldPosition, feet)) == true;

    /// <summary>Removes crops that would hide a part of a character who stands at this position.</summary>
    internal static void MakeRoom(Vector2 feet)
    {
        foreach (var place in Instance.OrNull()?._ListOfCropPosition ?? [])
        {
            if (place.IsOccupied && IsBefore(place.PositionToSpawn.WorldPosition, feet)) place.OnCropDespawn();
        }
    }

    /// <summary>Removes crops from a place that a new object takes.</summary>
    internal static void MakeRoom(RectF taken)
    {
        foreach (var place in Instance.OrNull()?._ListOfCropPosition ?? [])
        {
            var foot = place.PositionToSpawn.WorldPosition;
            if (place.IsOccupied && Array.Exists(_visiblePoints, p => taken.Contains(foot + p))) place.OnCropDespawn();
        }
    }

    protected override void OnStarted() => MainSceneController.WhenReady(this, Initialize);

    private void Initialize()
    {
        Listen(GridAreas_StateController.Instance, a => a.OnUnlockedArea += OnUnlockedArea, a => a.OnUnlockedArea -= OnUnlockedArea);
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        // While the player moves a building, a crop may grow at the building's old place. If the player cancels the move, the crop has to
        // go.
        Listen(PlaceableObjects_Builder.Instance, b => b.OnCancelPlacing += ClearBuiltPlaces, b => b.OnCancelPlacing -= ClearBuiltPlaces);
        Grow();
        FernhallowTutorialController.Instance.Finished.Subscribe(this, () => Run(SpawnCrops()));
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType) => ClearBuiltPlaces();

    /// <summary>
    /// Removes crops under and behind buildings. The player couldn't tap a crop under a building, and no new crop would grow in its place.
    /// A crop behind a building would stick out of the roof.
    /// </summary>
    private void ClearBuiltPlaces()
    {
        var occlusion = new OcclusionMap(onlyHouses: true);
        foreach (var place in _ListOfCropPosition)
        {
            if (place.IsOccupied && !(IsFree(place) && IsOpen(place.PositionToSpawn.WorldPosition, occlusion))) place.OnCropDespawn();
        }
    }

    private void OnUnlockedArea(GridArea area) => Grow();

    /// <summary>Allows more crops, and adds places for them on new land.</summary>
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

    /// <summary>Adds a place for a crop to every cell that can take one.</summary>
    private void UpdateSpawnPositions()
    {
        var grid = GridController.Instance;
        foreach (var coord in grid.GetAvailableCoordsForContent(new Vector2Int(1, 1), GROUND_REWARD) ?? [])
        {
            var spot = PoolManager.Instance.GetPrefabPool(PoolKeys.SpawnerCrop).Spawn();
            spot.SetParent(Owner, keepWorld: false);
            grid.PlaceContent(coord, GROUND_REWARD);
            spot.Transform.WorldPosition = grid.GetCoordToWorldPosition(coord);
            var place = spot.Get<BackgroundCropSpawnPosition>()!;
            place.Cell = coord;
            _ListOfCropPosition.Add(place);
        }
    }

    private IEnumerator<Wait> SpawnCrops()
    {
        while (Owner.ActiveInScene)
        {
            yield return Wait.Seconds(_timeToSpawnCrops);
            // No crop grows during a dialogue or another event in which the player can't pick crops.
            yield return Wait.Until(static () => GameStates.Allows(PlayerAction.PickCrop));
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
        // A place may have been covered by a new building in the meantime.
        var free = _ListOfCropPosition.FindAll(static p => !p.IsOccupied && IsFree(p));
        var occlusion = new OcclusionMap();
        while (free.Count > 0)
        {
            var place = Dice.Pick(free);
            var corner = GridController.Instance.GetCoordToWorldPosition(place.Cell);
            foreach (var spot in _spots)
            {
                var foot = corner + spot;
                if (!IsOpen(foot, occlusion) || IsBeforeSomebody(foot)
                    || !InGameUIController.Instance.AreUncovered(_visiblePoints.Select(p => foot + p)))
                    continue;
                place.PositionToSpawn.WorldPosition = foot;
                return place;
            }
            free.Remove(place);
        }
        return null;
    }

    /// <summary>
    /// Whether a crop can grow at this position. There must be no plant, water or plot under the crop, and no building or icon in front of
    /// it.
    /// </summary>
    private static bool IsOpen(Vector2 foot, OcclusionMap occlusion) => !Clearing.IsWater(foot) && !VillageMap.IsOverPlot(foot)
        && !Array.Exists(_groundPoints, p => occlusion.IsCovered(foot + p))
        && !Array.Exists(_visiblePoints, p => occlusion.IsHidden(foot + p, foot.Y) || LabelPlacement.IsUnderLabel(foot + p))
        && !MainSceneController.Instance.PlacedBuildings.Any(b => b.HasIcons
            && Array.Exists(_visiblePoints, p =>
            _iconBounds.Contains(foot + p - b.BuildingUIController!.Icons.Owner.Transform.WorldPosition)));

    private static bool IsBeforeSomebody(Vector2 crop) =>
        CharactersManager.Instance?.CharactersInScene.Exists(n => IsBefore(crop, n.Owner.Transform.WorldPosition)) == true;

    private static bool IsBefore(Vector2 crop, Vector2 feet) => MathF.Abs(crop.X - feet.X) < 0.35f && feet.Y - crop.Y is > 0 and < 0.4f;

    private static bool IsFree(BackgroundCropSpawnPosition place) =>
        GridController.Instance.MyTilemap.TryGetValue(place.Cell, out var tile) && (tile.Content & PlaceableContents.Building) == 0;
}
