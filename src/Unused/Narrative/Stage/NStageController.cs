namespace Fernhallow;

/// <summary>The places at which actors stand in a story scene. Each place also changes the size of its actor.</summary>
public sealed class NStageController : Component
{
    public PositionNameTransform positions { get; init; } = [];

    public Vector2 GetStagePosition(ScreenAlign align) => positions[align].Transform.WorldPosition;

    public float GetStagePositionRotation(ScreenAlign align) => positions[align].Transform.WorldAngle;

    public Vector2 GetStagePositionScale(ScreenAlign align) => align == ScreenAlign.None ? Vector2.One : positions[align].Transform.Scale;

    /// <summary>Whether the scale of a place replaces the scale of the actor. Otherwise both are multiplied.</summary>
    public bool IsPointUsingAbsoluteScale(ScreenAlign align) =>
        align != ScreenAlign.None && positions[align].Get<SetXPositionAspectRatioDependant>() is { UseAbsoluteScale: true };
}
