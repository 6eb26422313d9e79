namespace Fernhallow;

/// <summary>Objects that mark the places on a stage.</summary>
public sealed class PositionNameTransform : Dictionary<ScreenAlign, SceneObject>;
