namespace Fernhallow;

/// <summary>
/// Pays the coins that the player has claimed from the great tree. The amount is saved until the coins have fallen. If the game ends before
/// that, the player gets the coins when the game starts again.
/// </summary>
internal static class TreeCoins
{
    private const int CoinsShown = 12;

    private static int Owed
    {
        get => SaveManager.GetPersistentVariable("Buildings", "VadoTreeCoinsOwed", 0);
        set => SaveManager.SetPersistentVariable("Buildings", "VadoTreeCoinsOwed", value);
    }

    internal static void Owe() => Owed = Draw();

    /// <summary>Lets the coins of the last claim fall, if they haven't been paid yet.</summary>
    internal static void FallIfOwed(SceneObject from)
    {
        if (Owed > 0) Fall(from);
    }

    internal static void Fall(SceneObject from)
    {
        var coins = Owed > 0 ? Owed : Draw();
        Owed = 0;
        Rewards.Give(Reward.Coins(coins) with { Pieces = CoinsShown }, from: from);
    }

    /// <summary>Pays the coins of a claim without an animation, because the game ended before they had fallen.</summary>
    internal static void PayUnseen()
    {
        if (Owed == 0) return;
        Rewards.Give(Reward.Coins(Owed), from: null);
        Owed = 0;
    }

    private static int Draw()
    {
        var (min, max) = BalanceManager.Instance.GetCharactersBalance()
            .GetVadoCoinsByCharactersCount(CharactersManager.Instance?.CurrentCharactersNumber() ?? 0);
        return Dice.Int((int)min, (int)max + 1);
    }
}
