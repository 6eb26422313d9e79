namespace Fernhallow;

/// <summary>What a price is paid with.</summary>
public enum CurrencyType
{
    None,
    Coins,
    Gems,
    Ad,
}
