namespace Fernhallow;

/// <summary>The bare ground: a few blades fly from where it is tapped, or dust from the paths.</summary>
public sealed class GroundTapEffect : TapReaction
{
    private static readonly HashSet<Vector3Int> _paths = [.. VillageMap.Cells.Paths];

    protected override void Answer(Vector2 touched)
    {
        var (x, y) = IsoGrid.CellAt(touched);
        Shed(touched, _paths.Contains(new Vector3Int(x, y)) ? "fx-puff" : "fx-leaf", pieces: 3);
    }
}
