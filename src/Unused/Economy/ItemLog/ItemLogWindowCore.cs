namespace Fernhallow;

/// <summary>A window with a long list of items.</summary>
public abstract class ItemLogWindowCore : Component
{
    /// <summary>Number of the page in the middle. -1 before the first page was there.</summary>
    public int mainPage { get; internal set; } = -1;

    public abstract int TotalOrderedItems();
}
