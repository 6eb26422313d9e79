namespace Fernhallow;

/// <summary>One answer of a <see cref="ZeltStoreMenu"/>.</summary>
public sealed class ListContainer
{
    public ListContainer() { }

    public ListContainer(int itemIds, string text) => (ItemIds, Text) = (itemIds, text);

    /// <summary>Number of the thing in the catalogue.</summary>
    public int ItemIds { get; set; }
    [Holds("text")]
    public string Text { get; set; } = "<Name> - <Description>";

    /// <summary>For whoever translates the text.</summary>
    public string Description { get; set; } = "";
    public string Block { get; set; } = "";
    public bool HideIfVisited { get; set; }
    public FlowchartValue<bool> HideThisOption { get; set; } = new();
    public FlowchartValue<bool> Interactable { get; set; } = new() { Literal = true };

    /// <summary>Not offered before the player could do something with it.</summary>
    public bool HideUseless { get; set; }

    /// <summary>Counted from 1; 0 for the command's own.</summary>
    public int DialogPrefab { get; set; }

    /// <summary>Stays on the list when the player has it, without a price.</summary>
    public bool ShowIfUnlocked { get; set; }

    /// <summary>Takes the thing's place, without a price, once the player can have no more of it.</summary>
    public bool ForOwner { get; set; }
}
