namespace Fernhallow;

/// <summary>A window with a long list of items.</summary>
public abstract class ItemLogWindowCore : Component
{
    /// <summary>Number of the page in the middle of the window. -1 until the first page is shown.</summary>
    public int mainPage { get; internal set; } = -1;

    public abstract int TotalOrderedItems();
}
