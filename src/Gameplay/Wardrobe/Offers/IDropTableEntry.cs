namespace Fernhallow;

/// <summary>Entry that a <see cref="DropTable"/> can draw.</summary>
public interface IDropTableEntry
{
    string EntryId { get; }

    /// <summary>Weight in the current draw. <see cref="DropTable.Add"/> sets it.</summary>
    double Weight { get; set; }

    DropState Drop { get; }
}
