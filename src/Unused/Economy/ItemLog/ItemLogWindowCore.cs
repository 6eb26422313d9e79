namespace Fernhallow;

/// <summary>A window with a long list of items.</summary>
public abstract class ItemLogWindowCore : Component
{
    /// <summary>Number of the page in the middle; -1 as long as none has been there.</summary>
    public int mainPage { get; internal set; } = -1;

    public abstract int TotalOrderedItems();
}
