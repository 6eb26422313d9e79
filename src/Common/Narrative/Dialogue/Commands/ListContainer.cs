namespace Fernhallow;

/// <summary>One answer of a <see cref="ZeltStoreMenu"/>.</summary>
public sealed class ListContainer
{
    public ListContainer() { }

    public ListContainer(int itemIds, string text) => (ItemIds, Text) = (itemIds, text);

    /// <summary>Index of the product or service in the catalogue.</summary>
    public int ItemIds { get; set; }
    [Holds("text")]
    public string Text { get; set; } = "<Name> - <Description>";

    /// <summary>Explains the text to translators.</summary>
    public string Description { get; set; } = "";
    public string Block { get; set; } = "";
    public bool HideIfVisited { get; set; }
    public FlowchartValue<bool> HideThisOption { get; set; } = new();
    public FlowchartValue<bool> Interactable { get; set; } = new() { Literal = true };

    /// <summary>Whether the answer is hidden as long as the item has no purpose for the player.</summary>
    public bool HideUseless { get; set; }

    /// <summary>
    /// Number of the template that gives the answer its look, counted from 1. 0 means the template that the command names.
    /// </summary>
    public int DialogPrefab { get; set; }

    /// <summary>Whether the answer stays in the menu, without a price, when the player can't own more of the item.</summary>
    public bool ShowIfUnlocked { get; set; }

    /// <summary>
    /// Whether the answer appears only when the player can't own more of the item. It has no price, and replaces the answer that sells the
    /// item.
    /// </summary>
    public bool ForOwner { get; set; }
}
