namespace Fernhallow;

/// <summary>What a button promises.</summary>
public enum ButtonStyle
{
    /// <summary>The green one, which goes on.</summary>
    Primary,
    /// <summary>The golden one, for gems and for what is second best.</summary>
    Secondary,
    /// <summary>The red one, which takes something away.</summary>
    Danger,
}

/// <summary>How rare a thing is; colours its card and sets its stars.</summary>
public enum UiRarity
{
    Common,
    Rare,
    Epic,
    Legendary,
}
