namespace Fernhallow.Economy;

/// <summary>One slot of a long list that is shown page by page.</summary>
public abstract class ItemLogCore : Component
{
    /// <summary>Shows the item at <paramref name="startIndex"/> + <paramref name="i"/> of the window's list.</summary>
    public abstract void Configure(int i, int startIndex);

    /// <summary>Shows nothing.</summary>
    public abstract void DisableSlot();
}

/// <summary>A window with a long list of items.</summary>
public abstract class ItemLogWindowCore : Component
{
    /// <summary>Number of the page in the middle; -1 as long as none has been there.</summary>
    public int mainPage { get; internal set; } = -1;

    public abstract int TotalOrderedItems();
}

/// <summary>A page. Behind the last one comes the first.</summary>
public abstract class ItemLogPageBase : Component
{
    /// <summary>It came to the middle.</summary>
    public event Action<int>? OnPageChanged;

    public int CurrentPage
    {
        get;
        set
        {
            var last = PageLimit();
            field = value > last ? 0 : value < 0 ? last : value;
        }
    }

    /// <summary>Number of the last page.</summary>
    public abstract int PageLimit();

    protected void TellPageChanged() => OnPageChanged.Raise(CurrentPage);
}
