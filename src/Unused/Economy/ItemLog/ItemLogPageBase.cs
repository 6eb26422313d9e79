namespace Fernhallow;

/// <summary>A page of a long list. The first page follows the last one.</summary>
public abstract class ItemLogPageBase : Component
{
    /// <summary>Raised when another page has become visible, with the number of that page.</summary>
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

    protected void RaisePageChanged() => OnPageChanged.Raise(CurrentPage);
}
