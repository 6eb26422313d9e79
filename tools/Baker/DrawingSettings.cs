namespace Fernhallow.Tools;

/// <summary>How the files with a common beginning are baked. What is seen together lies on the same pages.</summary>
/// <param name="WholeScale">Page pixels for one pixel of the whole drawing; 0 leaves it out.</param>
/// <param name="PartScale">The same for each of its groups.</param>
internal sealed record DrawingSettings(string Prefix, string Pages, float WholeScale, float PartScale)
{
    /// <summary>In place of a page's name: each drawing has a page to itself, and loads when it is seen.</summary>
    private const string OwnPage = "";

    private static readonly DrawingSettings[] _all =
    [
        new("ui-", "ui", 2, 2),
        new("icon-wardrobe-", "wardrobe", 2, 0),
        new("icon-clothes-", "wardrobe", 2, 0),
        new("icon-hair-", "wardrobe", 1, 0),
        new("icon-figure-", "ui", 1, 0),
        new("icon-likes-", "wardrobe", 2, 0),
        new("icon-fears-", "wardrobe", 2, 0),
        new("icon-", "ui", 2, 0),
        new("fx-", "ui", 2, 0),
        new("app-icon", "ui", 1, 0),
        new("splash-", "splash", 1, 0),
        new("logo-", "splash", 1, 0),
        // Seen only in motion, and large: half as sharp is sharp enough.
        new("overlay-leaves", "curtain", 0, 1),
        // Soft light needs few pixels.
        new("overlay-sunlight", "world", 0.25f, 0),
        new("overlay-moonlight", "world", 0.25f, 0),
        new("deco-meadow", "world", 0.5f, 0),
        new("cloud-shadow", "world", 1, 0),
        new("overlay-", "world", 0.5f, 0),
        new("opening-evening", OwnPage, 1, 0), // also seen when the player leaves
        new("opening-moon", OwnPage, 1, 0),
        new("opening-", "opening", 1, 0),
        new("tile-", "world", 2, 2),
        new("deco-", "world", 0, 2),
        // The wardrobe and its stores: first seen long after the start.
        new("wardrobe-room", "wardrobe", 1, 0),
        new("wardrobe-meadow", OwnPage, 1, 0), // many windows show it
        new("wardrobe-curtains", "wardrobe", 0, 1),
        new("wardrobe-", "wardrobe", 1.5f, 1.5f),
        new("item-", "wardrobe", 2, 0),
        new("box-", "wardrobe", 1.5f, 1.5f),
        // The notice board, a gift a day and the savings jar.
        new("daily-gift", "daily", 1.5f, 1.5f),
        new("daily-jar", "daily", 1.5f, 1.5f),
        new("daily-", "daily", 1.5f, 0),
        // The signs are also seen in the wardrobe, without their night sky.
        new("stars-sky", "sky", 1, 0),
        new("stars-", "stars", 1.5f, 0),
        new("photo-", "photo", 1.5f, 0),
        new("reveal-", "reveal", 1, 0),
        new("store-", OwnPage, 1, 0),
        new("privacy-", OwnPage, 1.5f, 0),
        // The door for secret words, the balloon post, and games next door.
        new("oak-", OwnPage, 0, 1.2f),
        new("post-sky", "post", 0, 1.2f),
        new("post-rain", "post", 0, 1.2f),
        new("post-", "post", 1.2f, 0),
        new("sister-", OwnPage, 1.5f, 0),
        // Few of the small moments are in the village at a time.
        new("moment-", OwnPage, 0.5f, 2),
        // One film plays at a time.
        new("film-", OwnPage, 0, 1),
        new("cinema-back", "cinema", 0.6f, 0),
        new("cinema-owl-", "cinema", 1, 0),
        new("cinema-", "cinema", 0, 1),
        // Figures and all that they wear: on common pages, since their parts lie between each other.
        // Also seen large, on the wardrobe's stage.
        new("figure-", "figures", 1, 1.5f),
        new("face", "figures", 0, 1.5f),
        new("clothes-", "figures", 0, 1.5f),
        new("hair-", "figures", 0, 1.5f),
        new("eyes-", "figures", 0, 1.5f),
        new("tool-", "figures", 1.2f, 0),
        new("emotion-", "figures", 0, 1.2f),
        // The whole building is seen on cards and in lists only; the village shows its parts.
        new("building-", "buildings", 1, 2),
        new("site-sign-", "buildings", 2, 2),
        new("great-tree-", "buildings", 0, 1.5f),
        new("great-tree", "buildings", 1, 1.5f), // it stands smaller than it is drawn
        // Windows show two of the trees.
        new("tree-round", "world", 2, 2),
        new("tree-pine", "world", 2, 2),
        new("tree-", "world", 0, 2),
        new("", "world", 2, 2),
    ];

    /// <summary>Heads, for lists and bubbles.</summary>
    private static readonly DrawingSettings _portrait = new("", "ui", 1, 0);

    private static readonly DrawingSettings _icon = new("", "wardrobe", 1.5f, 0);

    internal static DrawingSettings For(string drawing)
    {
        var kind = Array.Find(_all, k => drawing.StartsWith(k.Prefix, StringComparison.Ordinal))!;
        return kind.Pages == OwnPage ? kind with { Pages = drawing } : kind;
    }

    /// <summary>For the cut-out that "data-icon" asks for.</summary>
    internal static DrawingSettings ForIcon(string drawing) => drawing.StartsWith("figure-", StringComparison.Ordinal) ? _portrait : _icon;
}
