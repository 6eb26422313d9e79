namespace Fernhallow.Tools;

/// <summary>How the files with a common beginning are baked. What is seen together lies on the same pages.</summary>
/// <param name="Whole">Page pixels for one pixel of the whole drawing; 0 leaves it out.</param>
/// <param name="Parts">The same for each of its groups.</param>
internal sealed record Kind(string Prefix, string Pages, float Whole, float Parts)
{
    private static readonly Kind[] _all =
    [
        new("ui-", "ui", 2, 2),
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
        new("clothes-", "world", 1, 1),
        // The whole building is seen on cards and in lists only; the village shows its parts.
        new("building-", "buildings", 1, 2),
        new("site-sign-", "buildings", 2, 2),
        new("great-tree", "buildings", 1, 2),
        new("", "world", 2, 2),
    ];

    /// <summary>A figure in its own colours, for lists and bubbles.</summary>
    private static readonly Kind _portrait = new("", "ui", 1, 0);

    internal static Kind Of(string drawing) => drawing.EndsWith("-preview", StringComparison.Ordinal) ? _portrait : Array.Find(_all, k => drawing.StartsWith(k.Prefix, StringComparison.Ordinal))!;
}
