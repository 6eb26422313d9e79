namespace Fernhallow;

/// <summary>How rare something is. The larger numbers are backgrounds of the reveal.</summary>
public enum Rarity
{
    None = 0,
    Common = 1,
    Rare = 2,
    Epic = 3,
    Legendary = 4,
    Coins = 10,
    Gems = 11,
    Gift = 12,
}
