namespace Fernhallow;

/// <summary>The colour of a button, which shows the kind of its action.</summary>
public enum ButtonStyle
{
    /// <summary>Green, for actions that continue.</summary>
    Primary,
    /// <summary>Golden, for gems and for the second choice.</summary>
    Secondary,
    /// <summary>Red, for actions that remove something.</summary>
    Danger,
}

/// <summary>How rare an item is. The rarity determines the colour and the stars of the item's card.</summary>
public enum UiRarity
{
    Common,
    Rare,
    Epic,
    Legendary,
}
