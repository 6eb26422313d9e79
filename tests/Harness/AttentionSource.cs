namespace Fernhallow.Tests;

/// <summary>Something that asks for the player's attention, such as a window, a story or a tutorial.</summary>
/// <param name="IsThere">Whether the player sees this source at the moment.</param>
/// <param name="Trigger">Makes the game or the player start this source.</param>
internal sealed record AttentionSource(string Name, Func<bool> IsThere, Action<OverlapTest> Trigger)
{
    /// <summary>The type that waits for a calm moment and then starts this source. Null if the player starts the source.</summary>
    internal Type? StartedBy { get; init; }

    /// <summary>
    /// Whether the player starts this source. Then the test calls <see cref="Trigger"/> again until the source has appeared.
    /// </summary>
    internal bool IsPlayerStarted { get; init; }

    /// <summary>Whether this source is an ordinary window. Pairs of ordinary windows aren't tested.</summary>
    internal bool IsPlainWindow { get; init; }

    /// <summary>Whether the player can do anything else while this source is shown.</summary>
    internal bool IsNonBlocking { get; init; }

    /// <summary>
    /// Name of something that only one source can use at a time, such as a new building. Two sources with the same requirement aren't
    /// tested together.
    /// </summary>
    internal string Requirement { get; init; } = "";

    /// <summary>Adds the buildings and neighbours that this source needs to the saved village. Called before the game starts.</summary>
    internal Action<OverlapTestVillage>? Save { get; init; }

    /// <summary>Prepares the running village before anything is triggered.</summary>
    internal Action<OverlapTest>? Prepare { get; init; }

    /// <summary>Key of the last text that the player must have read.</summary>
    internal string LastTextKey { get; init; } = "";

    /// <summary>Whether the player has completed this source. Null if the source only has to appear.</summary>
    internal Func<bool>? IsDone { get; init; }

    public override string ToString() => Name;
}
