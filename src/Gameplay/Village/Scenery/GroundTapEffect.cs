namespace Fernhallow;

/// <summary>Reaction of the ground to a tap. Blades of grass fly up, or dust on a path.</summary>
public sealed class GroundTapEffect : TapReaction
{
    private static readonly HashSet<Vector3Int> _paths = [.. VillageMap.Cells.Paths];

    protected override void Answer(Vector2 touched)
    {
        var (x, y) = IsoGrid.CellAt(touched);
        Shed(touched, _paths.Contains(new Vector3Int(x, y)) ? "fx-puff" : "fx-leaf", pieces: 3);
    }
}
