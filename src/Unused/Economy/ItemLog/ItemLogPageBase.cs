namespace Fernhallow;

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

    protected void RaisePageChanged() => OnPageChanged.Raise(CurrentPage);
}
