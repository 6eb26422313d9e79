namespace Fernhallow;

/// <summary>
/// The coins of the great tree. A claim starts the next countdown before they have fallen. What is owed is saved with it, so that a game
/// that ends in between pays at its next start.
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

    /// <summary>They fall, if a claim has asked for them.</summary>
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

    /// <summary>Nobody has seen them fall.</summary>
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
