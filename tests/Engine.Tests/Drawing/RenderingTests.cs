/*
 * Checks the isometric grid, sprite selection, render textures, atlas pages and particles. Tests
 * that need a running engine spawn objects in a HeadlessGame, advance it with Step, Run or
 * TakeScreenshot, and read back pixels, image sizes or component state. Pixel positions count from
 * the bottom left, and the cameras of TestSprites show a unit as eight pixels. The settings of
 * AtlasPage are static and outlive a test, so tests that change them set them back in a finally
 * block.
 */
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class RenderingTests
{
    [Fact]
    public void Every_cell_of_the_grid_is_found_by_its_corner_and_its_centre()
    {
        Assert.True(Vector2.Distance(new Vector2(0.5f, 0.8775f), IsoGrid.Corner(2, 1)) < 1e-5f);
        for (var x = -150; x <= 150; x++)
        {
            for (var y = -150; y <= 150; y++)
            {
                var corner = IsoGrid.Corner(x, y);
                Assert.Equal((x, y), IsoGrid.CellAt(corner));
                Assert.Equal((x, y), IsoGrid.CellAt(IsoGrid.Center(x, y)));
                // A cell reaches 2 * 0.2925 = 0.585 above its corner, so 0.57 is just below its
                // top and must not yet count to the next cell.
                Assert.Equal((x, y), IsoGrid.CellAt(corner + new Vector2(0, 0.57f)));
                Assert.Equal(0.2925f, IsoGrid.Center(x, y).Y - corner.Y, 4);
            }
        }
    }

    [Fact]
    public void A_sprite_selector_updates_its_sprite_after_each_change()
    {
        using var game = new HeadlessGame();
        var summer = new SpriteLibrary().Add("hat", "straw", TestSprites.White).Add("hat", "crown", TestSprites.Framed);
        var winter = new SpriteLibrary().Add("hat", "straw", TestSprites.Quarters);
        var sprite = new SpriteRenderer();
        var part = new SpriteSelector { Library = summer, Category = "hat", Label = "straw" };
        game.Spawn(new SceneObject("hat") { Components = { part, sprite } });
        Assert.Same(TestSprites.White, sprite.Sprite);

        part.Label = "crown";
        Assert.Same(TestSprites.Framed, sprite.Sprite);
        part.Library = winter;
        // The winter library has no crown, and the old sprite must not stay.
        Assert.Null(sprite.Sprite);
        part.Label = "straw";
        Assert.Same(TestSprites.Quarters, sprite.Sprite);
        part.Category = "shoes";
        Assert.Null(sprite.Sprite);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_isolated_object_is_only_drawn_into_its_render_texture_and_without_lights(bool grouped)
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        game.Spawn(TestSprites.PixelCamera(32, 24));
        // The hat covers the pixels 8 to 15 in both directions and the tree 0 to 7, so (12, 12)
        // lies in the hat and (6, 2) in the white quarter of the tree.
        var actor = new SceneObject("actor")
        { Components = { new IsolatedRendering() }, Children = { TestSprites.Sprite("hat", TestSprites.White, new Vector2(1, 1)) } };
        if (grouped) actor.Components.Add(new SortingGroup());
        game.Spawn(actor);
        game.Spawn(TestSprites.Sprite("tree", TestSprites.Quarters, new Vector2(0, 0)));
        var texture = new RenderTexture(32, 24);
        var cameraObject = TestSprites.PixelCamera(32, 24);
        var camera = cameraObject.Get<Camera>()!;
        (camera.Target, camera.Subject, camera.Unlit) = (texture, actor, true);
        game.Spawn(cameraObject);
        Lights.World.Tint = Color.Hex("#0000FF");
        game.Step();

        using var screen = game.TakeScreenshot();
        // On the screen the hat is missing and the light turns the white quarter blue. In the
        // texture the hat stays white, and the tree is missing at (2, 2).
        Assert.Equal((SKColors.Black, SKColors.Blue), (screen.At(12, 12), screen.At(6, 2)));
        Assert.Equal((SKColors.White, SKColors.Black), (texture.Image!.At(12, 12), texture.Image!.At(2, 2)));

        actor.Get<IsolatedRendering>()!.Enabled = false;
        using var seen = game.TakeScreenshot();
        Assert.Equal(SKColors.Blue, seen.At(12, 12));
    }

    [Fact]
    public void A_render_texture_has_the_size_of_its_image_and_is_only_drawn_while_visible()
    {
        using var game = new HeadlessGame(width: 192, height: 108); // a tenth of the size for which the UI is designed
        // Created without a size, the texture takes that of the largest visible image: 400 units
        // of the design become 40 pixels, and 200 become 20.
        var texture = new RenderTexture();
        SceneObject Mirror(float size) =>
            new("mirror") { Rect = RectLayout.Center(size, size), Components = { new RenderTextureImage { Texture = texture } } };
        var (small, large) = (Mirror(200), Mirror(400));
        var canvas = new Canvas();
        game.Spawn(new SceneObject("window") { Components = { canvas }, Children = { small, large } });
        var cameraObject = TestSprites.PixelCamera(8, 8);
        (cameraObject.Get<Camera>()!.Target, cameraObject.Get<Camera>()!.Background) = (texture, Color.Hex("#00FF00"));
        game.Spawn(cameraObject);

        using var both = game.TakeScreenshot();
        // (77, 73) lies in the large mirror, which covers 76 to 115 by 34 to 73, but outside the
        // small one.
        Assert.Equal((40, 40, SKColors.Lime), (texture.Width, texture.Image!.Height, both.At(96 - 19, 54 + 19)));
        large.Active = false;
        using var one = game.TakeScreenshot();
        Assert.Equal((20, 20), (texture.Width, texture.Image!.Height));
        Assert.NotEqual(SKColors.Lime, one.At(96 - 19, 54 + 19));
        canvas.Enabled = false;
        // With the canvas disabled, no mirror is visible, and another frame must leave the same
        // image object.
        var last = texture.Image;
        game.TakeScreenshot().Dispose();
        Assert.Same(last, texture.Image);
    }

    [Fact]
    public void A_render_texture_is_empty_after_a_restart_until_it_is_drawn_again()
    {
        using var game = new HeadlessGame(width: 8, height: 8);
        var texture = new RenderTexture(8, 8);
        foreach (var color in (SKColor[])[SKColors.Red, SKColors.Blue])
        {
            // Null in the first pass because nothing was drawn yet, and in the second because the
            // restart dropped the red image.
            Assert.Null(texture.Image);
            texture.Surface.Canvas.Clear(color);
            texture.TakeSnapshot();
            game.TakeScreenshot().Dispose();
            Assert.Equal(color, texture.Image!.At(4, 4));
            game.Restart();
        }
    }

    /// <summary>With a graphics card, the thread of the garbage collector must not release pixels.</summary>
    [Fact]
    public void The_pixels_of_an_unused_render_texture_are_released_with_the_next_frame()
    {
        using var game = new HeadlessGame(width: 8, height: 8);
        var (owner, surface, image) = CreateTexture();
        Collect();
        // The texture is gone, yet its surface and image must still be referenced from elsewhere,
        // or their weak references would be empty. They wait for the next frame.
        Assert.Equal((false, true, true), (owner.IsAlive, IsAllocated(surface), IsAllocated(image)));
        game.TakeScreenshot().Dispose();
        Assert.Equal((false, false), (IsAllocated(surface), IsAllocated(image)));

        // Without inlining, no local of this method can keep the texture alive in the test while
        // the collector runs.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static (WeakReference, WeakReference, WeakReference) CreateTexture()
        {
            var texture = new RenderTexture(8, 8);
            texture.Surface.Canvas.Clear();
            texture.TakeSnapshot();
            return (new WeakReference(texture), new WeakReference(texture.Surface), new WeakReference(texture.Image));
        }

        // Counts a collected object and a disposed one, whose handle is 0, both as released.
        // Without inlining, the test itself holds no reference to the target.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static bool IsAllocated(WeakReference pixels) => pixels.Target is SKObject { Handle: not 0 };

        static void Collect()
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
    }

    [Fact]
    public void Evictable_pages_are_loaded_in_the_background_and_can_be_loaded_again()
    {
        var loads = 0;
        var page = new AtlasPage("wardrobe", () =>
        {
            loads++;
            using var surface = SKSurface.Create(new SKImageInfo(4, 4));
            return surface.Snapshot();
        })
        { IsEvictable = true };
        AtlasPage.EvictionEnabled = true;
        try
        {
            Assert.Null(page.Image);
            Assert.True(SpinWait.SpinUntil(() => page.IsLoaded, 5000));
            Assert.NotNull(page.Image);
            page.Release();
            Assert.False(page.IsLoaded);
        }
        finally
        {
            AtlasPage.EvictionEnabled = false;
        }
        Assert.NotNull(page.Image); // without eviction, the page is loaded at once
        // One load ran in the background and one after the release; reading the loaded page adds
        // none.
        Assert.Equal(2, loads);
    }

    [Fact]
    public void A_page_keeps_its_full_size_after_the_window_was_small_for_a_moment()
    {
        using var game = new HeadlessGame();
        AtlasPage.Configure(inMemory: true, height: 1080); // an earlier test may have set a small window
        var reads = 0;
        var page = new AtlasPage("village", () =>
        {
            // Counts before the image exists, so a count of 2 only says that the second load has
            // begun.
            reads++;
            return Quarters();
        })
        { IsHighResolution = true };
        try
        {
            Assert.Equal(16, page.Image!.Width);
            AtlasPage.Configure(inMemory: true, height: 720);
            // The first read was for the full size above, the second is for the half size and runs
            // on another thread.
            Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref reads) >= 2, 20000));
            // waits until the page is also loaded at half its size, which the next frame would show
            SpinWait.SpinUntil(static () => false, 100);
            // Returns to the full size before a frame can show the half-size image, which must not
            // replace the page afterwards with one 8 pixels wide.
            AtlasPage.Configure(inMemory: true, height: 1080);
            game.Run(0.1f);
            Assert.Equal(16, page.Image!.Width);
        }
        finally
        {
            AtlasPage.Configure(inMemory: false, height: 1080);
        }
    }

    [Fact]
    public void A_small_window_uses_high_resolution_pages_at_half_their_size()
    {
        using var game = new HeadlessGame(width: 16, height: 16);
        var page = new AtlasPage("village", Quarters) { IsHighResolution = true };
        // Size and Region count in pixels of the full-size page, even while its image is only 8
        // pixels wide. The house measures one unit, which is 8 pixels on the screen.
        var picture = new Sprite
        {
            Name = "house", Size = new Vector2(16), Pivot = new Vector2(0, 16), PixelsPerUnit = 16,
            Page = page, Region = new SKRect(0, 0, 16, 16),
        };
        game.Spawn(TestSprites.PixelCamera(16, 16));
        game.Spawn(TestSprites.Sprite("house", picture));
        game.Step();
        try
        {
            AtlasPage.Configure(inMemory: true, height: 720);
            Assert.Equal((8, SKColors.Blue, SKColors.Lime), ReadState());
            Assert.Equal((8, SKColors.Blue), (Texture.Of(picture)!.Width, Texture.Of(picture)!.Image!.At(1, 1)));
            AtlasPage.Configure(inMemory: true, height: 1080);
            Assert.True(SpinWait.SpinUntil(
                () =>
                {
                    // The full-size image shows up with a frame, so the condition steps the game
                    // while it waits.
                    game.Step();
                    return page.Image!.Width == 16;
                },
                5000));
            Assert.Equal((16, SKColors.Blue, SKColors.Lime), ReadState());
        }
        finally
        {
            AtlasPage.Configure(inMemory: false, height: 1080);
        }

        (int, SKColor, SKColor) ReadState()
        {
            using var screen = game.TakeScreenshot();
            return (page.Image!.Width, screen.At(1, 1), screen.At(6, 6));
        }
    }

    /// <summary>
    /// Doubles the sprite of 8 pixels, so that its quarters still end on whole pixels when the page
    /// is halved.
    /// </summary>
    private static SKImage Quarters()
    {
        using var surface = SKSurface.Create(new SKImageInfo(16, 16));
        surface.Canvas.Scale(2);
        surface.Canvas.DrawImage(TestSprites.Quarters.Page!.Image, 0, 0, SKSamplingOptions.Default);
        return surface.Snapshot();
    }

    [Fact]
    public void Particles_are_emitted_in_bursts_or_at_a_rate_and_outlive_their_emission()
    {
        using var game = new HeadlessGame();
        var emitter = new ParticleEmitter { Sprite = TestSprites.White, Rate = 20, BurstCount = 5, Duration = 0.5f, Lifetime = (1, 1) };
        var sceneObject = game.Spawn(new SceneObject("sparks") { Components = { emitter } });
        game.Step();
        Assert.Equal(0, emitter.Count);

        emitter.Burst(3);
        Assert.Equal((3, false), (emitter.Count, emitter.IsPlaying));
        emitter.Play();
        game.Run(0.55f);
        // The first burst gives 3, the burst of Play 5 and the rate 20 * 0.5 = 10, together 18.
        // The frame steps may shift this by one.
        Assert.InRange(emitter.Count, 17, 19);
        Assert.False(emitter.IsPlaying);
        game.Run(0.55f);
        // After 1.1 seconds, the 8 burst particles and about 2 from the first tenth of a second
        // have outlived their lifetime of 1, which leaves about 8.
        Assert.InRange(emitter.Count, 7, 10);
        game.Run(0.6f);
        // The last particles appear at 0.5 seconds and end at 1.5, before the 1.7 reached here.
        Assert.Equal(0, emitter.Count);

        emitter.Play();
        sceneObject.Active = false;
        // Deactivating the object removes the new burst at once and ends the emission.
        Assert.Equal((0, false), (emitter.Count, emitter.IsPlaying));
    }
}
