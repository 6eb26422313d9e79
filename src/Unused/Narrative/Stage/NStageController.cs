namespace Fernhallow;

/// <summary>Knows where the actors of a story stand, and how large they are there.</summary>
public sealed class NStageController : Component
{
    public PositionNameTransform positions { get; init; } = [];

    public Vector2 GetStagePosition(ScreenAlign align) => positions[align].Transform.WorldPosition;

    public float GetStagePositionRotation(ScreenAlign align) => positions[align].Transform.WorldAngle;

    public Vector2 GetStagePositionScale(ScreenAlign align) => align == ScreenAlign.None ? Vector2.One : positions[align].Transform.Scale;

    /// <summary>The point's scale is that of the actor, instead of being multiplied with it.</summary>
    public bool IsPointUsingAbsoluteScale(ScreenAlign align) =>
        align != ScreenAlign.None && positions[align].Get<SetXPositionAspectRatioDependant>() is { UseAbsoluteScale: true };
}
