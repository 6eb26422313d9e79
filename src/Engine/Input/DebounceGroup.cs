namespace Fernhallow.Engine;

/// <summary>
/// Marks all descendants of its object as equal for the player, such as buttons that replace each other. A quick second click on any of
/// them is accepted by <see cref="ClickDebounce"/>.
/// </summary>
public sealed class DebounceGroup : Component
{
    /// <summary>Key that several groups share if they have the same meaning but lie in different places of the tree.</summary>
    public object? SharedKey { get; init; }

    internal static object? Of(SceneObject sceneObject) =>
    sceneObject.GetAbove<DebounceGroup>() is { } alike ? alike.SharedKey ?? alike : null;
}
