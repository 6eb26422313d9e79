namespace Fernhallow.Tests;

/// <summary>Something that asks for the player's attention, such as a window, a story or a tutorial.</summary>
/// <param name="IsThere">Whether the player sees it at the moment.</param>
/// <param name="Trigger">Makes the game or the player start it.</param>
internal sealed record AttentionSource(string Name, Func<bool> IsThere, Action<OverlapTest> Trigger)
{
    /// <summary>The type that waits for a calm moment and then starts it. Null for what the player starts.</summary>
    internal Type? StartedBy { get; init; }

    /// <summary>Whether the player starts it. Then the test calls <see cref="Trigger"/> again until it has appeared.</summary>
    internal bool IsPlayerStarted { get; init; }

    /// <summary>Whether it is an ordinary window. Pairs of ordinary windows aren't tested.</summary>
    internal bool IsPlainWindow { get; init; }

    /// <summary>Whether the player can do anything else while it is shown.</summary>
    internal bool IsNonBlocking { get; init; }

    /// <summary>
    /// What only this source may use, such as a new building. Two sources with the same requirement aren't tested together.
    /// </summary>
    internal string Requirement { get; init; } = "";

    /// <summary>Adds what the village needs before the game starts.</summary>
    internal Action<OverlapTestVillage>? Save { get; init; }

    /// <summary>Prepares the running village before anything is triggered.</summary>
    internal Action<OverlapTest>? Prepare { get; init; }

    /// <summary>Key of the last text that the player must have read.</summary>
    internal string LastTextKey { get; init; } = "";

    /// <summary>Whether the player has completed it. Null if it only has to appear.</summary>
    internal Func<bool>? IsDone { get; init; }

    public override string ToString() => Name;
}
