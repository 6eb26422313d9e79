/*
 * Gathers the balance tables into one asset. Read builds it from the table files, while
 * LoadFromResources fetches it by its key, which is how BalanceManager gets it. Levels are the
 * exception: their table is read when LevelsData is first used, and the result is then kept. Most
 * tables are looked up by a text id, but the tables that depend on a number of areas or neighbours
 * keep their rows as arrays.
 */
namespace Fernhallow;

/// <summary>All balance values of the village, read from tables. Other features add their tables with extension members.</summary>
public sealed class BalanceReferencesData : DataAsset
{
    /// <summary>
    /// Serves both as the key that LoadFromResources asks for and as the name that Read gives the
    /// asset, so the two stay equal.
    /// </summary>
    internal const string Path = "BalanceReferencesData";

    public required GeneralTimers GeneralTimers { get; init; }
    /// <summary>
    /// Looked up by building id. The indexer of the table throws for an id that has no row, so
    /// callers that are unsure should use TryGetValue on Data.
    /// </summary>
    public required TaskBuildings TaskBuildingsData { get; init; }
    public required RestStations RestStationsData { get; init; }
    public required SpecialBuildings SpecialBuildingsData { get; init; }
    public required EssentialBuildings EssentialBuildingsData { get; init; }
    public required AreaPrices AreaPrices { get; init; }
    public required CharactersBalance CharactersBalance { get; init; }
    /// <summary>
    /// Indexed by row position, not by the number in the Areas column: if the first row has 1
    /// there, index 0 returns it.
    /// </summary>
    public required AreasBalance AreasBalance { get; init; }

    /// <summary>Balance values by level, read on first use.</summary>
    public LevelsData LevelsData => field ??= new LevelsData(
        TableFile.Read("levels").ToDictionary(static r => r.Int("level"), static r => new LevelsDataDefinition(
            r.Int("exp"), r.Int("minVadoCoins"), r.Int("maxVadoCoins"),
            r.Int("minRequestCoins"), r.Int("maxRequestCoins"), r.Int("ordersCoinCap"))));

    /// <summary>
    /// Keeps no reference itself; BalanceManager stores the result, so repeated access there does
    /// not come back here.
    /// </summary>
    public static BalanceReferencesData LoadFromResources() => Resources.Load<BalanceReferencesData>(Path)!;

    /// <summary>
    /// Column names must match the table headers, and the constructor arguments are given by
    /// position. Swapping two columns of the same type, such as minReward and maxReward, would
    /// still compile.
    /// </summary>
    internal static BalanceReferencesData Read()
    {
        // Only the first row counts, as the timers form a single set of lists. A table without
        // rows fails here.
        var timers = TableFile.Read("general-timers")[0];
        return new BalanceReferencesData
        {
            Name = Path,
            GeneralTimers = new GeneralTimers(
                timers.Ints("oakTutorialTimers"), timers.Ints("oakDailyTimers"), timers.Ints("specialBuildingsTutorialTimers")),
            TaskBuildingsData = new TaskBuildings(ById("task-buildings", static r => new TaskBuildingsDefinition(
                r.Int("basePrice"), r.Float("priceGrowthRate"), r.Text("currency"), r.Float("taskAnimTime"), r.Text("isTutorialized")))),
            RestStationsData = new RestStations(ById("rest-stations", static r => new RestStationsDefinition(
                r.Int("basePrice"), r.Float("priceGrowthRate"),
                r.Text("currency"), r.Float("restTime"), r.Int("restingSpaces"), r.Text("isTutorialized")))),
            SpecialBuildingsData = new SpecialBuildings(ById("special-buildings", static r => new SpecialBuildingsDefinition(
                r.Int("basePrice"), r.Float("priceGrowthRate"),
                r.Text("currency"), r.Int("timer"), r.Int("reward"), r.Text("rewardCurrency"), r.Text("isTutorialized")))),
            EssentialBuildingsData = new EssentialBuildings(ById("essential-buildings", static r => new EssentialBuildingsDefinition(
                r.Int("buildTime"), r.Int("timer"), r.Int("reward"), r.Text("rewardCurrency")))),
            AreaPrices = new AreaPrices(ById("area-prices", static r => new AreaPricesDefinition(r.Int("cost"), r.Text("currency")))),
            CharactersBalance = new CharactersBalance(
                [.. TableFile.Read("characters-balance").Select(static r => new CharactersBalanceDefinition(
                    r.Int("characters"), r.Float("minVadoCoins"),
                    r.Float("maxVadoCoins"), r.Float("minTaskCoins"), r.Float("maxTaskCoins"), r.Int("taskAnimLoops"),
                    r.Int("tasksPerCharacter"), r.Float("restMultiplier"),
                    r.Int("taskResourceCount"), r.Int("minResourceReward"), r.Int("maxResourceReward"),
                    r.Int("maxAvailableRestAds"), r.Int("coldownRestAdReset")))]),
            AreasBalance = new AreasBalance([.. TableFile.Read("areas-balance").Select(static r => new AreasBalanceDefinition(
                r.Int("areas"), r.Float("minTime"), r.Float("maxTime"), r.Int("maxSpawn"), r.Int("minReward"), r.Int("maxReward")))]),
        };
    }

    /// <summary>
    /// Turns a table into a dictionary by its id column. Ordinal comparison makes ids
    /// case-sensitive, so "Oak" and "oak" would be two entries, while two equal ids make
    /// ToDictionary throw.
    /// </summary>
    private static Dictionary<string, TRow> ById<TRow>(string table, Func<TableRow, TRow> make) =>
        TableFile.Read(table).ToDictionary(static r => r.Text("id"), make, StringComparer.Ordinal);
}
