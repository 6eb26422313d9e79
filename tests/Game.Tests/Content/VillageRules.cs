/*
 * Compares the data tables, the JSON assets and the village map with each other and returns one
 * message for each broken rule. FindErrors joins seven iterators, which share no mutable state:
 * they read the balance data, the asset references, which must be loaded before, and the map file.
 * The first five mostly compare numbers and links between rows. The last two work on the map: one
 * fills the plots as a buying player would, the other searches the paths to them.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Checks the assumptions of the village about its tables: a new player can pay the first prices, all rows exist, and every building has a
/// plot.
/// </summary>
public sealed class VillageRules : IContentCheck
{
    /// <summary>
    /// The order counts: Prices takes the first two entries only, so special buildings are not held
    /// to its rule of rising prices.
    /// </summary>
    private static readonly string[] _sold = [
        BuildingCategoriesKeys.TaskBuildingKey, BuildingCategoriesKeys.RestingStationKey, BuildingCategoriesKeys.SpecialBuildingKey];

    private static readonly BalanceReferencesData _balance = BalanceReferencesData.LoadFromResources();

    /// <summary>
    /// Limits for the loops below, in case a table contains a far too high number by mistake. Other checks report such numbers.
    /// </summary>
    private const int MaxLevels = 99, MaxOfAKind = 9;

    /// <summary>
    /// The spreads run all checks to their end at once, so an exception in one of them loses the
    /// messages of the others too.
    /// </summary>
    public IEnumerable<string> FindErrors() =>
    [.. Buildings(), .. Balance(), .. Prices(), .. Gifts(), .. FirstSteps(), .. Plots(), .. Doors()];

    /// <summary>
    /// The query runs anew at each use, category by category in the order of _sold. The cast throws
    /// if a category holds anything but buildings.
    /// </summary>
    private static IEnumerable<BuildingData> OnSale =>
        _sold.SelectMany(static c => AssetReferencesData.Instance!.GetAssetReferencesByCategory(c)).Cast<BuildingData>();

    private static IEnumerable<string> Buildings()
    {
        // One set for the whole loop, as OnSale would otherwise be collected again for each
        // building and each step of a chain.
        var onSale = OnSale.ToHashSet();
        var met = FlowchartAssetRecord.GetFlowcharts().Select(static f => f.Owner.Name).ToHashSet();
        foreach (var building in AssetReferencesData.Instance!.IndexedAssetsById.Values.OfType<BuildingData>())
        {
            var place = $"{SourceFiles.Line("buildings.csv", building.ID)}: {building.ID}";
            if (building.CanBePurchased && !onSale.Contains(building)) yield return place + " can be bought, but is missing in the store";
            // A workshop without a needed building is open to a new player at once, which only the
            // first house may be.
            if (building is TaskBuilding && building.NeededBuilding == null && building.ID != BuildingIds.FirstHouse)
                yield return place + " can be bought before " + BuildingIds.FirstHouse;
            if (building is SpecialBuildingData { SpecialInteractableType: SpecialInteractableType.Request }
                and { TimesCanBeBought: not 1 })
                yield return place + " can only be bought once, because all buildings of this kind share a countdown";
            if (building is SpecialBuildingData { SpecialInteractableType: SpecialInteractableType.UI, UIToOpen.Length: 0 })
                yield return place + " opens no window";
            if (building is RestStationData rest && rest.Spots.Count != rest.RestingSpaces)
                yield return place + " must have as many spots in rest-spots.csv as places in rest-stations.csv";
            if (building is ConstructionBuildingData { BuildingToConstruct: null }) yield return place + " has no finished building";
            if (building.CharacterToGive is { } neighbour && !met.Contains(neighbour.ID))
                yield return place + $" brings {neighbour.ID}, but the dialogue of their first meeting is missing";
            if (building is SpecialBuildingData && !_balance.SpecialBuildingsData.Data.ContainsKey(building.ID))
                yield return place + " has no row in special-buildings.csv";
            // Follows the chain of needed buildings to its end. The building itself may be off
            // sale, but not those it depends on. If A needs B and B needs A, the walk never
            // reaches null, so the step limit ends it: the 51st building in a chain is reported
            // like one that can't be bought.
            var needed = building;
            for (var steps = 0; needed != null; needed = needed.NeededBuilding)
            {
                if (needed != building && !onSale.Contains(needed) || ++steps > 50)
                {
                    yield return place + " needs a building that can't be bought";
                    break;
                }
            }
        }
    }

    private static IEnumerable<string> Balance()
    {
        var (areas, visitors, timers) = (_balance.AreasBalance.Data, _balance.CharactersBalance.Data, _balance.GeneralTimers);
        // Comparing the sequence also finds wrong order, gaps and doubles: 1, 2, 2, 3 fails as
        // well as 1, 3.
        if (!areas.Select(static a => a.Areas).SequenceEqual([1, 2, 3, 4, 5, 6]))
            yield return "areas-balance.csv needs a row for each number of open areas from 1 to 6";
        // Rewards need a real range, while the two times may be equal.
        if (areas.Any(static a => a.MaxReward_BackCrop <= a.MinReward_BackCrop || a.MaxTime_BackCrop < a.MinTime_BackCrop))
            yield return "areas-balance.csv: a maximum is less than its minimum";
        if (visitors[0].Characters != 0) yield return "characters-balance.csv has no row for a village without visitors";
        // Sorting and removing doubles changes nothing only if the numbers rise strictly: 0, 2, 1
        // becomes 0, 1, 2, and 0, 1, 1 becomes the shorter 0, 1.
        if (!visitors.Select(static v => v.Characters).SequenceEqual(visitors.Select(static v => v.Characters).Order().Distinct()))
            yield return "characters-balance.csv: the numbers of visitors must increase";
        if (visitors.Take(2).Any(static v => v.TasksPerCharacter != 1))
            yield return "characters-balance.csv: the first neighbour must be tired after one task";
        // Counts kinds of buildings, so one that can be bought several times still brings a single
        // neighbour here.
        if (OnSale.Count(static b =>
            b.CharacterToGive != null) > Resources.Load<CharacterCapacityData>(CharacterCapacityData.Path)!.BaseCapacity)
            yield return "CharacterCapacityData.json: there are fewer beds than neighbours";
        // Rows without a value for exp are left out first, so the pairs below join the levels on
        // either side of such a row.
        TableRow[] levels = [.. TableFile.Read("levels").Where(static l => l.Find("exp") != null)];
        foreach (var (before, level) in levels.Zip(levels.Skip(1)).Where(static l => l.Second.Int("exp") <= l.First.Int("exp")))
            yield return $"{level.SourceLocation}: exp: this level must need more than the previous one, {before.Text("exp")}";
        // The product is zero as soon as one of the three lists has no entry.
        if (timers.OakTutorialTimers.Length * timers.OakDailyTimers.Length * timers.SpecialBuildingsTutorialTimers.Length == 0)
            yield return "general-timers.csv: a list is empty";
    }

    /// <summary>Checks that later buildings cost more, but not too much more, and that every price fits on its sign.</summary>
    private static IEnumerable<string> Prices()
    {
        // Each category starts again from zero, so its first building only has to cost at least 1.
        foreach (var category in _sold[..2])
        {
            var before = 0;
            foreach (var building in AssetReferencesData.Instance!.GetAssetReferencesByCategory(category).Cast<BuildingData>()
                .Where(static b => b.HasBalance)) // leaves out buildings without prices, which the check BuildingRows reports
            {
                // The order of the category is the order of comparison, and equal prices are an
                // error too.
                if (building.Price <= before) yield return $"{building.ID} must cost more than the building before it";
                // After a price of 100, 350 still passes and 351 is reported. The first building
                // has nothing to be measured against, and places to rest have no upper limit.
                if (building is TaskBuilding && before > 0 && building.Price > 3.5f * before)
                    yield return $"{building.ID} costs more than 3.5 times as much as the building before it";
                before = building.Price;
            }
        }
        if (_balance.AreaPrices.Data.Values.Any(static a => a.Cost > 99_999))
            yield return "area-prices.csv: a price has more than five digits, and doesn't fit on its sign";
        // OfType also drops the null of workshops that have no resource data.
        foreach (var resource in OnSale.OfType<TaskBuilding>().Select(static b => b.BuildingResourceData).OfType<BuildingResourceData>())
        {
            var (id, upgrade) = (resource.Id, resource.UpgradeData);
            // Compares each level with the next, so it stops one before the last: with a MaxLevel
            // of 5, the last pair is 4 and 5.
            for (var level = 1; level < Math.Min(upgrade.MaxLevel, MaxLevels); level++)
            {
                if (upgrade.GetSellCost(level + 1) <= upgrade.GetSellCost(level))
                    yield return $"resources.csv: level {level + 1} of {id} doesn't sell for more";
            }
            // The last upgrade starts from the level before the highest, hence MaxLevel - 1. The
            // limits are four digits for a sale and seven for an upgrade.
            if (upgrade.GetSellCost(upgrade.MaxLevel) > 9_999 || upgrade.GetSellUpgradeCost(upgrade.MaxLevel - 1) > 9_999_999)
                yield return $"resources.csv: the prices of {id} become too long for their card";
            if (upgrade.IsFreeOnTutorial && upgrade.GetSellUpgradeCost(1) > 50)
                yield return $"resources.csv: {id} is free in the tutorial, so its first upgrade must not cost more than 50";
        }
    }

    /// <summary>Checks that ads pay less than playing, and that larger amounts of gems are a better bargain.</summary>
    private static IEnumerable<string> Gifts()
    {
        var (coins, gems) = (Resources.Load<FreeCoinsData>("FreeCoinsData")!, Resources.Load<FreeGemsData>("FreeGemsData")!);
        if (coins.MaxAdsPerBatch * coins.CoinsToGive > 4 * _balance.CharactersBalance.GetVadoCoinsByCharactersCount(4).Item1)
            yield return "FreeCoinsData.json: the films of an evening must not give more coins than four visits to the great tree on the first evening";
        // Names must be unique, as ToDictionary throws on a double, and the lookups below throw if
        // one of the two placements is missing.
        var amounts = TableFile.Read("placements").ToDictionary(static r => r.Text("name"), static r => r.Int("amount"));
        if (amounts[PlacementKeys.StoreFreeCoinsAD] != coins.CoinsToGive || amounts[PlacementKeys.StoreFreeGemsAD] != gems.GemsToGive)
            yield return "placements.csv: a film of the gem store must give as much as FreeCoinsData.json or FreeGemsData.json says";
        var mine = (SpecialBuildingData)AssetReferencesData.Instance!.IndexedAssetsById["gems.specialbuilding"];
        // Sets two batches of films against two rewards of the mine. Equal amounts pass.
        if (2 * gems.MaxAdsPerBatch * gems.GemsToGive > 2 * mine.Reward)
            yield return "FreeGemsData.json: the films of a day must not give more gems than two visits to the mine";
        // The cast keeps fractions: 250 coins for 20 gems are 12.5, not 12. Rows must go from the
        // smallest offer to the largest, since the rates may stay equal or rise from row to row,
        // but not fall.
        var rates = TableFile.Read("gem-store").Select(static r => (double)r.Int("coins") / r.Int("gems")).ToArray();
        if (rates.Length == 0 || !rates.SequenceEqual(rates.Order())) yield return "gem-store.csv: a larger offer gives less for each gem";
    }

    /// <summary>
    /// Checks that a new player can pay a workshop with the first coins of the great tree, and a place to rest with the remaining coins and
    /// one sale.
    /// </summary>
    private static IEnumerable<string> FirstSteps()
    {
        var workshop = OnSale.First(static b => b.ID == BuildingIds.FirstHouse);
        // What remains of the coins for a village with no visitors once the workshop is paid.
        var left = (int)_balance.CharactersBalance.GetVadoCoinsByCharactersCount(0).Item1 - workshop.Price;
        if (left < 0) yield return $"task-buildings.csv: a new player can't pay {BuildingIds.FirstHouse}";
        // Only places that are within reach at this point count: those that need no building, or
        // just the first house. The cheapest of them decides.
        var rest = OnSale.Where(static b => b is RestStationData && b.NeededBuilding is null or { ID: BuildingIds.FirstHouse })
            .Min(static b => b.Price);
        // With 20 coins left and a first sale of 5, the cheapest place may cost up to 25.
        if (left + workshop.BuildingResourceData!.UpgradeData.GetSellCost(1) < rest)
            yield return "rest-stations.csv: a new player can't pay a place to rest";
    }

    /// <summary>
    /// First compares the map with the tables, then plays through the use of plots: start
    /// buildings, the tutorial, and finally everything the store sells.
    /// </summary>
    private static IEnumerable<string> Plots()
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        if (map.Areas.Count != 6) yield return "village.txt: the village must have six areas";
        foreach (var (id, _) in map.Areas)
        {
            if (!_balance.AreaPrices.Data.ContainsKey(id)) yield return $"area-prices.csv lacks {id}";
            // The first area is open from the start, so it is never offered for sale and needs no
            // text.
            if (id != map.Areas[0].Id && !Localization.KeyExist("Expand_" + id))
                yield return $"{SourceFiles.Line("area-prices.csv", id)}: there is no text \"Expand_{id}\"";
        }
        foreach (var find in TableFile.Read("area-finds").Where(f => f.Text("area") == map.Areas[0].Id))
            yield return $"{find.SourceLocation}: {map.Areas[0].Id} is open from the beginning, so nothing can be found there";
        var plots = map.Plots.ToHashSet();
        foreach (var plot in plots.Except(map.Areas.SelectMany(static a => a.Tiles).Select(static t => t.Coord)))
            yield return $"village.txt: the plot on {plot} belongs to no area, so it never opens";
        foreach (var (drawing, foot) in Clearing.Things)
        {
            if (plots.Contains(
                GridController.GetWorldPositionToCoord(foot))) yield return $"Clearing.cs: {drawing} at {foot} stands on a plot";
        }
        // Holds the plots that are in an opened area and not yet built on. OpenNext adds to it,
        // each placed building takes its cells away, and open counts the areas added so far.
        HashSet<Vector3Int> free = [];
        var open = 0;
        // Only the first area is open while the start buildings and the tutorial plots are
        // checked, so those must find room there.
        OpenNext();
        foreach (var start in Resources.Load<GameDefaultData>(GameDefaultData.FILE_NAME)!.DefaultPlacedBuildings)
        {
            if (start.Data is not { } kind)
            {
                yield return $"GameDefaultData.json: there is no building \"{start.DataId}\"";
                continue;
            }
            var place = PlaceableObject.CalculateCoords(start.Coord, kind.Size);
            // All cells of the building must be free. The great tree is exempt, because it needn't
            // stand on plots, but cells it covers are still taken away below.
            if (kind.ID != BuildingIds.GreatTree && !free.IsSupersetOf(place))
                yield return $"GameDefaultData.json: {kind.ID} needs a free plot in {map.Areas[0].Id}, and {start.Coord} is none";
            free.ExceptWith(place);
        }
        // Runs after the start buildings are placed, so a plot under one of them is reported as
        // well.
        foreach (var coord in (Vector3Int[])[new(3, 0), new(0, 3)])
        {
            if (!free.Contains(coord)) yield return $"village.txt: the tutorial needs a free plot on {coord}";
        }
        // Cheapest first, as a player would buy, with one entry for each copy. The cap keeps a
        // mistaken count of 500 down to nine.
        foreach (var building in OnSale.OrderBy(static b => b.Price)
            .SelectMany(static b => Enumerable.Repeat(b, Math.Min(b.TimesCanBeBought, MaxOfAKind))))
        {
            while (PlaceFor(building) == null && open < map.Areas.Count) OpenNext();
            // The next area opens only when nothing fits in the open ones, so a null here means
            // that all areas are open and still too full.
            if (PlaceFor(building) is { } place) free.ExceptWith(place);
            else yield return $"village.txt has no plot left for {building.ID}";
        }

        // Raises open with each call, so callers must make sure that an area is left. Tiles that
        // are no plots are skipped.
        void OpenNext() => free.UnionWith(map.Areas[open++].Tiles.Select(static t => t.Coord).Where(plots.Contains));

        // Tries each free cell as the origin and takes the first where the whole size fits, or
        // null. Earlier buildings are never moved to make room.
        Vector3Int[]? PlaceFor(BuildingData building) =>
            free.Select(c => GridController.GetCoordsFromSize(c, building.Size)).FirstOrDefault(free.IsSupersetOf);
    }

    /// <summary>
    /// Checks that neighbours can reach every building. They stop diagonally in front of it, and the way there must be free as soon as its
    /// area is open, even if all other plots are taken.
    /// </summary>
    private static IEnumerable<string> Doors()
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        // The set of open cells grows from area to area, so each round tests the village as it is
        // after that purchase.
        var (plots, open) = (map.Plots.ToHashSet(), new HashSet<Vector3Int>());
        foreach (var (id, tiles) in map.Areas)
        {
            open.UnionWith(tiles.Select(static t => t.Coord));
            // Map coordinates can be negative but array indexes can't, so everything is shifted by
            // the smallest x and y. With left at -3, x = 2 becomes index 5.
            var (left, bottom) = (open.Min(static c => c.x), open.Min(static c => c.y));
            var grid = new ushort[open.Max(static c => c.x) - left + 1, open.Max(static c => c.y) - bottom + 1];
            // Only cells set to 1 can be walked on. All plots stay 0, as if built on, and so do
            // the four cells from (0, 0) to (1, 1).
            foreach (var cell in open.Where(c => !plots.Contains(c) && c is not { x: 0 or 1, y: 0 or 1 }))
                grid[cell.x - left, cell.y - bottom] = 1;
            var finder = new GridPathFinder(grid);
            foreach (var plot in plots.Where(open.Contains))
            {
                // The way leads from (2, -1) to the cell diagonally before the plot, both shifted
                // like the grid. With left -3 and bottom -4, the plot (0, 3) has its door at (-1,
                // 2), which is index (2, 6). An empty path means there is no way.
                if (finder.FindPath((2 - left, -1 - bottom), (plot.x - 1 - left, plot.y - 1 - bottom)).Count == 0)
                    yield return $"village.txt: when {id} opens, neighbours can't reach a building on {plot}";
            }
        }
    }
}
