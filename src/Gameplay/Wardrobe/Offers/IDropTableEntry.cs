namespace Fernhallow;

/// <summary>Something that can be drawn by lot.</summary>
public interface IDropTableEntry
{
    string EntryId { get; }

    /// <summary>The draw that takes it in sets it.</summary>
    double Weight { get; set; }

    DropState Drop { get; }
}
