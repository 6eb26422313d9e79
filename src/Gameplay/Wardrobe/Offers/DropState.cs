namespace Fernhallow;

/// <summary>
/// Settings of an item for random selections from a <see cref="DropTable"/>. The events are raised before and after each selection from the
/// table, and when this item is selected.
/// </summary>
public sealed class DropState
{
    /// <summary>Whether the item can be selected only once.</summary>
    public bool Unique { get; set; }

    /// <summary>Whether the item is always selected, regardless of its weight.</summary>
    public bool Always { get; set; }
    public bool Enabled { get; set; }

    /// <summary>Table to which the item was added last.</summary>
    public DropTable? Table { get; set; }

    public event Action<object>? BeforeResult;
    public event Action<object>? Drawn;
    public event Action<object>? AfterResult;

    internal void RaiseBefore(object entry) => BeforeResult.Raise(entry);

    internal void RaiseDrawn(object entry) => Drawn.Raise(entry);

    internal void RaiseAfter(object entry) => AfterResult.Raise(entry);
}
