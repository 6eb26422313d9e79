namespace Fernhallow;

/// <summary>Rarity of an item. Values from 10 on are used only for the colours of backgrounds.</summary>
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
