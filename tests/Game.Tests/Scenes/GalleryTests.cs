namespace Fernhallow.Tests;

public class GalleryTests
{
    [Fact]
    public void Every_page_runs_and_no_text_is_cut_off()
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
