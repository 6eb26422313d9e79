namespace Fernhallow.Bench;

/// <summary>A saved state in a folder.</summary>
/// <param name="IsRefused">By the disk, for one start.</param>
internal sealed record LyingEvening(string File, SavedEvening Saved, bool IsWhole, bool IsRefused = false)
{
    internal bool CanBeRead => IsWhole && !IsRefused;

    /// <summary>What the player hears of when he is told of it. Damaged it is another matter than whole.</summary>
    internal string News => IsWhole ? Saved.Moment : Saved.Moment + "-damaged";
}
