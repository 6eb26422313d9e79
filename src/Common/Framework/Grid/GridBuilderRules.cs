namespace Fernhallow;

/// <summary>What a painted tile stands for.</summary>
public sealed record ContentForName(string name, int content);

/// <summary>Adds content to the cell that lies this far from each cell with exactly the base content.</summary>
public sealed record ContentRelativeToBaseContent(int baseContent, int relativeContent, Vector3Int relativePosition);

/// <summary>Adds a cell beyond each painted one that has no neighbour there.</summary>
public sealed record ContentForBorder(PlaceableDirection direction, int content);

/// <summary>How painted tiles become cells with content.</summary>
public sealed class GridBuilderRules : DataAsset
{
    /// <summary>Grass and paths are ground; buildings stand on plots, and the great tree on the ground kept for it.</summary>
    public static GridBuilderRules Village { get; } = new()
    {
        DefaultContent = PlaceableContents.Ground,
        ContentForNames =
        [
            new ContentForName("plot", PlaceableContents.Ground | PlaceableContents.Plot),
            new ContentForName("tree", PlaceableContents.Ground | PlaceableContents.Plot),
        ],
    };

    /// <summary>For tiles that no rule names.</summary>
    public int DefaultContent { get; init; }
    public IReadOnlyList<ContentForName> ContentForNames { get; init; } = [];
    public IReadOnlyList<ContentRelativeToBaseContent> ContentRelativeToOtherContents { get; init; } = [];
    public IReadOnlyList<ContentForBorder> ContentForBorders { get; init; } = [];

    public int ContentForName(string name) => ContentForNames.FirstOrDefault(r => r.name == name)?.content ?? DefaultContent;

    public bool HasContentForBorder(PlaceableDirection direction) => ContentForBorders.Any(r => r.direction == direction);

    public int ContentForBorder(PlaceableDirection direction) =>
        ContentForBorders.FirstOrDefault(r => r.direction == direction)?.content ?? DefaultContent;
}
