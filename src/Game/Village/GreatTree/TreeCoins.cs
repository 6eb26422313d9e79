namespace Fernhallow.Village;

/// <summary>
/// The coins of the great tree. A claim starts the next countdown before they have fallen, so a game that ends in between must not lose
/// them.
/// </summary>
internal sealed class TreeCoins
{
    private const int CoinsShown = 12;

    private bool _isOwed;

    internal void Owe() => _isOwed = true;

    /// <summary>They fall, if a claim has asked for them.</summary>
    internal void FallIfOwed(SceneObject from)
    {
        if (_isOwed) Fall(from);
    }

    internal void Fall(SceneObject from)
    {
        _isOwed = false;
        Rewards.Give(Reward.Coins(Draw()) with { Pieces = CoinsShown }, from: from);
    }

    /// <summary>Nobody sees them fall any more.</summary>
    internal void PayUnseen()
    {
        if (!_isOwed) return;
        _isOwed = false;
        CurrencyManager.Data.AddCoins(Draw());
    }

    private static int Draw()
    {
        var (min, max) = BalanceManager.Instance.GetCharactersBalance()
            .GetVadoCoinsByCharactersCount(CharactersManager.Instance?.CurrentCharactersNumber() ?? 0);
        return Dice.Int((int)min, (int)max + 1);
    }
}
