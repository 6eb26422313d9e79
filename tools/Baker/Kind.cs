namespace Fernhallow.Tools;

/// <summary>How the files with a common beginning are baked. What is seen together lies on the same pages.</summary>
/// <param name="Whole">Page pixels for one pixel of the whole drawing; 0 leaves it out.</param>
/// <param name="Parts">The same for each of its groups.</param>
internal sealed record Kind(string Prefix, string Pages, float Whole, float Parts)
{
    private static readonly Kind[] _all =
    [
        new("ui-", "ui", 2, 2),
        new("icon-wardrobe-", "wardrobe", 2, 0),
        new("icon-clothes-", "wardrobe", 2, 0),
        new("icon-hair-", "wardrobe", 1, 0),
        new("icon-", "ui", 2, 0),
        new("fx-", "ui", 2, 0),
        new("app-icon", "ui", 1, 0),
        new("splash-", "splash", 1, 0),
        new("logo-", "splash", 1, 0),
        // Seen only in motion, and large: half as sharp is sharp enough.
        new("overlay-leaves", "curtain", 0, 1),
        new("overlay-", "world", 0.5f, 0),
        new("tile-", "world", 2, 2),
        new("deco-", "world", 2, 2),
        new("figure-", "world", 1, 1),
        // The wardrobe and its stores: first seen long after the start.
        new("wardrobe-room", "wardrobe", 1, 0),
        new("wardrobe-meadow", "wardrobe", 1, 0),
        new("wardrobe-curtains", "wardrobe", 0, 1),
        new("wardrobe-", "wardrobe", 1.5f, 1.5f),
        new("item-", "wardrobe", 2, 0),
        new("box-", "wardrobe", 1.5f, 1.5f),
        new("reveal-", "reveal", 1, 0),
        // Worn pieces, also seen large on the wardrobe's stage. Lists show their icons.
        new("clothes-", "clothes", 0, 1.5f),
        new("hair-", "clothes", 0, 1.5f),
        new("eyes-", "clothes", 0, 1.5f),
        // The whole building is seen on cards and in lists only; the village shows its parts.
        new("building-", "buildings", 1, 2),
        new("site-sign-", "buildings", 2, 2),
        new("great-tree", "buildings", 1, 2),
        new("", "world", 2, 2),
    ];

    /// <summary>A figure in its own colours, for lists and bubbles.</summary>
    private static readonly Kind _portrait = new("", "ui", 1, 0);

    /// <summary>The cut-out of a worn piece that "data-icon" asks for.</summary>
    internal static Kind Icon { get; } = new("", "wardrobe", 1.5f, 0);

    internal static Kind Of(string drawing) => drawing.EndsWith("-preview", StringComparison.Ordinal) ? _portrait : Array.Find(_all, k => drawing.StartsWith(k.Prefix, StringComparison.Ordinal))!;
}
