namespace Fernhallow;

/// <summary>Item that a <see cref="DropTable"/> can select at random.</summary>
public interface IDropTableEntry
{
    string EntryId { get; }

    /// <summary>Weight in the current random selection. <see cref="DropTable.Add"/> sets it.</summary>
    double Weight { get; set; }

    DropState Drop { get; }
}
