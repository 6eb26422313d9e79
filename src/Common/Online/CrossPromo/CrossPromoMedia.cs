/*
 * Describes one picture as the service lists it, and links the service's text for a size to the
 * enum by comparing the two as strings.
 */
namespace Fernhallow;

/// <summary>A picture of another game, in one of the sizes that the service offers.</summary>
public sealed class CrossPromoMedia
{
    public enum ImageSize
    {
        InterstitialLandscape,
        InterstitialPortrait,
        InlineRectangle,
        Rectangle,
        Banner,
        LargeBanner,
        Icon,
    }

    public string filename { get; init; } = "";
    public string imageSize { get; init; } = "";
    public bool enabled { get; init; }

    /// <summary>
    /// These texts must match the service's spelling exactly. An undefined enum value gives null,
    /// which the default empty imageSize doesn't equal.
    /// </summary>
    public static string? ImageSizeString(ImageSize size) => size switch
    {
        ImageSize.InterstitialLandscape => "INTERSTITIAL_LANDSCAPE_2048x1536",
        ImageSize.InterstitialPortrait => "INTERSTITIAL_PORTRAIT_1536x2048",
        ImageSize.InlineRectangle => "INLINE_RECTANGLE_600x500",
        ImageSize.Rectangle => "RECTANGLE_800x800",
        ImageSize.Banner => "BANNER_640x100",
        ImageSize.LargeBanner => "LARGE_BANNER_640x200",
        ImageSize.Icon => "ICON_128x128",
        _ => null,
    };

    /// <summary>
    /// Case matters: "BANNER_640x100" fits Banner, but "banner_640x100" doesn't.
    /// </summary>
    internal bool Fits(ImageSize size) => imageSize == ImageSizeString(size);
}
