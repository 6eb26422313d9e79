/*
 * Renders small scenes without a window and compares single pixels of the screenshot with the
 * expected result. Each row of Squares supplies components for a holder of 100 by 100 and for the
 * square that fills it. The test adds them, runs a frame so that the layout is final, and turns
 * nine pixels into a text that can be compared at a glance. A separate test checks an exact
 * colour.
 */
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

/// <summary>
/// Draws a black square of 100 pixels at the bottom left of the screen in different ways. The expected text describes nine of its pixels:
/// black (X), half transparent (x) or invisible (.).
/// </summary>
public class UiRenderingTests
{
    /// <summary>
    /// The texts list the rows from top to bottom. FillAmount 0.5 ends at x = 50, so of the columns
    /// 5, 55 and 95 the first is black. Filling 0.4 downwards ends at y = 60 and reaches the row at
    /// 95 alone. The hole of the spotlight spans 30 to 70 and leaves out the middle pixel. The
    /// components are created anew at each read, so cases do not share them.
    /// </summary>
    public static TheoryData<string, Component[], Component[], string> Squares => new()
    {
        { "whole", [], [new Image()], "XXX XXX XXX" },
        { "filled to the right", [], [new Image { FillAmount = 0.5f }], "X.. X.. X.." },
        { "filled downwards", [], [new Image { FillAmount = 0.4f, FillDirection = FillDirection.Down }], "XXX ... ..." },
        { "wide picture that fits", [], [new Image { Sprite = TestSprites.Wide, KeepAspect = true }], "... XXX ..." },
        { "wide picture that covers", [], [new Image { Sprite = TestSprites.Wide, FillsAndCrops = true }], "XXX XXX XXX" },
        { "round mask", [new Mask { Radius = 50 }], [new Image()], ".X. XXX .X." },
        { "group that faded away", [new Group { Opacity = 0 }], [new Image()], "... ... ..." },
        { "group that ignores the one above", [new Group { Opacity = 0.5f }],
            [new Image(), new Group { IgnoreParents = true }], "XXX XXX XXX" },
        { "half a group", [new Group { Opacity = 0.5f }], [new Image()], "xxx xxx xxx" },
        { "hidden canvas", [new Canvas { Enabled = false }], [new Image()], "... ... ..." },
        { "spotlight", [], [new Spotlight { Hole = new RectF(new Vector2(-20), new Vector2(20)) }], "XXX X.X XXX" },
    };

    [Theory]
    [MemberData(nameof(Squares))]
    public void A_square_is_drawn_as_expected(string name, Component[] parentComponents, Component[] components, string expected)
    {
        using var game = new HeadlessGame();
        var square = new SceneObject(name) { Rect = RectLayout.Fill() };
        foreach (var part in components)
        {
            if (part is Graphic graphic) graphic.Tint = Color.Black;
            square.Components.Add(part);
        }
        var holder = new SceneObject("holder") { Rect = RectLayout.At(0, 0, 100, 100), Children = { square } };
        foreach (var part in parentComponents) holder.Components.Add(part);
        game.Spawn(new SceneObject("Canvas") { Components = { new Canvas() }, Children = { holder } });
        game.Step();
        using var picture = game.TakeScreenshot();
        using var pixels = SKBitmap.FromImage(picture);
        // This pixel lies far outside the square and serves as the colour of the empty screen. Its
        // red must not be 0, or black would be read as invisible.
        var ground = pixels.GetPixel(500, 500).Red;
        var rows = new[] { 95, 50, 5 }.Select(y => string.Concat(new[] { 5, 55, 95 }.Select(x =>
        {
            // Bitmap rows count from the top, whereas y counts from the bottom of the screen.
            var red = pixels.GetPixel(x, pixels.Height - 1 - y).Red;
            // Black over the background at half opacity gives a red between the two other cases.
            return red == ground ? '.' : red == 0 ? 'X' : 'x';
        })));
        Assert.Equal(expected, string.Join(' ', rows));
    }

    [Fact]
    public void A_white_image_is_drawn_in_pure_white()
    {
        using var game = new HeadlessGame();
        var square = new SceneObject("square") { Rect = RectLayout.At(0, 0, 40, 40), Components = { new Image { Tint = Color.White } } };
        game.Spawn(new SceneObject("Canvas") { Components = { new Canvas() }, Children = { square } });
        game.Step();
        using var picture = game.TakeScreenshot();
        using var pixels = SKBitmap.FromImage(picture);
        // An exact comparison, so even a small loss through tint or colour conversion makes the
        // test fail.
        Assert.Equal(SKColors.White, pixels.GetPixel(20, pixels.Height - 20));
    }
}
