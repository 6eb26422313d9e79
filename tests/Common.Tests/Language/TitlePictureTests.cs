/*
 * Checks that a localized title picture waits before it acts: after 0.9 seconds the image is
 * unchanged, and by 1.1 seconds it shows the title of the language or, if the entry is null, is
 * disabled with its old sprite.
 */
namespace Fernhallow.Tests;

public sealed class TitlePictureTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // a language without a title
    public void The_picture_is_replaced_by_the_title_or_hidden_if_there_is_no_title(bool hasTitle)
    {
        using var game = new HeadlessGame();
        var (title, before) = (Sprites.Get("logo-fernhallow"), Sprites.Get("splash-background"));
        var image = new Image { Sprite = before };
        game.Spawn(new SceneObject("title")
        {
            Components = { image, new LocalizedTittle { picture = image, Tittles = [hasTitle ? title : null] } }
        });
        game.Run(0.9f);
        Assert.Equal((before, true), (image.Sprite, image.Enabled));
        game.Run(0.2f);
        Assert.Equal((hasTitle ? title : before, hasTitle), (image.Sprite, image.Enabled));
    }
}
