/*
 * Checks drawing from the outside: grid cells, sprites picked from a library, cameras that film
 * into a RenderTexture, atlas pages and particles. Where a test needs frames, a HeadlessGame
 * supplies them through Step, Run or TakeScreenshot, and the test then compares pixels, sizes or
 * counts. The settings of AtlasPage are static, so the tests that change them put them back in a
 * finally block; otherwise later tests would run with them. Quarters draws the 16-pixel picture
 * that both tests of fine pages load.
 */
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class WorldPartTests
{
    [Fact]
    public void Every_cell_of_the_grid_is_found_again_by_its_corner_and_its_center()
    {
        // Pins the scale with one known point: (2 - 1) * 0.5 = 0.5 across and (2 + 1) * 0.2925 =
        // 0.8775 up. The loop below only compares the methods of the grid with each other, so it
        // wouldn't notice a wrong scale.
        Assert.True(Vector2.Distance(new Vector2(0.5f, 0.8775f), IsoGrid.Corner(2, 1)) < 1e-5f);
        for (var x = -150; x <= 150; x++)
        {
            for (var y = -150; y <= 150; y++)
            {
                var corner = IsoGrid.Corner(x, y);
                // A corner lies on the border of several cells. It has to count for its own cell,
                // also where rounding moves it a little, hence the many cells on both sides of
                // zero.
                Assert.Equal((x, y), IsoGrid.CellAt(corner));
                Assert.Equal((x, y), IsoGrid.CellAt(IsoGrid.Center(x, y)));
                // A cell is 2 * 0.2925 = 0.585 high, so 0.57 above the corner is still just inside
                // its far tip.
                Assert.Equal((x, y), IsoGrid.CellAt(corner + new Vector2(0, 0.57f)));
                Assert.Equal(0.2925f, IsoGrid.Center(x, y).Y - corner.Y, 4);
            }
        }
    }

    [Fact]
    public void A_part_looks_up_its_picture_again_when_anything_changes()
    {
        using var game = new HeadlessGame();
        var summer = new SpriteLibrary().Add("hat", "straw", TestSprites.White).Add("hat", "crown", TestSprites.Framed);
        var winter = new SpriteLibrary().Add("hat", "straw", TestSprites.Quarters);
        var sprite = new SpriteRenderer();
        var part = new SpriteSelector { Library = summer, Category = "hat", Label = "straw" };
        game.Spawn(new SceneObject("hat") { Components = { part, sprite } });
        // No frame passes between a change and its check in this test, so the new picture has to
        // be there at once and not only after the next step.
        Assert.Same(TestSprites.White, sprite.Sprite);

        part.Label = "crown";
        Assert.Same(TestSprites.Framed, sprite.Sprite);
        part.Library = winter;
        // The winter library has no "crown". A missing entry has to clear the sprite, or the hat
        // would keep its summer picture.
        Assert.Null(sprite.Sprite);
        part.Label = "straw";
        Assert.Same(TestSprites.Quarters, sprite.Sprite);
        part.Category = "shoes";
        Assert.Null(sprite.Sprite);
    }

    /// <summary>
    /// The actor with IsolatedRendering must be missing on the screen, while the camera that has it
    /// as its Subject sees nothing else. Both cases expect the same pixels, so a SortingGroup on
    /// the actor must not change who sees it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_stage_shows_one_object_in_the_colours_of_the_day_and_nobody_else_sees_it(bool grouped)
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        game.Spawn(TestSprites.PixelCamera(32, 24));
        var actor = new SceneObject("actor")
        { Components = { new IsolatedRendering() }, Children = { TestSprites.Sprite("hat", TestSprites.White, new Vector2(1, 1)) } };
        if (grouped) actor.Components.Add(new SortingGroup());
        game.Spawn(actor);
        game.Spawn(TestSprites.Sprite("tree", TestSprites.Quarters, new Vector2(0, 0)));
        var stage = new RenderTexture(32, 24);
        var filming = TestSprites.PixelCamera(32, 24);
        var camera = filming.Get<Camera>()!;
        (camera.Target, camera.Subject, camera.Unlit) = (stage, actor, true);
        game.Spawn(filming);
        // A blue tint leaves only the blue channel, so a white sprite appears blue where the light
        // counts and stays white where it doesn't.
        Lights.World.Tint = Color.Hex("#0000FF");
        game.Step();

        using var screen = game.TakeScreenshot();
        // Pixel (12, 12) belongs to the hat and is black here because the screen leaves the actor
        // out. Pixel (6, 2) belongs to the tree, which proves that the screen was drawn at all.
        Assert.Equal((SKColors.Black, SKColors.Blue), (screen.At(12, 12), screen.At(6, 2)));
        Assert.Equal((SKColors.White, SKColors.Black), (stage.Image!.At(12, 12), stage.Image!.At(2, 2)));

        // Without the isolation the same pixel shows the hat, now in the blue light of the world.
        actor.Get<IsolatedRendering>()!.Enabled = false;
        using var seen = game.TakeScreenshot();
        Assert.Equal(SKColors.Blue, seen.At(12, 12));
    }

    [Fact]
    public void A_stage_for_the_UI_is_filmed_as_large_as_it_is_seen_and_only_while_it_is()
    {
        using var game = new HeadlessGame(width: 192, height: 108); // a tenth of what the UI is composed for
        // The texture gets no size here; it has to follow from the images that show it.
        var stage = new RenderTexture();
        SceneObject Mirror(float size) =>
            new("mirror") { Rect = RectLayout.Center(size, size), Components = { new RenderTextureImage { Texture = stage } } };
        var (small, large) = (Mirror(200), Mirror(400));
        var canvas = new Canvas();
        game.Spawn(new SceneObject("window") { Components = { canvas }, Children = { small, large } });
        var filming = TestSprites.PixelCamera(8, 8);
        (filming.Get<Camera>()!.Target, filming.Get<Camera>()!.Background) = (stage, Color.Hex("#00FF00"));
        game.Spawn(filming);

        using var both = game.TakeScreenshot();
        // The larger mirror decides: 400 units at a tenth are 40 pixels. The pixel 19 away from
        // the middle lies inside that mirror (20 to each side) but outside the small one (10 to
        // each side).
        Assert.Equal((40, 40, SKColors.Lime), (stage.Width, stage.Image!.Height, both.At(96 - 19, 54 + 19)));
        large.Active = false;
        using var one = game.TakeScreenshot();
        Assert.Equal((20, 20), (stage.Width, stage.Image!.Height));
        Assert.NotEqual(SKColors.Lime, one.At(96 - 19, 54 + 19));
        // With its canvas off, no image shows the stage any more, so the camera must not film. The
        // screenshot only makes a frame pass, and the same image object afterwards means that no
        // new snapshot was taken.
        canvas.Enabled = false;
        var last = stage.Image;
        game.TakeScreenshot().Dispose();
        Assert.Same(last, stage.Image);
    }

    [Fact]
    public void A_stage_that_outlives_a_restart_shows_nothing_until_it_is_filmed_again()
    {
        using var game = new HeadlessGame(width: 8, height: 8);
        var stage = new RenderTexture(8, 8);
        // The second round is the real test: the same RenderTexture has gone through a restart,
        // must have lost its red image, and must still accept a new picture.
        foreach (var color in (SKColor[])[SKColors.Red, SKColors.Blue])
        {
            Assert.Null(stage.Image);
            stage.Surface.Canvas.Clear(color);
            stage.TakeSnapshot();
            game.TakeScreenshot().Dispose();
            Assert.Equal(color, stage.Image!.At(4, 4));
            game.Restart();
        }
    }

    /// <summary>On a graphics card the thread of the collector must not touch them.</summary>
    [Fact]
    public void Pixels_whose_owner_is_gone_go_with_the_next_frame_and_not_with_the_collector()
    {
        using var game = new HeadlessGame(width: 8, height: 8);
        var (owner, surface, image) = Film();
        Collect();
        // The owner has been collected, but its surface and image still have their native handles,
        // so something other than the owner must be keeping them until a frame can free them.
        Assert.Equal((false, true, true), (owner.IsAlive, Holds(surface), Holds(image)));
        game.TakeScreenshot().Dispose();
        Assert.Equal((false, false), (Holds(surface), Holds(image)));

        // The stage is created in a method of its own that is never inlined, so that no local
        // variable or register of the test keeps it alive during the collection. Only weak
        // references leave the method.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static (WeakReference, WeakReference, WeakReference) Film()
        {
            var stage = new RenderTexture(8, 8);
            stage.Surface.Canvas.Clear();
            stage.TakeSnapshot();
            return (new WeakReference(stage), new WeakReference(stage.Surface), new WeakReference(stage.Image));
        }

        // A disposed SKObject has a Handle of 0, so this is false both for collected and for
        // disposed pixels. It isn't inlined because Target briefly makes a strong reference, which
        // must not remain in the caller.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static bool Holds(WeakReference pixels) => pixels.Target is SKObject { Handle: not 0 };

        static void Collect()
        {
            GC.Collect();
            // Finalizers run on their own thread. Waiting for them makes sure that whatever they
            // do to the pixels has happened before the checks.
            GC.WaitForPendingFinalizers();
        }
    }

    [Fact]
    public void Seldom_pages_come_a_moment_later_and_can_be_loaded_again()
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
            // With eviction on, the first access only starts the loading and returns null. No
            // frames run here, so the page has to arrive from another thread while this one spins.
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
        Assert.NotNull(page.Image); // a picture on demand doesn't wait
        // One load came from the first access and one from the access after Release.
        Assert.Equal(2, loads);
    }

    [Fact]
    public void A_window_that_was_small_for_a_moment_shows_fine_pages_whole()
    {
        using var game = new HeadlessGame();
        AtlasPage.Configure(inMemory: true, height: 1080); // a test before may have left a small window
        var reads = 0;
        var page = new AtlasPage("village", () =>
        {
            reads++;
            return Quarters();
        })
        { IsHighResolution = true };
        try
        {
            Assert.Equal(16, page.Image!.Width);
            // The smaller height asks for a page of half the size, which is read again in the
            // background. That second read is the sign the test waits for.
            AtlasPage.Configure(inMemory: true, height: 720);
            Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref reads) >= 2, 20000));
            SpinWait.SpinUntil(static () => false, 100); // the half page is ready now, and waits for the next frame
            // The window grows back before a frame could take over the half page. The frames of
            // Run must then drop that outdated result, or the width would be 8.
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
    public void A_small_window_without_a_card_halves_fine_pages_and_shows_the_same_until_it_grows()
    {
        using var game = new HeadlessGame(width: 16, height: 16);
        var page = new AtlasPage("village", Quarters) { IsHighResolution = true };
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
            Assert.Equal((8, SKColors.Blue, SKColors.Lime), Look());
            Assert.Equal((8, SKColors.Blue), (Texture.Of(picture)!.Width, Texture.Of(picture)!.Image!.At(1, 1)));
            AtlasPage.Configure(inMemory: true, height: 1080);
            // Growing doesn't take effect at once. The condition itself steps the game, because
            // without frames the full page would not be taken over.
            Assert.True(SpinWait.SpinUntil(
                () =>
                {
                    game.Step();
                    return page.Image!.Width == 16;
                },
                5000));
            Assert.Equal((16, SKColors.Blue, SKColors.Lime), Look());
        }
        finally
        {
            AtlasPage.Configure(inMemory: false, height: 1080);
        }

        (int, SKColor, SKColor) Look()
        {
            using var screen = game.TakeScreenshot();
            return (page.Image!.Width, screen.At(1, 1), screen.At(6, 6));
        }
    }

    private static SKImage Quarters()
    {
        using var surface = SKSurface.Create(new SKImageInfo(16, 16));
        // The scale has to be set before drawing, since it applies only to later calls. The
        // default sampling takes the nearest pixel, so the enlarged colours stay pure and can be
        // compared exactly.
        surface.Canvas.Scale(2);
        surface.Canvas.DrawImage(TestSprites.Quarters.Page!.Image, 0, 0, SKSamplingOptions.Default);
        return surface.Snapshot();
    }

    [Fact]
    public void Particles_come_in_bursts_and_by_rate_and_live_on_after_the_stop()
    {
        using var game = new HeadlessGame();
        var emitter = new ParticleEmitter { Sprite = TestSprites.White, Rate = 20, BurstCount = 5, Duration = 0.5f, Lifetime = (1, 1) };
        var thing = game.Spawn(new SceneObject("sparks") { Components = { emitter } });
        game.Step();
        // An emitter doesn't start by itself when it is spawned.
        Assert.Equal(0, emitter.Count);

        emitter.Burst(3);
        // A burst by hand adds particles without starting the emitter.
        Assert.Equal((3, false), (emitter.Count, emitter.IsPlaying));
        emitter.Play();
        game.Run(0.55f);
        // 3 from the burst by hand, 5 from the burst at the start and about 0.5 s * 20 = 10 by
        // rate make 18. The range allows for one more or less at the frame borders.
        Assert.InRange(emitter.Count, 17, 19);
        Assert.False(emitter.IsPlaying);
        game.Run(0.55f);
        // 1.1 s after Play both bursts are older than their lifetime of 1 s, and so are the
        // particles of the first 0.1 s. About 8 of the 10 by rate remain.
        Assert.InRange(emitter.Count, 7, 10);
        game.Run(0.6f);
        // The last particles were born at about 0.5 s and are gone by 1.5 s; now it is 1.7 s.
        Assert.Equal(0, emitter.Count);

        emitter.Play();
        thing.Active = false;
        // Deactivating removes the particles at once instead of letting them live on as after a
        // normal stop.
        Assert.Equal((0, false), (emitter.Count, emitter.IsPlaying));
    }
}
