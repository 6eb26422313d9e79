namespace Fernhallow.Bench;

/// <summary>A save file in a folder.</summary>
/// <param name="IsUnreadable">Whether the disk refuses to read the file during one start.</param>
/// <param name="IsWhole">Whether the file is undamaged.</param>
internal sealed record SaveFileOnDisk(string File, SaveContent Content, bool IsWhole, bool IsUnreadable = false)
{
    internal bool CanBeRead => IsWhole && !IsUnreadable;

    /// <summary>
    /// ID with which the player is told about the save. A damaged save has an ID of its own, because the message is a different one.
    /// </summary>
    internal string ReportedId => IsWhole ? Content.SaveId : Content.SaveId + "-damaged";
}
