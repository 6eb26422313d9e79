namespace Fernhallow.Bench;

/// <summary>A save file in a folder.</summary>
/// <param name="IsUnreadable">Whether the disk refuses to read the file during one start.</param>
/// <param name="IsWhole">Whether the file is undamaged.</param>
internal sealed record SaveFileOnDisk(string File, SaveContent Content, bool IsWhole, bool IsUnreadable = false)
{
    internal bool CanBeRead => IsWhole && !IsUnreadable;

    /// <summary>
    /// ID under which messages about this save are recorded. A damaged save has a second ID, because the player gets a different message
    /// about it.
    /// </summary>
    internal string ReportedId => IsWhole ? Content.SaveId : Content.SaveId + "-damaged";
}
