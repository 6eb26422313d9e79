using SkiaSharp;

namespace Fernhallow.Engine.Tests;

/// <summary>Small pictures drawn by hand, all on one page.</summary>
internal static class TestSprites
{
    /// <summary>
    /// Four quarters: red and green above, blue and white below; 8 pixels are one unit, and the pivot is the bottom left.
    /// </summary>
    internal static Sprite Quarters { get; } = Make("quarters", 8, 8, (x, y) => (x < 4, y < 4) switch
    {
        (true, true) => SKColors.Red,
        (false, true) => SKColors.Lime,
        (true, false) => SKColors.Blue,
        _ => SKColors.White,
    });

    /// <summary>A red border of 2 pixels around white.</summary>
    internal static Sprite Framed { get; } =
        Make("framed", 8, 8, (x, y) => x is < 2 or > 5 || y is < 2 or > 5 ? SKColors.Red : SKColors.White, border: 2);

    /// <summary>A middle of 14 pixels that ends in blue.</summary>
    internal static Sprite Glossy { get; } =
        Make("glossy", 8, 18, (_, y) => y is > 11 and < 16 ? SKColors.Blue : SKColors.White, border: 2);

    internal static Sprite White { get; } = Make("white", 8, 8, (_, _) => SKColors.White);

    /// <summary>Ink on its left half only.</summary>
    internal static Sprite Half { get; } = Make("half", 8, 8, (x, _) => x < 4 ? SKColors.White : SKColors.Transparent);

    internal static Sprite Wide { get; } = Make("wide", 16, 8, (_, _) => SKColors.White);

    /// <summary>The colour of a pixel, counted from the bottom left.</summary>
    internal static SKColor At(this SKImage image, int x, int y)
    {
        using var pixels = image.PeekPixels();
        return pixels.GetPixelColor(x, image.Height - 1 - y);
    }

    internal static SceneObject Sprite(string name, Sprite picture, Vector2 at = default, Action<SpriteRenderer>? author = null)
    {
        var thing = new SceneObject(name) { Position = at };
        thing.Add<SpriteRenderer>(sprite =>
        {
            sprite.Sprite = picture;
            author?.Invoke(sprite);
        });
        return thing;
    }

    /// <summary>A camera that shows the world with 8 pixels a unit from the screen's bottom left, on black.</summary>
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
