using SkiaSharp;

namespace Fernhallow.Tests;

public class SpriteTests
{
    [Fact]
    public void Every_picture_is_on_its_page_and_parts_lie_on_their_drawing()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        var source = new AtlasSource(Path.Combine(GameContent.Folder, "art"));
        var all = source.List("", typeof(Sprite)).Select(name => (Sprite)source.Load(name, typeof(Sprite))!).ToList();
        Assert.True(all.Count > 300);
        Assert.All(all, picture =>
        {
            if (picture.Page == null) return;
            var page = SKBitmap.DecodeBounds(Path.Combine(GameContent.Folder, "art", picture.Page.Name));
            Assert.True(picture.Page.IsAvailable && picture.Region.Right <= page.Width
                && picture.Region.Bottom <= page.Height, picture.Name);
            Assert.True(picture.TrimOffset.X + picture.TrimmedSize.X <= picture.Size.X + 1
                && picture.TrimOffset.Y + picture.TrimmedSize.Y <= picture.Size.Y + 1, picture.Name);
        });
        string[] onFigures = ["figure-", "face", "eyes-", "hair-", "clothes-", "tool-"];
        var figures = all.Where(p => onFigures.Any(k => p.Name.StartsWith(k, StringComparison.Ordinal)));
        Assert.Single(figures.Select(static p => p.Page).Distinct()); // so each figure is drawn in one call, whatever it wears
        var parts = Sprites.Parts("building-bakery");
        Assert.Equal("building-bakery/shadow", parts[0].Name);
        Assert.Equal(Sprites.Get("building-bakery").Size, parts[1].Size);
        Assert.NotEmpty(Sprites.Get("building-bakery").Lights);
        Assert.Equal(56, Sprites.Get("ui-panel").Border.X);
        Assert.True(Sprites.Get("figure-fox").Joints.ContainsKey("arm-l"));
    }
}
