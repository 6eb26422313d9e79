namespace Fernhallow.Engine;

/// <summary>What lies below it means the same, and takes each other's place: a quick second click is for whichever comes next.</summary>
public sealed class Alike : Component
{
    /// <summary>Shared by all that mean the same though they don't lie together.</summary>
    public object? Meaning { get; init; }

    internal static object? Of(SceneObject thing) => thing.GetAbove<Alike>() is { } alike ? alike.Meaning ?? alike : null;
}
