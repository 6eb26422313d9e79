namespace Fernhallow;

/// <summary>The content of cells on which a tile with this name is painted.</summary>
public sealed record ContentForName(string name, int content);

/// <summary>If a cell has exactly the base content, the cell at the relative position gets the relative content.</summary>
public sealed record ContentRelativeToBaseContent(int baseContent, int relativeContent, Vector3Int relativePosition);

/// <summary>Adds a border cell beside each painted cell if the next cell in this direction isn't painted.</summary>
public sealed record ContentForBorder(PlaceableDirection direction, int content);

/// <summary>Rules by which painted tiles become cells with content.</summary>
public sealed class GridBuilderRules : DataAsset
{
    /// <summary>
    /// Rules of the village: buildings stand on plots, and the great tree stands on ground that counts as a plot, too. Grass and paths are
    /// plain ground.
    /// </summary>
    public static GridBuilderRules Village { get; } = new()
    {
        DefaultContent = PlaceableContents.Ground,
        ContentForNames =
        [
            new ContentForName("plot", PlaceableContents.Ground | PlaceableContents.Plot),
            new ContentForName("tree", PlaceableContents.Ground | PlaceableContents.Plot),
        ],
    };

    /// <summary>Content of all tiles that no rule names.</summary>
    public int DefaultContent { get; init; }
    public IReadOnlyList<ContentForName> ContentForNames { get; init; } = [];
    public IReadOnlyList<ContentRelativeToBaseContent> ContentRelativeToOtherContents { get; init; } = [];
    public IReadOnlyList<ContentForBorder> ContentForBorders { get; init; } = [];

    public int ContentForName(string name) => ContentForNames.FirstOrDefault(r => r.name == name)?.content ?? DefaultContent;

    public bool HasContentForBorder(PlaceableDirection direction) => ContentForBorders.Any(r => r.direction == direction);

    public int ContentForBorder(PlaceableDirection direction) =>
        ContentForBorders.FirstOrDefault(r => r.direction == direction)?.content ?? DefaultContent;
}
