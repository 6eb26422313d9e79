namespace Fernhallow.Tools;

/// <summary>
/// Settings for turning drawings into sprites. They apply to all drawings whose names have the same beginning. Drawings that are seen
/// together share the same atlas pages.
/// </summary>
/// <param name="WholeScale">Pixels in the atlas for one pixel of the whole drawing; 0 if only its groups are needed.</param>
/// <param name="PartScale">Pixels in the atlas for one pixel of a single group; 0 if only the whole drawing is needed.</param>
/// <param name="Prefix">Beginning of the drawings' names. The first entry that fits a name is used.</param>
/// <param name="Pages">Name of the atlas pages.</param>
internal sealed record DrawingSettings(string Prefix, string Pages, float WholeScale, float PartScale)
{
    /// <summary>Stands for pages that contain only one drawing and are loaded when the drawing is first shown.</summary>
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
        // The leaves that cover the screen during a transition are large and always move, so half the resolution is enough.
        new("overlay-leaves", "curtain", 0, 1),
        // Sunlight and moonlight have soft edges, so they need few pixels.
        new("overlay-sunlight", "world", 0.25f, 0),
        new("overlay-moonlight", "world", 0.25f, 0),
        new("deco-meadow", "world", 0.5f, 0),
        new("cloud-shadow", "world", 1, 0),
        new("overlay-", "world", 0.5f, 0),
        new("opening-evening", OwnPage, 1, 0), // also used by the window that asks whether to end the game
        new("opening-moon", OwnPage, 1, 0),
        new("opening-", "opening", 1, 0),
        new("tile-", "world", 2, 2),
        new("deco-", "world", 0, 2),
        // The wardrobe and its stores have a page of their own, because players first see them long after the start of the game.
        new("wardrobe-room", "wardrobe", 1, 0),
        new("wardrobe-meadow", OwnPage, 1, 0), // used by many windows
        new("wardrobe-curtains", "wardrobe", 0, 1),
        new("wardrobe-", "wardrobe", 1.5f, 1.5f),
        new("item-", "wardrobe", 2, 0),
        new("box-", "wardrobe", 1.5f, 1.5f),
        // drawings of the notice board, the daily gift and the jar of coins
        new("daily-gift", "daily", 1.5f, 1.5f),
        new("daily-jar", "daily", 1.5f, 1.5f),
        new("daily-", "daily", 1.5f, 0),
        // The star signs aren't on the page of the night sky, because the wardrobe shows them without it.
        new("stars-sky", "sky", 1, 0),
        new("stars-", "stars", 1.5f, 0),
        new("photo-", "photo", 1.5f, 0),
        new("reveal-", "reveal", 1, 0),
        new("store-", OwnPage, 1, 0),
        new("privacy-", OwnPage, 1.5f, 0),
        // drawings of the door in the oak, the balloon that brings the post, and the advertisements for other games
        new("oak-", OwnPage, 0, 1.2f),
        new("post-sky", "post", 0, 1.2f),
        new("post-rain", "post", 0, 1.2f),
        new("post-", "post", 1.2f, 0),
        new("sister-", OwnPage, 1.5f, 0),
        // Only a few moments are in the village at a time, so each has its own page.
        new("moment-", OwnPage, 0.5f, 2),
        // The cinema shows one film at a time, so each film has its own page.
        new("film-", OwnPage, 0, 1),
        new("cinema-back", "cinema", 0.6f, 0),
        new("cinema-owl-", "cinema", 1, 0),
        new("cinema-", "cinema", 0, 1),
        // Figures and all that they wear share pages, because their parts overlap each other. The wardrobe also shows them large.
        new("figure-", "figures", 1, 1.5f),
        new("face", "figures", 0, 1.5f),
        new("clothes-", "figures", 0, 1.5f),
        new("hair-", "figures", 0, 1.5f),
        new("eyes-", "figures", 0, 1.5f),
        new("tool-", "figures", 1.2f, 0),
        new("emotion-", "figures", 0, 1.2f),
        // Only cards and lists show the whole building. The village shows its parts.
        new("building-", "buildings", 1, 2),
        new("site-sign-", "buildings", 2, 2),
        new("great-tree-", "buildings", 0, 1.5f),
        new("great-tree", "buildings", 1, 1.5f), // the village shows it smaller than it is drawn
        // Windows also show these two trees as a whole.
        new("tree-round", "world", 2, 2),
        new("tree-pine", "world", 2, 2),
        new("tree-", "world", 0, 2),
        new("", "world", 2, 2),
    ];

    /// <summary>Icons of heads, for lists and speech bubbles.</summary>
    private static readonly DrawingSettings _portrait = new("", "ui", 1, 0);

    private static readonly DrawingSettings _icon = new("", "wardrobe", 1.5f, 0);

    internal static DrawingSettings For(string drawing)
    {
        var kind = Array.Find(_all, k => drawing.StartsWith(k.Prefix, StringComparison.Ordinal))!;
        return kind.Pages == OwnPage ? kind with { Pages = drawing } : kind;
    }

    /// <summary>Settings for the icon that "data-icon" cuts out of a drawing.</summary>
    internal static DrawingSettings ForIcon(string drawing) => drawing.StartsWith("figure-", StringComparison.Ordinal) ? _portrait : _icon;
}
