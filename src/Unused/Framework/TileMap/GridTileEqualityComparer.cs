using System.Diagnostics.CodeAnalysis;

namespace Fernhallow;

/// <summary>Treats tiles as equal if they lie on the same cell.</summary>
public sealed class GridTileEqualityComparer : IEqualityComparer<GridTile>
{
    public bool Equals(GridTile? x, GridTile? y) => x?.Coord == y?.Coord;

    public int GetHashCode([DisallowNull] GridTile obj) => obj.Coord.GetHashCode();
}
