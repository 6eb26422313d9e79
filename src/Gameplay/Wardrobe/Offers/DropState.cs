namespace Fernhallow;

/// <summary>
/// State of an entry in random draws, with events for its draws. The values stay as the last <see cref="DropTable"/> has set them.
/// </summary>
public sealed class DropState
{
    /// <summary>Whether the entry can be drawn only once.</summary>
    public bool Unique { get; set; }

    /// <summary>Whether the entry is always drawn, regardless of its weight.</summary>
    public bool Always { get; set; }
    public bool Enabled { get; set; }

    /// <summary>Table to which the entry was added last.</summary>
    public DropTable? Table { get; set; }

    public event Action<object>? BeforeResult;
    public event Action<object>? Drawn;
    public event Action<object>? AfterResult;

    internal void RaiseBefore(object entry) => BeforeResult.Raise(entry);

    internal void RaiseDrawn(object entry) => Drawn.Raise(entry);

    internal void RaiseAfter(object entry) => AfterResult.Raise(entry);
}
