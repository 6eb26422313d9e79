namespace Fernhallow.Framework;

/// <summary>
/// Keeps a walker in the right order among buildings and plants: its depth is the height of its feet, as theirs is, whenever it moves.
/// </summary>
public sealed class SortedByFoot : Component
{
    private int _seenVersion = -1;

    protected override void OnLateFrame()
    {
        var place = Owner.Transform;
        if (place.Version == _seenVersion) return;
        place.WorldDepth = place.WorldPosition.Y;
        _seenVersion = place.Version;
    }
}
