/*
 * Checks how atlas pages are loaded, packed, scaled, released and loaded again, and what sprites
 * see of it meanwhile. Loading goes on in the background, so the tests poll with a time limit and
 * run the main thread's work, or step the game, between the looks. The settings made by
 * AtlasPage.Configure, EvictionEnabled and FramePainter.UsesScaledSpriteCache are static, so tests
 * that change them set them back at the end.
 */
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class AtlasPageTests
{
    [Fact]
    public void The_height_of_the_window_can_change_while_atlas_pages_are_created()
    {
        using var game = new HeadlessGame();
        // Creates pages on another thread while the loop below keeps switching the height between
        // 720 and 1080. An exception in a constructor ends the task as failed, which the last
        // assertion notices. Yielding gives the two threads more chances to meet.
        var reads = Task.Run(static () =>
        {
            for (var i = 0; i < 400; i++)
            {
                _ = new AtlasPage($"page {i}", static () => null) { IsHighResolution = true };
                Thread.Yield();
            }
        });
        for (var isSmall = true; !reads.IsCompleted; isSmall = !isSmall) AtlasPage.Configure(inMemory: true, isSmall ? 720 : 1080);
        AtlasPage.Configure(inMemory: false, 1080);
        Assert.True(reads.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_page_that_is_requested_again_while_it_loads_keeps_its_pixels()
    {
        using var game = new HeadlessGame();
        AtlasPage.Configure(inMemory: true, height: 1080);
        // Repeats the race with 60 fresh pages, because a single one could easily pass by luck.
        for (var i = 0; i < 60; i++)
        {
            var page = new AtlasPage($"page {i}", Blue);
            for (var times = 0; times < 4; times++) page.Prepare();
            // No game loop runs here, so the poll itself has to carry out what waits for the main
            // thread.
            Assert.True(SpinWait.SpinUntil(() => { MainThread.Run(); return page.IsPacked; }, TimeSpan.FromSeconds(20)));
            using var cut = page.Cut(SKRect.Create(10, 10, 5, 5));
            using var pixels = cut!.PeekPixels();
            // The point (2, 2) lies within the cut of 5 by 5 pixels. Lost pixels would show here
            // as another colour.
            Assert.Equal(SKColors.Blue, pixels.GetPixelColor(2, 2));
        }
        AtlasPage.Configure(inMemory: false, height: 1080);
    }

    [Fact]
    public void A_sprite_on_its_own_page_is_loaded_again_after_a_release_of_the_page()
    {
        using var game = new HeadlessGame();
        var sprite = new Sprite { Name = "blue", Page = new AtlasPage("page", Blue), Region = SKRect.Create(10, 10, 5, 5) };
        var alone = sprite.OnOwnPage()!;
        // The first round loads the page and releases it; the second shows that it can be loaded
        // once more.
        for (var times = 0; times < 2; times++)
        {
            Assert.Equal(SKColors.Blue, alone.Page!.Image!.At(2, 2));
            alone.Page.Release();
        }
    }

    [Fact]
    public void A_page_with_a_single_sprite_is_never_compressed()
    {
        using var game = new HeadlessGame();
        AtlasPage.Configure(inMemory: true, height: 1080);
        var sky = new AtlasPage("sky", Blue) { IsEvictable = true, SpriteCount = 1 };
        var shared = new AtlasPage("shelf", Blue) { IsEvictable = true, SpriteCount = 2 };
        sky.Prepare();
        shared.Prepare();
        // Waiting for the shared page as well gives the single one the same chance to be packed,
        // so the next assertion isn't merely too early.
        Assert.True(SpinWait.SpinUntil(() => { MainThread.Run(); return sky.IsLoaded && shared.IsPacked; }, TimeSpan.FromSeconds(20)));
        Assert.False(sky.IsPacked);
        var sprite = new Sprite { Name = "sky", Page = sky, Region = SKRect.Create(0, 0, 1500, 1500) };
        // Getting the same instance back means that no scaled copy was made of the sprite.
        Assert.Same(sprite, new ScaledSpriteCache().Cut(sprite));
        AtlasPage.Configure(inMemory: false, height: 1080);
    }

    [Fact]
    public void A_page_is_compressed_for_each_size_of_the_window_unless_it_is_drawn_as_a_whole()
    {
        using var game = new HeadlessGame();
        AtlasPage.Configure(inMemory: true, height: 720);
        var buildings = new AtlasPage("buildings", SmallBlue) { IsHighResolution = true };
        var ground = new AtlasPage("ground", SmallBlue) { IsHighResolution = true, IsDrawnWhole = true };
        buildings.Prepare();
        ground.Prepare();
        // A height of 720 goes with scale 2 and 1080 with scale 1. Returning to 720 checks that a
        // page is adapted again and not only once.
        foreach (var (height, scale) in new[] { (720, 2), (1080, 1), (720, 2) })
        {
            AtlasPage.Configure(inMemory: true, height);
            Assert.True(SpinWait.SpinUntil(
                () => { MainThread.Run(); return buildings.IsPacked && buildings.Scale.ScaleX == scale && ground.Scale.ScaleX == scale; },
                TimeSpan.FromSeconds(20)));
            // The ground follows the scale like the buildings but must stay unpacked, because it
            // is drawn whole.
            Assert.False(ground.IsPacked);
        }
        AtlasPage.Configure(inMemory: false, height: 1080);
    }

    [Fact]
    public void A_page_that_another_program_has_locked_is_loaded_later_without_blocking()
    {
        using var game = new HeadlessGame();
        var folder = Directory.CreateTempSubdirectory("art-").FullName;
        var file = Path.Combine(folder, "page.png");
        // The page has to come from a real file this time, since only a file can be locked.
        using (var blue = Blue())
        using (var data = blue.Encode(SKEncodedImageFormat.Png, 100)) File.WriteAllBytes(file, data.ToArray());
        File.WriteAllText(Path.Combine(folder, "atlas.tsv"), "lake\t0\t5 5\t0 0\t100\t\t\t\t\tpage.png\t10 10 5 5\t0 0\t1");
        var page = ((Sprite)new AtlasSource(folder).Load("lake", typeof(Sprite))!).Page!;
        // While the lock lasts, each look must return null at once, through 20 seconds of game
        // time. A blocking read would hang here, because the lock ends only after the loop.
        using (new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            for (var seconds = 0; seconds < 20; seconds++)
            {
                Assert.Null(page.Image);
                game.Step(1);
            }
        }
        Assert.True(SpinWait.SpinUntil(() => { game.Step(1); return page.Image != null; }, TimeSpan.FromSeconds(20)));
        // The point (12, 12) lies within the lake's region, which starts at (10, 10) and is 5
        // pixels wide and high.
        Assert.Equal(SKColors.Blue, page.Image!.At(12, 12));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Sprites that don't move are drawn from cached copies, so the atlas page of the tapped sprite may have been released.
    /// </summary>
    [Fact]
    public void A_tap_hits_a_sprite_whose_page_was_released_and_loads_the_page_again()
    {
        using var game = new HeadlessGame();
        AtlasPage.Configure(inMemory: true, height: 1080);
        var page = new AtlasPage("wardrobe", HalfBlue) { IsEvictable = true };
        var shirt = new Sprite { Name = "shirt", Page = page, Region = SKRect.Create(0, 0, 1500, 1500), Size = new Vector2(1500) };
        AtlasPage.EvictionEnabled = true;
        try
        {
            for (var times = 0; times < 2; times++)
            {
                // Nothing is loaded yet, so the tap counts as a hit without knowing the pixels.
                // The same question must also start loading the page, as nothing else here asks
                // for it.
                Assert.True(shirt.IsOpaqueAt(new Vector2(10, -10)));
                Assert.True(SpinWait.SpinUntil(() => { MainThread.Run(); return page.IsPacked; }, TimeSpan.FromSeconds(20)));
                // With the pixels at hand the answer becomes exact: x = 10 is in the blue half, x
                // = 1000 is beyond its edge at 750 and transparent.
                Assert.Equal((true, false), (shirt.IsOpaqueAt(new Vector2(10, -10)), shirt.IsOpaqueAt(new Vector2(1000, -10))));
                // Looking up a pixel must not unpack the page. The release after it sends the
                // second round through the same steps.
                Assert.True(page.IsPacked);
                page.Release();
            }
        }
        finally
        {
            AtlasPage.EvictionEnabled = false;
            AtlasPage.Configure(inMemory: false, height: 1080);
        }
    }

    /// <summary>
    /// The atlas page of a visible sprite must stay in memory, because the sprite may move at any time. With a graphics card, no cached
    /// copy could replace the page.
    /// </summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(true, 0.999f)]
    [InlineData(false, 1)]
    public void A_visible_sprite_keeps_its_page_and_a_hidden_one_releases_it(bool usesCache, float growth)
    {
        // The cases cover a resting sprite with the cache, one that shrinks a little at each step,
        // and one drawn without the cache.
        using var game = new HeadlessGame(width: 32, height: 24);
        AtlasPage.Configure(inMemory: true, height: 1080);
        var page = new AtlasPage("gifts", Blue) { IsEvictable = true };
        var gift = TestSprites.Sprite("gift", new Sprite
        {
            Name = "gift", Page = page, Region = SKRect.Create(0, 0, 16, 16), Size = new Vector2(16), Pivot = new Vector2(0, 16),
            PixelsPerUnit = 8,
        });
        game.Spawn(TestSprites.PixelCamera(32, 24));
        game.Spawn(gift);
        gift.Transform.Scale *= 2;
        (AtlasPage.EvictionEnabled, FramePainter.UsesScaledSpriteCache) = (true, usesCache);
        try
        {
            // Loading takes a while, so only the first appearance may be waited for. From then on
            // each frame must show the sprite.
            Assert.True(SpinWait.SpinUntil(() => ReadPixel() == SKColors.Blue, TimeSpan.FromSeconds(20)));
            // Takes 240 steps of a quarter second, one minute in all. With a growth of 0.999 the
            // sprite shrinks to about 0.79 of its size.
            for (var quarters = 0; quarters < 4 * 60; quarters++)
            {
                game.Step(0.25f);
                gift.Transform.Scale *= growth;
                Assert.Equal(SKColors.Blue, ReadPixel());
            }
            // A sudden change of size has to be drawn correctly in the very next frame, with no
            // time to load the page again.
            gift.Transform.Scale *= 0.9f;
            Assert.Equal(SKColors.Blue, ReadPixel());
            gift.Active = false;
            // A minute out of sight must be enough for the page to be released.
            game.Step(60);
            Assert.Equal(SKColors.Black, ReadPixel());
            Assert.False(page.IsLoaded);
        }
        finally
        {
            (AtlasPage.EvictionEnabled, FramePainter.UsesScaledSpriteCache) = (false, true);
        }

        // Draws a frame and reads a point that the gift covers while it is active. Otherwise the
        // black background shows.
        SKColor ReadPixel()
        {
            using var screen = game.TakeScreenshot();
            return screen.At(4, 4);
        }
    }

    private static SKImage HalfBlue()
    {
        using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(1500, 1500));
        // The clip has to come before Clear, which respects it: only the left 750 columns turn
        // blue and the rest stays transparent.
        surface.Canvas.ClipRect(SKRect.Create(750, 1500));
        surface.Canvas.Clear(SKColors.Blue);
        return surface.Snapshot();
    }

    private static SKImage Blue() => Blue(1500);

    private static SKImage SmallBlue() => Blue(64);

    /// <summary>
    /// The snapshot remains valid after the surface is disposed. It belongs to whoever receives it.
    /// </summary>
    private static SKImage Blue(int side)
    {
        using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(side, side));
        surface.Canvas.Clear(SKColors.Blue);
        return surface.Snapshot();
    }
}
