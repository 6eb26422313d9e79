namespace Fernhallow.Engine.Tests;

public class AtlasPageTests
{
    [Fact]
    public void A_window_can_be_measured_while_pages_are_still_read()
    {
        using var game = new HeadlessGame();
        var reads = Task.Run(static () =>
        {
            for (var i = 0; i < 400; i++)
            {
                _ = new AtlasPage($"page {i}", static () => null) { IsFine = true };
                Thread.Yield();
            }
        });
        for (var isSmall = true; !reads.IsCompleted; isSmall = !isSmall) AtlasPage.Expect(inMemory: true, isSmall ? 720 : 1080);
        AtlasPage.Expect(inMemory: false, 1080);
        Assert.True(reads.IsCompletedSuccessfully);
    }
}
