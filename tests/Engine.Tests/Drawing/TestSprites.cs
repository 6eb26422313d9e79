using SkiaSharp;

namespace Fernhallow.Engine.Tests;

/// <summary>Small sprites for tests, each on an atlas page of its own.</summary>
internal static class TestSprites
{
    /// <summary>
    /// A sprite with four coloured quarters: red and green above, blue and white below. It is 8 pixels or one unit wide, and its pivot is
    /// at the bottom left.
    /// </summary>
    internal static Sprite Quarters { get; } = Make("quarters", 8, 8, (x, y) => (x < 4, y < 4) switch
    {
        (true, true) => SKColors.Red,
        (false, true) => SKColors.Lime,
        (true, false) => SKColors.Blue,
        _ => SKColors.White,
    });

    /// <summary>A white sprite with a red border of 2 pixels.</summary>
    internal static Sprite Framed { get; } =
        Make("framed", 8, 8, (x, y) => x is < 2 or > 5 || y is < 2 or > 5 ? SKColors.Red : SKColors.White, border: 2);

    /// <summary>A white nine-slice sprite. Its centre slice is 14 pixels high, and its lowest four rows are blue.</summary>
    internal static Sprite Glossy { get; } =
        Make("glossy", 8, 18, (_, y) => y is > 11 and < 16 ? SKColors.Blue : SKColors.White, border: 2);

    internal static Sprite White { get; } = Make("white", 8, 8, (_, _) => SKColors.White);

    /// <summary>A sprite that is white on the left and transparent on the right.</summary>
    internal static Sprite Half { get; } = Make("half", 8, 8, (x, _) => x < 4 ? SKColors.White : SKColors.Transparent);

    /// <summary>A white light that fades out towards its edges.</summary>
    internal static Sprite Glow { get; } = Make("glow", 32, 32,
        (x, y) => SKColors.White.WithAlpha((byte)Math.Max(0, 240 - 16 * new Vector2(x - 15.5f, y - 15.5f).Length())));

    internal static Sprite Wide { get; } = Make("wide", 16, 8, (_, _) => SKColors.White);

    /// <summary>Returns the colour of a pixel, counted from the bottom left.</summary>
    internal static SKColor At(this SKImage image, int x, int y)
    {
        using var pixels = image.PeekPixels();
        return pixels.GetPixelColor(x, image.Height - 1 - y);
    }

    internal static SceneObject Sprite(string name, Sprite source, Vector2 at = default, Action<SpriteRenderer>? configure = null)
    {
        var sceneObject = new SceneObject(name) { Position = at };
        sceneObject.Add<SpriteRenderer>(sprite =>
        {
            sprite.Sprite = source;
            configure?.Invoke(sprite);
        });
        return sceneObject;
    }

    /// <summary>
    /// Creates a camera with a black background. A unit has 8 pixels, and the origin of the world is at the bottom left of the screen.
    /// </summary>
    internal static SceneObject PixelCamera(int width, int height) => new("Camera")
    {
        Position = new Vector2(width, height) / 16,
        Components = { new Camera { OrthographicSize = height / 16f, Background = Color.Black } },
    };

    private static Sprite Make(string name, int width, int height, Func<int, int, SKColor> color, int border = 0)
    {
        using var bitmap = new SKBitmap(width, height);
        for (var x = 0; x < width; x++)
        {
            for (var y = 0; y < height; y++) bitmap.SetPixel(x, y, color(x, y));
        }
        var image = SKImage.FromBitmap(bitmap);
        return new Sprite
        {
            Name = name,
            Size = new Vector2(width, height),
            Pivot = new Vector2(0, height),
            PixelsPerUnit = 8,
            Border = new Vector4(border),
            Page = new AtlasPage(name, () => image),
            Region = new SKRect(0, 0, width, height),
        };
    }
}
