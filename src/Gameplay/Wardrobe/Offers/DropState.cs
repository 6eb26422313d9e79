namespace Fernhallow;

/// <summary>How a thing takes part in draws, and who is told of them. It stays as the last draw left it.</summary>
public sealed class DropState
{
    /// <summary>It leaves the table when it has been drawn.</summary>
    public bool Unique { get; set; }

    /// <summary>It needs no luck.</summary>
    public bool Always { get; set; }
    public bool Enabled { get; set; }

    /// <summary>The table that took it in last.</summary>
    public DropTable? Table { get; set; }

    public event Action<object>? BeforeResult;
    public event Action<object>? Drawn;
    public event Action<object>? AfterResult;

    internal void RaiseBefore(object entry) => BeforeResult.Raise(entry);

    internal void RaiseDrawn(object entry) => Drawn.Raise(entry);

    internal void RaiseAfter(object entry) => AfterResult.Raise(entry);
}
