/*
 * Picks the balance row that fits a number of neighbours and reads single values or ranges from
 * it. Most getters come in pairs: one takes the count and finds the row through
 * GetBalanceByCharactersCount, the other takes a row already found. A caller that needs several
 * values can look up the row once and pass it on.
 */
namespace Fernhallow;

/// <param name="Characters">Smallest number of neighbours for which these values are used.</param>
public sealed record CharactersBalanceDefinition(
    int Characters, float MinVadoCoins, float MaxVadoCoins,
    float MinTaskCoins, float MaxTaskCoins, int TaskAnimLoops, int TasksPerCharacter,
    float RestMultiplier, int TaskResourceCount,
    int MinResourceReward, int MaxResourceReward, int MaxAvailableRestAds, int ColdownRestAdReset);

/// <summary>Balance values that depend on the number of neighbours in the village.</summary>
public sealed class CharactersBalance(CharactersBalanceDefinition[] data) : IndexedTable<CharactersBalanceDefinition>(data)
{
    /// <summary>
    /// Stands in for a missing row, so the getters never have to handle null. Sharing one instance
    /// works because the properties of the record are init-only.
    /// </summary>
    private static readonly CharactersBalanceDefinition _nothing = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);

    /// <summary>
    /// Returns the values for a village with this number of neighbours. All values are 0 if the table has none for so few neighbours.
    /// </summary>
    public CharactersBalanceDefinition GetBalanceByCharactersCount(int charactersCount)
    {
        // Takes the last row whose threshold is not above the count, so rows must be sorted by
        // rising Characters. With thresholds 1, 5 and 10, a count of 7 gives the row for 5, and 0
        // gives the row of zeros.
        if (charactersCount >= 0) return Array.FindLast(Data, row => row.Characters <= charactersCount) ?? _nothing;
        Log.Error("Characters count can't be less than 0");
        return _nothing;
    }

    public (float Min, float Max) GetVadoCoinsByCharactersCount(int count) =>
        GetVadoCounsByBalanceDefinition(GetBalanceByCharactersCount(count));

    public (float Min, float Max) GetVadoCounsByBalanceDefinition(CharactersBalanceDefinition row) => (row.MinVadoCoins, row.MaxVadoCoins);

    public (float Min, float Max) GetTaskCoinsByCharactersCount(int count) =>
        GetTaskCoinsByBalanceDefinition(GetBalanceByCharactersCount(count));

    public (float Min, float Max) GetTaskCoinsByBalanceDefinition(CharactersBalanceDefinition row) => (row.MinTaskCoins, row.MaxTaskCoins);

    public int GetTaskAnimationLoops(int count) => GetTaskAnimationLoops(GetBalanceByCharactersCount(count));

    public int GetTaskAnimationLoops(CharactersBalanceDefinition row) => row.TaskAnimLoops;

    public int GetCharacterRemainingTasks(int count) => GetCharacterRemainingTasks(GetBalanceByCharactersCount(count));

    /// <summary>
    /// Returns the fixed number from the table; nothing is counted down here, despite the name.
    /// </summary>
    public int GetCharacterRemainingTasks(CharactersBalanceDefinition row) => row.TasksPerCharacter;

    /// <summary>
    /// Gives 0 rather than 1 when no row fits, so a product with it becomes 0 as well.
    /// </summary>
    public float GetRestMultiplier(int count) => GetRestMultiplier(GetBalanceByCharactersCount(count));

    public float GetRestMultiplier(CharactersBalanceDefinition row) => row.RestMultiplier;

    public int GetResourcesByTask(int count) => GetResourcesByTask(GetBalanceByCharactersCount(count));

    public int GetResourcesByTask(CharactersBalanceDefinition row) => row.TaskResourceCount;

    public (int Min, int Max) GetRewardByResource(int count) => GetRewardByResource(GetBalanceByCharactersCount(count));

    /// <summary>
    /// Both bounds come straight from the table, and their order is not checked here.
    /// </summary>
    public (int Min, int Max) GetRewardByResource(CharactersBalanceDefinition row) => (row.MinResourceReward, row.MaxResourceReward);

    public int GetMaxAvailableRestAds(int count) => GetMaxAvailableRestAds(GetBalanceByCharactersCount(count));

    public int GetMaxAvailableRestAds(CharactersBalanceDefinition row) => row.MaxAvailableRestAds;

    public int GetColdownRestoreRestAd(int count) => GetColdownRestoreRestAd(GetBalanceByCharactersCount(count));

    public int GetColdownRestoreRestAd(CharactersBalanceDefinition row) => row.ColdownRestAdReset;
}
