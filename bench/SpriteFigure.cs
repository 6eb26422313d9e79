/*
 * Draws the same 2,000 moving sprites in two ways and reports how much longer the engine takes
 * than a single call for all triangles. Both ways paint onto the same surface and move the sprites
 * first, so movement is part of both times. The single call reads positions and regions from the
 * very sprites that the engine draws, and fills arrays that are kept between frames.
 */
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>What the engine adds to the cost of drawing many moving sprites.</summary>
public sealed class SpriteFigure : IFigure
{
    private const int Count = 2000;

    /// <summary>
    /// Four entries per sprite, in the order top left, top right, bottom left, bottom right. The
    /// indices rely on this order.
    /// </summary>
    private readonly SKPoint[] _corners = new SKPoint[Count * 4];
    private readonly SKPoint[] _from = new SKPoint[Count * 4];
    /// <summary>
    /// Two triangles per sprite share an edge: sprite 1 gets 4, 5, 6 and 6, 5, 7. The highest index
    /// is 7,999, which fits a ushort.
    /// </summary>
    private readonly ushort[] _indices = [.. Enumerable.Range(0, Count).SelectMany(i => new[] { 0, 1, 2, 2, 1, 3 }.Select(c => (ushort)(i * 4 + c)))];

    public string Name => "sprites";
    public string Goal => "2,000 moving sprites of one page cost at most 20 % more than one call that draws the same list";

    public string Measure()
    {
        using var game = new HeadlessGame(width: 1280, height: 720);
        using var surface = SKSurface.Create(new SKImageInfo(1280, 720));
        using var image = Page();
        var page = new AtlasPage("page", () => image);
        using var paint = new SKPaint { Shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)) };
        game.Spawn(new SceneObject("Camera") { Components = { new Camera { LensSize = 3.75f } } });
        var homes = new Vector2[Count];
        var sprites = new SpriteRenderer[Count];
        for (var i = 0; i < Count; i++)
        {
            homes[i] = new Vector2(Dice.Float(-6, 6), Dice.Float(-3.3f, 3.3f));
            var cell = new SKPointI(i % 8 * 64, i / 8 % 8 * 64);
            var picture = new Picture { Name = "ball", Size = new Vector2(64), Pivot = new Vector2(32, 64), Page = page, Region = SKRect.Create(cell.X, cell.Y, 64, 64) };
            sprites[i] = new SpriteRenderer { Picture = picture };
            game.Spawn(new SceneObject("ball") { Components = { sprites[i] } });
        }
        var frame = 0;

        var (oneCall, _) = Timing.Of(() =>
        {
            Move();
            surface.Canvas.Clear();
            DrawInOneCall(surface.Canvas, sprites, paint);
        }, 100);
        var (engine, _) = Timing.Of(() =>
        {
            Move();
            Loop.Draw(surface.Canvas, 1280, 720);
        }, 100);
        // With 2.00 ms in one call and 2.30 ms by the engine, this shows +15 %.
        return $"{oneCall:0.00} ms in one call, {engine:0.00} ms by the engine: {(engine / oneCall - 1) * 100:+0;-0} %";

        void Move()
        {
            frame++;
            for (var i = 0; i < Count; i++)
            {
                var place = sprites[i].Owner.Transform;
                place.Position = homes[i] + new Vector2(MathF.Sin(frame * 0.05f + i), MathF.Cos(frame * 0.05f + i)) * 0.3f;
                place.Depth = place.Position.Y;
            }
        }
    }

    private void DrawInOneCall(SKCanvas canvas, SpriteRenderer[] sprites, SKPaint paint)
    {
        // Equals 720 pixels divided by 7.5, twice the camera's lens size. It must change together
        // with either of them.
        const float unit = 96; // pixels of the screen
        for (var i = 0; i < Count; i++)
        {
            var (at, r) = (sprites[i].Owner.Position, sprites[i].Picture!.Region);
            // The origin lies at the middle of the screen and y points up, so y is subtracted. A
            // sprite at (1, -1) gets left 640 + 96 - 16 = 720 and bottom 360 + 96 = 456; its
            // position is the middle of its lower edge.
            var (left, bottom) = (640 + at.X * unit - 16, 360 - at.Y * unit);
            (_corners[i * 4], _corners[i * 4 + 1], _corners[i * 4 + 2], _corners[i * 4 + 3]) =
                (new(left, bottom - 32), new(left + 32, bottom - 32), new(left, bottom), new(left + 32, bottom));
            (_from[i * 4], _from[i * 4 + 1], _from[i * 4 + 2], _from[i * 4 + 3]) = (new(r.Left, r.Top), new(r.Right, r.Top), new(r.Left, r.Bottom), new(r.Right, r.Bottom));
        }
        // The texture corners are in pixels of the page, as the image shader expects, and not in
        // fractions.
        canvas.DrawVertices(SKVertexMode.Triangles, _corners, _from, null, SKBlendMode.Modulate, _indices, paint);
    }

    private static SKImage Page()
    {
        using var surface = SKSurface.Create(new SKImageInfo(512, 512));
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.Orange };
        for (var i = 0; i < 64; i++) surface.Canvas.DrawCircle(i % 8 * 64 + 32, i / 8 * 64 + 32, 28, paint);
        return surface.Snapshot();
    }
}
