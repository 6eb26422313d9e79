/*
 * Shows the pages of the gallery one after another in a headless game, draws each of them once,
 * and fails if a label on it is cut off.
 */
namespace Fernhallow.Tests;

public class GalleryTests
{
    [Fact]
    public void Every_page_of_the_gallery_can_be_drawn_without_cut_off_texts()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        Scenes.Load(Gallery.Name);
        game.Step();
        foreach (var page in Scenes.Find("Pages")!.Children.ToArray())
        {
            Gallery.Show(page.Name);
            game.Run(0.1f);
            game.TakeScreenshot().Dispose();
            Assert.Equal([], page.GetBelow<Label>().Where(l => l.IsCutOff).Select(l => l.Text));
        }
    }
}
