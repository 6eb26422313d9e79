namespace Fernhallow;

/// <summary>How a price is paid: with coins, with gems, or by watching an ad.</summary>
public enum CurrencyType
{
    None,
    Coins,
    Gems,
    Ad,
}
