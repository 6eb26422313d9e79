using System.Diagnostics.CodeAnalysis;

namespace Fernhallow;

/// <summary>Takes tiles of the same cell for the same.</summary>
public sealed class GridTileEqualityComparer : IEqualityComparer<GridTile>
{
    public bool Equals(GridTile? x, GridTile? y) => x?.Coord == y?.Coord;

    public int GetHashCode([DisallowNull] GridTile obj) => obj.Coord.GetHashCode();
}
