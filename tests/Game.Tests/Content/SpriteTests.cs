/*
 * Loads all sprites of the art folder and compares their regions with the real sizes of the atlas
 * pages. It then checks a few known sprites for their parts, lights, border and joints. The
 * content must be registered in a headless game before the sprites are loaded.
 */
using SkiaSharp;

namespace Fernhallow.Tests;

public class SpriteTests
{
    [Fact]
    public void Every_sprite_lies_within_its_atlas_page()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        var source = new AtlasSource(Path.Combine(GameContent.Folder, "art"));
        var all = source.List("", typeof(Sprite)).Select(name => (Sprite)source.Load(name, typeof(Sprite))!).ToList();
        // Assert.All passes on an empty list, so a wrong folder would go unnoticed without this
        // count.
        Assert.True(all.Count > 300);
        Assert.All(all, sprite =>
        {
            if (sprite.Page == null) return;
            var page = SKBitmap.DecodeBounds(Path.Combine(GameContent.Folder, "art", sprite.Page.Name));
            Assert.True(sprite.Page.IsAvailable && sprite.Region.Right <= page.Width
                && sprite.Region.Bottom <= page.Height, sprite.Name);
            // The trimmed picture may exceed the full size by up to 1: with a width of 100 and an
            // offset of 10, a trimmed width of 91 passes and 92 fails.
            Assert.True(sprite.TrimOffset.X + sprite.TrimmedSize.X <= sprite.Size.X + 1
                && sprite.TrimOffset.Y + sprite.TrimmedSize.Y <= sprite.Size.Y + 1, sprite.Name);
        });
        string[] onFigures = ["figure-", "face", "eyes-", "hair-", "clothes-", "tool-"];
        var figures = all.Where(p => onFigures.Any(k => p.Name.StartsWith(k, StringComparison.Ordinal)));
        // all parts of figures share a page, so each figure is drawn in one call
        Assert.Single(figures.Select(static p => p.Page).Distinct());
        // The order of the parts counts: the shadow comes first, and the part after it has the
        // size of the whole building.
        var parts = Sprites.Parts("building-bakery");
        Assert.Equal("building-bakery/shadow", parts[0].Name);
        Assert.Equal(Sprites.Get("building-bakery").Size, parts[1].Size);
        Assert.NotEmpty(Sprites.Get("building-bakery").Lights);
        Assert.Equal(56, Sprites.Get("ui-panel").Border.X);
        Assert.True(Sprites.Get("figure-fox").Joints.ContainsKey("arm-l"));
    }
}
