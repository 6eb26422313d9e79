namespace Fernhallow.Engine;

/// <summary>What lies below it means the same, and takes each other's place: a quick second click is for whichever comes next.</summary>
public sealed class DebounceGroup : Component
{
    /// <summary>Shared by all that mean the same though they don't lie together.</summary>
    public object? SharedKey { get; init; }

    internal static object? Of(SceneObject sceneObject) =>
    sceneObject.GetAbove<DebounceGroup>() is { } alike ? alike.SharedKey ?? alike : null;
}
