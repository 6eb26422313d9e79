namespace Fernhallow;

/// <summary>The stage's points by their places.</summary>
public sealed class PositionNameTransform : Dictionary<ScreenAlign, SceneObject>;
