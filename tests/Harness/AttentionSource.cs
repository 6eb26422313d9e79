namespace Fernhallow.Tests;

/// <summary>Something that wants the player for itself.</summary>
/// <param name="IsThere">Whether the player sees it.</param>
/// <param name="Trigger">Lets it become due.</param>
internal sealed record AttentionSource(string Name, Func<bool> IsThere, Action<OverlapTest> Trigger)
{
    /// <summary>Who waits for a calm moment to bring it; nobody for what the player begins.</summary>
    internal Type? StartedBy { get; init; }

    /// <summary>Begins only when the player wants it, who tries until it is there.</summary>
    internal bool IsPlayerStarted { get; init; }

    /// <summary>A window among windows: two of these need not be tried.</summary>
    internal bool IsPlainWindow { get; init; }

    /// <summary>Something to look at, during which the player may begin anything.</summary>
    internal bool IsNonBlocking { get; init; }

    /// <summary>What must be there for it alone, such as a new building: two that need the same never meet.</summary>
    internal string Requirement { get; init; } = "";

    /// <summary>What the village must begin with.</summary>
    internal Action<OverlapTestVillage>? Save { get; init; }

    /// <summary>Done in the village before anybody calls.</summary>
    internal Action<OverlapTest>? Prepare { get; init; }

    /// <summary>Key of the words with which it ends.</summary>
    internal string LastTextKey { get; init; } = "";

    /// <summary>Whether it was seen to its end. Without an answer it is enough that it was there.</summary>
    internal Func<bool>? IsDone { get; init; }

    public override string ToString() => Name;
}
