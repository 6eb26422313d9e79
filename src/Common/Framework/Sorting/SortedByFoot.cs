namespace Fernhallow;

/// <summary>
/// Draws a moving figure in the right order among buildings and plants. The depth is the height of the figure's feet, as for everything on
/// the map.
/// </summary>
public sealed class SortedByFoot : Component
{
    protected override void OnLateFrame() => Owner.Transform.WorldDepth = Owner.Transform.WorldPosition.Y;
}
