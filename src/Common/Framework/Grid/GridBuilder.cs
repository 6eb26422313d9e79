namespace Fernhallow;

/// <summary>Creates the cells of an area.</summary>
public abstract class GridBuilder : Component
{
    /// <summary>The four directions, in the order in which neighbouring cells are searched.</summary>
    internal static readonly PlaceableDirection[] Directions = [
        PlaceableDirection.Up, PlaceableDirection.Right, PlaceableDirection.Down, PlaceableDirection.Left];

    public GridBuilderRules GridBuilderRules { get; init; } = GridBuilderRules.Village;

    public abstract GridTile[] BuildTiles();
}
