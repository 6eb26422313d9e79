namespace Fernhallow;

/// <summary>
/// Keeps a walker in the right order among buildings and plants: its depth is the height of its feet, as theirs is, wherever it goes.
/// </summary>
public sealed class SortedByFoot : Component
{
    protected override void OnLateFrame() => Owner.Transform.WorldDepth = Owner.Transform.WorldPosition.Y;
}
