namespace Fernhallow;

/// <summary>Balance table whose rows are found by a key.</summary>
public abstract class KeyedTable<TKey, TRow>(Dictionary<TKey, TRow> data) : DataAsset where TKey : notnull
{
    public Dictionary<TKey, TRow> Data { get; } = data;

    public TRow this[TKey key] => Data[key];

    public static implicit operator Dictionary<TKey, TRow>(KeyedTable<TKey, TRow> table) => table.Data;
}

/// <summary>Balance table whose rows are found by their index.</summary>
public abstract class IndexedTable<TRow>(TRow[] data) : DataAsset
{
    public TRow[] Data { get; } = data;

    public TRow this[int index] => Data[index];

    public static implicit operator TRow[](IndexedTable<TRow> table) => table.Data;
}

/// <summary>Lengths of the village's countdowns, in minutes.</summary>
/// <param name="oakTutorialTimers">Countdowns of the great tree for the first times that the player claims its coins.</param>
/// <param name="oakDailyTimers">Later countdowns of the great tree. The index counts how often the player has claimed its coins since the
/// last long pause.</param>
/// <param name="specialBuildingsTutorialTimers">Countdowns of the farm and the gem mine for the first times that the player claims their
/// reward.</param>
public sealed class GeneralTimers(int[] oakTutorialTimers, int[] oakDailyTimers, int[] specialBuildingsTutorialTimers) : DataAsset
{
    public int[] OakTutorialTimers { get; } = oakTutorialTimers;
    public int[] OakDailyTimers { get; } = oakDailyTimers;
    public int[] SpecialBuildingsTutorialTimers { get; } = specialBuildingsTutorialTimers;
}

/// <summary>Balance values that all buildings for sale have.</summary>
public interface IPricedDefinition
{
    int BasePrice { get; }
    string Currency { get; }
    string IsTutorialized { get; }
}

/// <param name="TaskAnimTime">Seconds of one work cycle.</param>
public sealed record TaskBuildingsDefinition(
    int BasePrice, float PriceGrowthRate, string Currency, float TaskAnimTime, string IsTutorialized) : IPricedDefinition;

/// <param name="RestTime">Seconds of one rest cycle.</param>
public sealed record RestStationsDefinition(
    int BasePrice, float PriceGrowthRate, string Currency, float RestTime, int RestingSpaces, string IsTutorialized) : IPricedDefinition;

/// <param name="Timer">Minutes between two rewards.</param>
public sealed record SpecialBuildingsDefinition(
    int BasePrice, float PriceGrowthRate, string Currency, int Timer, int Reward, string RewardCurrency, string IsTutorialized)
        : IPricedDefinition;

public sealed record EssentialBuildingsDefinition(int BuildTime, int Timer, int Reward, string RewardCurrency);

public sealed record AreaPricesDefinition(int Cost, string Currency);

public sealed record LevelsDataDefinition(
    int Exp, int MinVadoCoins, int MaxVadoCoins, int MinRequestCoins, int MaxRequestCoins, int OrdersCoinCap);

/// <param name="Areas">Number of open areas for which these values are used.</param>
public sealed record AreasBalanceDefinition(
    int Areas, float MinTime_BackCrop, float MaxTime_BackCrop, int MaxSpawn_BackCrop, int MinReward_BackCrop, int MaxReward_BackCrop);

public sealed class TaskBuildings(Dictionary<string, TaskBuildingsDefinition> data) : KeyedTable<string, TaskBuildingsDefinition>(data);

public sealed class RestStations(Dictionary<string, RestStationsDefinition> data) : KeyedTable<string, RestStationsDefinition>(data);

public sealed class SpecialBuildings(Dictionary<string, SpecialBuildingsDefinition> data) : KeyedTable<string,
    SpecialBuildingsDefinition>(data);

public sealed class EssentialBuildings(Dictionary<string, EssentialBuildingsDefinition> data) : KeyedTable<string,
    EssentialBuildingsDefinition>(data);

public sealed class AreaPrices(Dictionary<string, AreaPricesDefinition> data) : KeyedTable<string, AreaPricesDefinition>(data);

public sealed class AreasBalance(AreasBalanceDefinition[] data) : IndexedTable<AreasBalanceDefinition>(data);

public sealed class LevelsData(Dictionary<int, LevelsDataDefinition> data) : KeyedTable<int, LevelsDataDefinition>(data);
