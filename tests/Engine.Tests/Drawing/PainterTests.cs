/*
 * Checks the drawing of sprites, masks, nine-slices, tiles and cached groups by the pixels that
 * come out. Some tests run a whole scene in a headless game and take screenshots, others drive a
 * Painter directly between Begin and End on a surface of their own. Several draw the same scene
 * twice, with and without a cache, and compare the two pictures within a small tolerance. They do
 * so through static switches such as FramePainter.UsesScaledSpriteCache and
 * AtlasPage.EvictionEnabled, which have to be set back because they outlive the game of a single
 * test. Pixels are counted from the bottom left, and the pixel camera shows a unit as 8 pixels.
 */
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class PainterTests
{
    [Fact]
    public void A_sprite_is_placed_by_its_pivot_and_can_be_mirrored_and_tinted_and_lit()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        game.Spawn(TestSprites.PixelCamera(32, 24));
        game.Spawn(TestSprites.Sprite("plain", TestSprites.Quarters, new Vector2(0, 0)));
        // The pivot is at the lower left corner and mirroring turns the sprite around it. So this
        // one covers the pixels 8 to 16, to the left of its position at 16, and leaves room for
        // the next sprite at the same position.
        game.Spawn(TestSprites.Sprite("mirrored", TestSprites.Quarters, new Vector2(2, 0), s => s.FlipX = true));
        game.Spawn(
            TestSprites.Sprite("toned", TestSprites.White,
                new Vector2(2, 0), s => (s.Palette, s.ColorName) = (new Palette { ["skin"] = Color.Hex("#FF8000") }, "skin")));
        game.Spawn(TestSprites.Sprite("night", TestSprites.White, new Vector2(0, 1)));
        game.Spawn(TestSprites.Sprite("lamp", TestSprites.White, new Vector2(1, 1), s => s.Lit = false));
        // Blue light turns the white sprite blue, but the lamp stays white because it isn't lit.
        Lights.World.Tint = Color.Hex("#0000FF");
        game.Step();

        using var dark = game.TakeScreenshot();
        Assert.Equal((SKColors.Blue, SKColors.White), (dark.At(3, 12), dark.At(12, 12)));

        // The light is read when a frame is drawn, so no step is needed before the next
        // screenshot.
        Lights.World.Tint = Color.White;
        using var day = game.TakeScreenshot();
        Assert.Equal((SKColors.Red, SKColors.Lime, SKColors.Blue, SKColors.White),
            (day.At(2, 6), day.At(6, 6), day.At(2, 2), day.At(6, 2)));
        Assert.Equal((SKColors.Red, SKColors.Lime), (day.At(14, 6), day.At(10, 6)));
        // White takes on the colour that the palette has for the name "skin": #FF8000 is (255,
        // 128, 0).
        Assert.Equal(new SKColor(255, 128, 0), day.At(18, 2));
        Assert.Equal(SKColors.Black, day.At(28, 20));
    }

    [Fact]
    public void A_wave_of_light_brightens_a_sprite_and_a_mask_cuts_off_parts_of_sprites()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        game.Spawn(TestSprites.PixelCamera(32, 24));
        // The sprite keeps a reference to these parameters, so DrawMiddle can change the wave
        // after the sprite was spawned.
        var shared = new SpriteParameters();
        game.Spawn(TestSprites.Sprite("held", TestSprites.Quarters, new Vector2(0, 0), s => s.Parameters = shared));
        var mask = new SpriteMask();
        // Two triangles form a rectangle of half a unit by one unit. At x = 2 it covers the pixels
        // 16 to 20, the left half of the two sprites there.
        mask.Reshape([new(0, 0), new(0.5f, 0), new(0, 1), new(0.5f, 1)], [0, 1, 2, 2, 1, 3]);
        game.Spawn(new SceneObject("mask") { Position = new Vector2(2, 0), Components = { mask } });
        game.Spawn(TestSprites.Sprite("inside", TestSprites.White, new Vector2(2, 0), s => s.Mask = mask));
        game.Spawn(
            TestSprites.Sprite("outside", TestSprites.White,
                new Vector2(2, 0), s => (s.Mask, s.ShowsOutsideMask, s.Tint) = (mask, true, Color.Hex("#FF0000"))));
        game.Step();

        SKColor DrawMiddle(float wave)
        {
            shared[SpriteParameters.Wave] = wave;
            using var picture = game.TakeScreenshot();
            return picture.At(5, 5); // without the wave of light, this pixel is green
        }

        // At 0 and at 1 the wave doesn't touch this pixel, so an effect at rest leaves the sprite
        // unchanged.
        Assert.Equal((SKColors.Lime, SKColors.Lime), (DrawMiddle(0), DrawMiddle(1)));
        // Pure green has no red, so any red here comes from the light. The upper limit makes sure
        // that the pixel isn't simply white.
        Assert.InRange(DrawMiddle(0.6f).Red, 60, 250);
        using var cut = game.TakeScreenshot();
        // The white sprite shows inside the mask and the red one outside of it. Pixel 25 is beyond
        // both sprites, which end at 24.
        Assert.Equal((SKColors.White, SKColors.Red, SKColors.Black), (cut.At(18, 4), cut.At(22, 4), cut.At(25, 4)));
        // A disabled mask no longer cuts anything off, so the red sprite also covers the left
        // half, where the white one was seen before.
        mask.Enabled = false;
        using var whole = game.TakeScreenshot();
        Assert.Equal(SKColors.Red, whole.At(18, 4));
    }

    [Theory]
    [InlineData(0, 1, 6)]
    [InlineData(1, 6, 1)]
    public void A_rainbow_effect_is_only_visible_inside_its_pattern(float inverted, int seen, int bare)
    {
        using var game = new HeadlessGame(width: 16, height: 16);
        game.Spawn(TestSprites.PixelCamera(16, 16));
        // The pattern covers the left half of the sprite. Inverting it moves the effect to the
        // right half, which is why the columns 1 and 6 change roles between the two rows of data.
        var shine = new SpriteParameters { { SpriteParameters.Rainbow, 1 }, { SpriteParameters.InvertPattern, inverted } };
        shine.SetSprite(SpriteParameters.RainbowSprite, TestSprites.Quarters);
        shine.SetSprite(SpriteParameters.PatternSprite, TestSprites.Half);
        game.Spawn(TestSprites.Sprite("sticker", TestSprites.White, default, s => s.Parameters = shine));
        game.Step();
        using var picture = game.TakeScreenshot();
        Assert.Equal(SKColors.White, picture.At(bare, 1));
        // the lower half of the rainbow is blue on the left and white on the right
        Assert.InRange(picture.At(seen, 1).Red, inverted > 0 ? 255 : 160, inverted > 0 ? 255 : 200);
        // Neither red nor green contains blue, so a blue value below 255 shows that the rainbow
        // was mixed in. Since it stays above 160, the white of the sprite must still shine
        // through.
        Assert.InRange(picture.At(seen, 6).Blue, 160, 200); // the upper half of the rainbow is red on the left and green on the right
    }

    /// <summary>Without a graphics card, sprites are drawn from cached copies. The difference must not be visible.</summary>
    [Theory]
    [InlineData(0, 0, 0, 2)]
    [InlineData(0.37f, 0, 0, 2)]
    [InlineData(0, 7, 0, 3)]
    [InlineData(0, 0, 0.013f, 16)]
    [InlineData(0, 0.4f, 0.01f, 16)]
    public void Cached_copies_of_sprites_look_like_the_sprites(float shift, float angle, float speed, int tolerance)
    {
        using var game = new HeadlessGame(width: 96, height: 64);
        game.Spawn(TestSprites.PixelCamera(96, 64));
        var sprites = new List<SceneObject>();
        // Adds the shift to both axes. With 0.37, sprites start at 2.96 pixels beside their usual
        // place, so a copy can't be laid on whole pixels without a visible error.
        void AddSprite(Sprite picture, float x, Action<SpriteRenderer>? configure = null)
        {
            var sprite = game.Spawn(TestSprites.Sprite("thing", picture, new Vector2(x + shift, 2 + shift), configure));
            sprite.Transform.Scale = new Vector2(2.3f);
            sprite.Transform.Angle = angle;
            sprites.Add(sprite);
        }
        AddSprite(TestSprites.Quarters, 1);
        AddSprite(TestSprites.Framed, 5, static s => s.FlipX = true);
        AddSprite(TestSprites.White, 8, static s => s.Tint = Color.Hex("#40A0FF80"));
        Lights.World.Tint = Color.Hex("#C0C0FF");
        // The cache gets several frames to make its copies. With a speed, the sprites move by a
        // fraction of a pixel per frame, for example 0.013 * 8 = 0.104 pixels, so copies from
        // earlier frames must not be shown at an old position.
        for (var frame = 0; frame < 4; frame++)
        {
            sprites.ForEach(t => t.Position += new Vector2(speed, speed));
            game.Step();
            using var warm = game.TakeScreenshot();
        }
        // There is no step between the two screenshots, so both show the sprites at the same place
        // and differ only in the way they are drawn.
        using var cached = game.TakeScreenshot();
        FramePainter.UsesScaledSpriteCache = false;
        using var direct = game.TakeScreenshot();
        // The switch is set back before the comparison, so that a failed assertion can't leave the
        // cache off for other tests.
        FramePainter.UsesScaledSpriteCache = true;

        var difference = 0.0;
        for (var x = 0; x < 96; x++)
        {
            for (var y = 0; y < 64; y++)
            {
                var (a, b) = (cached.At(x, y), direct.At(x, y));
                difference += Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
            }
        }
        // The limit applies to the average per colour channel, in tenths of a level: a tolerance
        // of 2 allows 0.2 of 255 levels, 16 allows 1.6. Single pixels may differ more, for
        // instance at rotated edges.
        Assert.InRange(difference / (96 * 64 * 3), 0, tolerance / 10.0);
    }

    /// <summary>A glow is drawn from a small copy. A sprite with a visible edge isn't, because its edge would be blurred.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pulsing_sprite_that_is_greatly_enlarged_looks_the_same_with_and_without_the_cache(bool fadesOut)
    {
        using var game = new HeadlessGame(width: 1000, height: 1000);
        game.Spawn(TestSprites.PixelCamera(1000, 1000));
        var picture = fadesOut ? TestSprites.Glow : TestSprites.White;
        var sprite = game.Spawn(TestSprites.Sprite("light", picture, new Vector2(5), static s => s.Tint = Color.Hex("#FFC080")));
        // The width grows from 850 to 854 pixels, one per frame, like a pulse. The cache therefore
        // meets a new size in every one of these frames.
        for (var frame = 0; frame < 5; frame++)
        {
            sprite.Transform.Scale = new Vector2((850 + frame) / picture.Size.X);
            game.Step();
            using var warm = game.TakeScreenshot();
        }
        // A width of 860 didn't occur before, so the cache can't answer with a picture it already
        // made at exactly this size.
        sprite.Transform.Scale = new Vector2(860 / picture.Size.X);
        game.Step();
        using var cached = game.TakeScreenshot();
        FramePainter.UsesScaledSpriteCache = false;
        using var direct = game.TakeScreenshot();
        FramePainter.UsesScaledSpriteCache = true;

        // Makes sure that there is a bright sprite to compare. It starts at pixel 5 * 8 = 40 and
        // is 860 pixels wide, so its centre is at 40 + 430 = 470.
        Assert.InRange(direct.At(470, 470).Red, 200, 255);
        // Comparing a million pixels would be slow, so only every 97th is read. 97 and 1000 have
        // no common divisor, so the samples wander through all columns instead of staying in a
        // few.
        for (var i = 0; i < 1000 * 1000; i += 97)
        {
            var (a, b) = (cached.At(i % 1000, i / 1000), direct.At(i % 1000, i / 1000));
            // The limit is for the three channels together, so it allows an average of 3 levels
            // per channel.
            Assert.InRange(Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue), 0, 9);
        }
    }

    [Theory]
    [InlineData(0.5f, 0, "#FFFFFF")]
    [InlineData(0.7f, 0, "#8090FF80")]
    [InlineData(1.3f, 20, "#FFFFFF")]
    public void A_sprite_looks_the_same_on_a_page_of_its_own_and_on_a_shared_page(float scale, float angle, string tint)
    {
        using var game = new HeadlessGame();
        // Load uses this paint whenever a page asks for its image, so it has to live until both
        // pictures are drawn.
        using var gradient = new SKPaint
        { Shader = SKShader.CreateLinearGradient(new(0, 0), new(90, 60), [SKColors.Navy, SKColors.Orange], SKShaderTileMode.Clamp) };
        // The number of sprites on the page is what separates the two cases: 1 means that the
        // sprite has the page for itself. The picture from the shared page is drawn without the
        // cache of scaled sprites and serves as the reference.
        using var unshared = Draw(new AtlasPage("sky", Load) { IsEvictable = true, SpriteCount = 1 });
        FramePainter.UsesScaledSpriteCache = false;
        using var among = Draw(new AtlasPage("shelf", Load) { IsEvictable = true, SpriteCount = 2 });
        FramePainter.UsesScaledSpriteCache = true;
        for (var i = 0; i < 160 * 120; i += 7)
        {
            var (one, other) = (unshared.At(i % 160, i / 160), among.At(i % 160, i / 160));
            if (one.Alpha != other.Alpha) continue; // skips pixels at the edges, which may be smoothed differently
            Assert.InRange(Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue), 0, 9);
        }
        // The loop skips pixels whose alpha differs, so a sprite that is missing in only one
        // picture would pass it unnoticed. This check inside the sprite would fail then, and the
        // corner proves that the sprite doesn't fill the whole picture.
        Assert.Equal((among.At(30, 30).Alpha, 0), (unshared.At(30, 30).Alpha, unshared.At(0, 119).Alpha));

        SKImage Load()
        {
            using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(90, 60));
            surface.Canvas.DrawPaint(gradient);
            return surface.Snapshot();
        }

        SKImage Draw(AtlasPage page)
        {
            using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(160, 120));
            var painter = new Painter();
            painter.Begin(surface.Canvas, 160, 120);
            // The matrices apply from left to right. The sprite is scaled and turned around its
            // pivot first and then moved; in another order, the move would be scaled and turned as
            // well.
            var place =
                Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(angle * MathF.PI / 180) * Matrix3x2.CreateTranslation(20, 10);
            painter.DrawSprite(
                new Sprite { Name = "evening", Size = new(90, 60), Pivot = new(0, 60), Page = page, Region = new(0, 0, 90, 60) },
                place, Color.Hex(tint));
            painter.End();
            return surface.Snapshot();
        }
    }

    /// <summary>
    /// Without smoothing, a sprite at a third of its size would lose two of three lines, and slanted edges would look like stairs.
    /// </summary>
    [Fact]
    public void A_sprite_on_a_page_of_its_own_is_smoothed_when_it_is_drawn_small()
    {
        using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(76, 76));
        var painter = new Painter();
        painter.Begin(surface.Canvas, 76, 76);
        var fence = new Sprite
        {
            Name = "fence", Size = new(256), Pivot = new(0, 256), Region = new(0, 0, 256, 256),
            Page = new AtlasPage("fence", Load) { IsEvictable = true, SpriteCount = 1 },
        };
        // The sprite becomes 256 * 0.3 = 76.8 pixels wide, just enough to cover the surface. One
        // pixel of the result stands for more than three lines of the fence.
        painter.DrawSprite(fence, Matrix3x2.CreateScale(0.3f), Color.White);
        painter.End();
        using var image = surface.Snapshot();
        // Black and white lines of equal width mix to about 127. Picking single lines would give
        // values near 0 or 255, outside of the range. The outermost columns are left out.
        Assert.All(Enumerable.Range(2, 72), x => Assert.InRange(image.At(x, 40).Red, 110, 145));

        static SKImage Load()
        {
            using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(256, 256));
            surface.Canvas.Clear(SKColors.Black);
            // Each second column is white, the finest pattern an image can hold, so any missing
            // smoothing shows up clearly.
            for (var x = 0; x < 256; x += 2) surface.Canvas.DrawRect(x, 0, 1, 256, new SKPaint { Color = SKColors.White });
            return surface.Snapshot();
        }
    }

    [Fact]
    public void A_tint_looks_the_same_with_and_without_a_graphics_card()
    {
        using var game = new HeadlessGame(width: 96, height: 16);
        game.Spawn(TestSprites.PixelCamera(96, 16));
        foreach (var (i, tint) in ((string[])["#FFFFFFFF", "#40A0FFFF", "#40A0FF80", "#FFFFFF60", "#000000FF"]).Index())
        {
            // The sprites are 2 units apart and one unit wide, so they never overlap and each tint
            // can be judged on black. The half unit leaves a margin of 4 pixels.
            var sprite = TestSprites.Sprite("s", TestSprites.Quarters, new Vector2(i * 2 + 0.5f, 0.5f));
            sprite.Get<SpriteRenderer>()!.Tint = Color.Hex(tint);
            game.Spawn(sprite);
        }
        // The cache stands for drawing in memory, and switching it off selects the way that is
        // used with a graphics card.
        using var inMemory = game.TakeScreenshot();
        FramePainter.UsesScaledSpriteCache = false;
        using var onCard = game.TakeScreenshot();
        FramePainter.UsesScaledSpriteCache = true;
        var seen = new HashSet<uint>();
        for (var i = 0; i < 96 * 16; i++)
        {
            var (a, b) = (inMemory.At(i % 96, i / 96), onCard.At(i % 96, i / 96));
            Assert.InRange(Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue), 0, 3);
            seen.Add((uint)b);
        }
        // Two empty pictures would be equal as well. The number of different colours proves that
        // the tinted quarters were really drawn.
        Assert.True(seen.Count > 12, "There was nothing to compare.");
    }

    [Fact]
    public void A_nine_slice_keeps_its_borders_and_a_clip_only_lasts_until_PopClip()
    {
        using var surface = SKSurface.Create(new SKImageInfo(40, 40));
        surface.Canvas.Clear(SKColors.Black);
        var painter = new Painter();
        painter.Begin(surface.Canvas, 40, 40);

        painter.DrawNineSlice(TestSprites.Framed, new RectF(Vector2.Zero, new Vector2(30, 20)), Matrix3x2.Identity, Color.White);
        // The clip is the square from (0, 30) to (10, 40), smaller than the rectangle that is
        // filled next. Opacity is pushed after the clip and popped before it, so the two stay
        // nested.
        painter.PushClip(new RectF(new Vector2(0, 30), new Vector2(10, 40)), Matrix3x2.Identity);
        painter.PushOpacity(0.5f);
        painter.FillRect(new RectF(new Vector2(0, 20), new Vector2(40, 40)), Matrix3x2.Identity, Color.White);
        painter.PopOpacity();
        painter.PopClip();
        // Only the lower half of the sprite is asked for. The target is 8 pixels high, and the
        // part keeps its place in it, so it fills the lower 4 pixels and isn't stretched.
        painter.DrawSprite(TestSprites.Quarters, new RectF(new Vector2(32, 0), new Vector2(40, 8)),
            Matrix3x2.Identity, Color.White, part: new RectF(Vector2.Zero, new Vector2(1, 0.5f)));
        painter.End();

        using var image = surface.Snapshot();
        Assert.Equal((SKColors.Red, SKColors.White, SKColors.Red), (image.At(1, 10), image.At(15, 10), image.At(28, 10)));
        Assert.Equal((SKColors.Red, SKColors.Red), (image.At(15, 1), image.At(15, 18)));
        // White at half opacity on black gives 128 inside the clip. The other two points are in
        // the filled rectangle but below and to the right of the clip, so they stay black.
        Assert.Equal((128, 0, 0), (image.At(5, 35).Red, image.At(5, 25).Red, image.At(15, 35).Red));
        // Pure blue outside of the clip shows that both the clip and the opacity have ended. The
        // pixel above is black because the upper half of the sprite was left out.
        Assert.Equal((SKColors.Blue, SKColors.Black), (image.At(33, 2), image.At(33, 6)));
    }

    /// <summary>If the edge between two parts runs through the middle of pixels, no empty line may appear there.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(200)] // parts of this size are drawn one by one
    public void A_nine_slice_has_no_seams_at_any_position(int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(600, height));
        surface.Canvas.Clear(SKColors.Black);
        var painter = new Painter();
        painter.Begin(surface.Canvas, 600, height);
        int[] edges = [61, 261, 322, 383, 444, 505];
        foreach (var edge in edges)
        {
            var place = Matrix3x2.CreateScale(900 / 1080f) * Matrix3x2.CreateTranslation(edge + 0.5f + 18.5f * 900 / 1080f, 4);
            painter.DrawNineSlice(TestSprites.Framed, new RectF(new Vector2(-20.5f, -8), new Vector2(20.5f, height)), place, Color.White);
        }
        painter.End();
        using var image = surface.Snapshot();
        // The border is red and the middle is white, and both have a red value of 255. So a pixel
        // shared by them stays bright in this channel, while a gap would let the black background
        // through.
        Assert.All(edges, edge => Assert.InRange(image.At(edge, height / 2).Red, 200, 255));
    }

    /// <summary>
    /// If the middle of a nine-slice was cut off instead of compressed, the gloss of a button would end in a visible step.
    /// </summary>
    [Fact]
    public void The_middle_of_a_nine_slice_is_compressed_if_there_is_too_little_height()
    {
        using var surface = SKSurface.Create(new SKImageInfo(8, 10));
        var painter = new Painter();
        painter.Begin(surface.Canvas, 8, 10);
        painter.DrawNineSlice(TestSprites.Glossy, new RectF(Vector2.Zero, new Vector2(8, 10)), Matrix3x2.Identity, Color.White);
        painter.End();
        using var image = surface.Snapshot();
        // Both colours of the gloss have to fit into a height of 10: white in the upper part and
        // blue in the lower part.
        Assert.Equal((SKColors.White, SKColors.Blue), (image.At(4, 7), image.At(4, 2)));
    }

    [Fact]
    public void A_rectangle_of_the_frame_can_be_read_and_saved_as_a_png_file()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        game.Spawn(TestSprites.PixelCamera(32, 24));
        game.Spawn(TestSprites.Sprite("a", TestSprites.Quarters, new Vector2(1, 1)));
        game.Step();

        // The rectangle starts at the corner of the sprite, which lies at pixel 8 in both
        // directions, and reaches 4 pixels above its top. So blue and red come from the sprite,
        // and row 9 shows the black background.
        var read = FrameCapture.ReadPixels(new RectF(new Vector2(8, 8), new Vector2(16, 20)));
        // Going through the file format and back also checks that the rows aren't upside down in
        // the file.
        var again = Texture.FromPng(read.ToPng())!;

        Assert.Equal((8, 12), (again.Width, again.Height));
        Assert.Equal((SKColors.Blue, SKColors.Red, SKColors.Black), (again.Image!.At(2, 2), again.Image!.At(2, 6), again.Image!.At(2, 9)));
        // Bytes that aren't an image give null instead of an exception.
        Assert.Null(Texture.FromPng([1, 2, 3]));
    }

    [Fact]
    public void A_capture_of_the_world_hides_the_ui_only_for_that_frame()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        // Announces the error that the second callback throws, because this test causes it on
        // purpose.
        game.Expect("no room for it");
        game.Spawn(TestSprites.PixelCamera(32, 24));
        game.Spawn(new SceneObject("ui")
        {
            Components = { new Canvas() },
            Children = { new SceneObject("white") { Rect = RectLayout.Fill(), Components = { new Image() } } },
        });
        // The three ways a capture can end: the callback succeeds and sees the black world without
        // the white UI, the callback throws, or the component that runs the capture is destroyed.
        Action<Texture>[] callbacks = [static p => Assert.Equal(SKColors.Black, p.Image!.At(2, 2)),
            static _ => throw new IOException("no room for it"), static _ => { }];
        foreach (var callback in callbacks)
        {
            // The capture is a routine that needs a component to run on. The TapArea has no other
            // role here.
            var photographer = game.Spawn(new SceneObject("photographer")).Add<TapArea>();
            photographer.Run(FrameCapture.ReadWorld(new RectF(Vector2.Zero, Screen.Size), callback));
            if (callback == callbacks[^1]) photographer.Owner.Destroy(); // the component is destroyed before the frame is drawn
            game.Step();

            // Whatever happened to the capture, the UI must be back. If hiding it weren't undone
            // after an error or after the component is destroyed, this pixel would be black.
            Assert.Equal(SKColors.White, FrameCapture.ReadPixels(new RectF(Vector2.Zero, Screen.Size)).Image!.At(2, 2));
        }
    }

    [Fact]
    public void A_capture_of_the_world_waits_while_the_graphics_context_is_lost()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        game.Spawn(TestSprites.PixelCamera(32, 24));
        var (isLost, taken) = (true, 0);
        // The function reads the local variable each time it is called, so changing isLost below
        // is enough to bring the context back.
        FramePainter.IsContextLost = () => isLost;
        try
        {
            game.Spawn(new SceneObject("photographer")).Add<TapArea>()
                .Run(FrameCapture.ReadWorld(new RectF(Vector2.Zero, Screen.Size), _ => taken++));
            game.Step();
            Assert.Equal(0, taken);

            isLost = false;
            // The same routine goes on by itself. The count of 1 shows that the request was
            // neither dropped nor carried out twice.
            game.Step();
            Assert.Equal(1, taken);
        }
        finally
        {
            // The function is static and would otherwise affect later tests.
            FramePainter.IsContextLost = null;
        }
    }

    [Fact]
    public void Tiles_of_a_tile_layer_look_like_sprites()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        game.Spawn(TestSprites.PixelCamera(32, 24));
        var tiles = new TileLayer();
        game.Spawn(new SceneObject("tiles") { Position = new Vector2(1, 0), Components = { tiles } });
        // Positions of tiles are relative to the object, so this tile is at (1, 1) in the world
        // and covers the pixels 8 to 16 in both directions.
        tiles.Add(TestSprites.Quarters, new Vector2(0, 1));
        // A mirrored tile extends to the left of its position, as a sprite does: from pixel 24
        // back to 16.
        tiles.Add(TestSprites.Quarters, new Vector2(2, 1), flipX: true);
        game.Step();

        using var first = game.TakeScreenshot();
        Assert.Equal((SKColors.Red, SKColors.Lime, SKColors.Blue), (first.At(10, 14), first.At(14, 14), first.At(10, 10)));
        Assert.Equal((SKColors.Lime, SKColors.Red), (first.At(18, 14), first.At(22, 14)));

        // The layer was already drawn, so this also checks that it notices new tiles and a new
        // tint without a step in between.
        tiles.Clear();
        tiles.Add(TestSprites.White, Vector2.Zero);
        tiles.Tint = Color.Hex("#FF0000");
        using var second = game.TakeScreenshot();
        Assert.Equal((SKColors.Red, SKColors.Black), (second.At(10, 4), second.At(10, 12)));

        // The second tile overlaps the first by half: pixel 10 has only the first, 14 has both and
        // 18 only the second. If the tiles were faded one by one, the middle would be about 191
        // instead of 128.
        tiles.Add(TestSprites.White, new Vector2(0.5f, 0));
        tiles.Opacity = 0.5f;
        using var faded = game.TakeScreenshot();
        // overlapping tiles must not show a seam
        Assert.Equal((128, 128, 128), (faded.At(10, 4).Red, faded.At(14, 4).Red, faded.At(18, 4).Red));
    }

    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 14)] // a window shows coarse images while it draws the next one over several frames
    [InlineData(false, 95)] // after a long rest, the cache has released a part of its memory
    public void A_cached_group_looks_right_after_the_camera_or_the_light_has_changed(bool inWindow, int frames)
    {
        using var game = new HeadlessGame(width: 200, height: 120);
        var camera = TestSprites.PixelCamera(200, 120);
        game.Spawn(camera);
        var group = new SortingGroup();
        var ground = new SceneObject("ground") { Components = { group } };
        // The ground has 50 x 50 sprites and is larger than the view of 25 x 15 units, so the
        // camera can move without leaving it. Mixing two pictures makes a shift by a single tile
        // visible.
        for (var i = 0; i < 2500; i++)
            ground.Children.Add(
                TestSprites.Sprite("t", i % 3 == 0 ? TestSprites.Quarters : TestSprites.Framed, new Vector2(i % 50, i / 50)));
        game.Spawn(ground);

        (Vector2 Move, Action Change)[] steps =
        [
            (Vector2.Zero, () => { }), (new Vector2(3, 2), () => { }), (new Vector2(14, -1), () => { }), (new Vector2(-9, 13), () => { }),
            (new Vector2(1, 0), () => Lights.World.Tint = Color.Hex("#8090FF")),
            (Vector2.Zero, () => ground.Children[1020].Get<SpriteRenderer>()!.Tint = Color.Black),
            (Vector2.Zero, () => ground.Children[1022].Position += Vector2.One), (Vector2.Zero, () => ground.Children[1024].Destroy()),
            (Vector2.Zero, () => camera.Get<Camera>()!.OrthographicSize /= 2),
            (Vector2.Zero, () => camera.Get<Camera>()!.OrthographicSize *= 2.5f),
        ];
        try
        {
            AtlasPage.EvictionEnabled = inWindow;
            foreach (var (move, change) in steps)
            {
                camera.Position += move;
                change();
                game.Run(0.05f); // until the camera has ended its zoom, and the world lies on whole pixels again
                // The reference picture is drawn without the group's cache and without cached
                // sprites, so it shows the current state of the scene directly.
                group.IsStatic = FramePainter.UsesScaledSpriteCache = false;
                using var expected = game.TakeScreenshot();
                group.IsStatic = FramePainter.UsesScaledSpriteCache = true;
                // The cache needs some frames. It stretches its old image at first when the zoom changes, and it only stores an image with
                // a new light when that light stays the same.
                for (var i = 0; i < frames; i++)
                {
                    using var early = game.TakeScreenshot();
                    // While the cache catches up, the picture may be coarse, but it must not have
                    // holes. The strip at the left edge is where new ground appears or an old
                    // image ends, so a missing part would make it too dark there.
                    Assert.InRange(BrightnessOfEdge(early), 0.8f * BrightnessOfEdge(expected), 1.3f * BrightnessOfEdge(expected));
                }
                using var cached = game.TakeScreenshot();
                // A step of 7 has no common divisor with the width of 200, so the samples cover
                // all columns.
                for (var i = 0; i < 200 * 120; i += 7)
                {
                    var (a, b) = (expected.At(i % 200, i / 200), cached.At(i % 200, i / 200));
                    Assert.InRange(Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue), 0, 6);
                }
            }
        }
        finally
        {
            AtlasPage.EvictionEnabled = false;
        }

        // Averages the sum of red, green and blue over the 20 columns at the left edge. An average
        // ignores blur, which the early frames may have.
        static float BrightnessOfEdge(SKImage image) => Enumerable.Range(0, 20 * 120).Select(i => image.At(i % 20, i / 20))
            .Average(static c => (float)(c.Red + c.Green + c.Blue));
    }

    /// <summary>Without a graphics card, the image for a new zoom is drawn over several frames. The camera can be off meanwhile.</summary>
    [Fact]
    public void A_cached_group_is_drawn_again_after_the_camera_was_off_during_a_zoom()
    {
        using var game = new HeadlessGame(width: 200, height: 120);
        var camera = TestSprites.PixelCamera(200, 120);
        game.Spawn(camera);
        var ground = new SceneObject("ground") { Components = { new SortingGroup { IsStatic = true } } };
        for (var i = 0; i < 2500; i++) ground.Children.Add(TestSprites.Sprite("t", TestSprites.White, new Vector2(i % 50, i / 50)));
        game.Spawn(ground);
        try
        {
            // With this switch on, the work for a new image is spread over frames as in a window,
            // which the test needs to interrupt it halfway.
            AtlasPage.EvictionEnabled = true;
            // Lets the cache finish its image for the first zoom, so that the change below really
            // starts a second one.
            Draw(5);
            camera.Get<Camera>()!.OrthographicSize *= 0.9f;
            Draw(4); // the new image is not complete yet
            camera.Active = false;
            // Nothing asks for the group during these frames, so the half-finished image is left
            // alone for a long time.
            Draw(100);
            camera.Active = true;
            // The cache has to pick up the work or start again. If it took the unfinished image
            // for a complete one, the white ground could have a hole.
            Draw(12);
            using var shown = game.TakeScreenshot();
            Assert.Equal(SKColors.White, shown.At(150, 90));
        }
        finally
        {
            AtlasPage.EvictionEnabled = false;
        }

        // Steps the game as well as drawing it, so that changes of the camera take effect and time
        // goes on while it is off.
        void Draw(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                game.Step();
                game.TakeScreenshot().Dispose();
            }
        }
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(0.3f, false)] // with a graphics card, there are no cached copies
    public void Drawing_a_frame_allocates_no_memory_whether_or_not_the_sprites_move(float speed, bool usesCache)
    {
        using var game = new HeadlessGame(width: 64, height: 64);
        game.Spawn(TestSprites.PixelCamera(64, 64));
        var group = new SceneObject("group") { Components = { new SortingGroup() } };
        for (var i = 0; i < 40; i++)
            group.Children.Add(
                TestSprites.Sprite("s", i % 2 == 0 ? TestSprites.White : TestSprites.Quarters, new Vector2(i % 8, i / 8)));
        game.Spawn(group);
        var picture = new SceneObject("picture") { Rect = RectLayout.Fill(), Components = { new Image { Sprite = TestSprites.Framed } } };
        var list = new SceneObject("list") { Rect = RectLayout.Fill(4), Components = { new Mask { Radius = 9 } }, Children = { picture } };
        game.Spawn(new SceneObject("canvas") { Components = { new Canvas() }, Children = { list } });
        // The frames are drawn on one surface that is reused. Screenshots would create new images
        // and spoil the measurement.
        using var surface = SKSurface.Create(new SKImageInfo(64, 64));
        FramePainter.UsesScaledSpriteCache = usesCache;
        // The first frames may fill caches and let lists grow, so they aren't measured.
        for (var i = 0; i < 5; i++) Frame();

        // The runtime sometimes allocates memory when it recompiles a method. So only the lowest of five measurements counts.
        var allocated = Enumerable.Range(0, 5).Select(_ => Frames()).ToArray();
        FramePainter.UsesScaledSpriteCache = true;
        Assert.Equal(0, allocated.Min());

        long Frames()
        {
            // Counts managed memory of this thread only, so other threads and the native memory of
            // Skia don't disturb the result.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 10; i++) Frame();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        void Frame()
        {
            // Dividing by 8 turns pixels into units, so the group in the world and the picture in
            // the UI both move by the same number of pixels, 0.3 per frame. At a speed of 0, the
            // same lines run but nothing moves.
            group.Position += new Vector2(speed / 8);
            picture.Transform.Offset += new Vector2(speed);
            Loop.Frame(1 / 60f);
            Loop.Draw(surface.Canvas, 64, 64);
        }
    }
}
