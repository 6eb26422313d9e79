namespace Fernhallow.Narrative;

/// <summary>One answer of a <see cref="ZeltStoreMenu"/>.</summary>
public sealed class ListContainer
{
    /// <summary>Place of the thing in the store's list.</summary>
    public int ItemIds { get; set; }
    public string Text { get; set; } = "<Name> - <Description>";
    public string Block { get; set; } = "";
    public bool HideIfVisited { get; set; }
    public bool HideThisOption { get; set; }
    public bool Interactable { get; set; } = true;

    /// <summary>Counted from 1; 0 for the command's own.</summary>
    public int DialogPrefab { get; set; }

    /// <summary>Stays on the list when the player has it, without a price.</summary>
    public bool ShowIfUnlocked { get; set; }
}
