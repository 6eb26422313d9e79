namespace Fernhallow.Bench;

/// <summary>A saved state in a folder.</summary>
/// <param name="IsUnreadable">By the disk, for one start.</param>
internal sealed record SaveFileOnDisk(string File, SaveContent Content, bool IsWhole, bool IsUnreadable = false)
{
    internal bool CanBeRead => IsWhole && !IsUnreadable;

    /// <summary>What the player hears of when he is told of it. Damaged it is another matter than whole.</summary>
    internal string ReportedId => IsWhole ? Content.SaveId : Content.SaveId + "-damaged";
}
