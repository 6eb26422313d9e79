/*
 * Changes windows and sizes for an hour of the game's clock, and fails if the detector has noted a
 * missing page by then. The test advances this clock itself, so the hour isn't spent waiting. Each
 * round first draws until a frame is complete, and then draws a few more frames with long pauses
 * between them.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Tests drawing without cached copies of sprites, as on a graphics card. Every frame then needs the pages of the texture atlas.
/// </summary>
public sealed class GraphicsCardTests() : SettledVillage(5)
{
    private const int FramesPerWindow = 4;

    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(12);

    private static readonly (int Width, int Height, float Scale)[] _sizes = [(640, 360, 1), (800, 450, 1), (640, 480, 2), (480, 270, 1)];

    [Fact]
    public void No_sprite_disappears_during_an_hour_of_changing_windows_and_sizes()
    {
        using var detector = new MissingSpriteDetector();
        var (startTime, windows) = (Game.Clock.GetTimestamp(), Menu.menuWindows.ToArray());
        for (var i = 0; Game.Clock.GetElapsedTime(startTime) < TimeSpan.FromHours(1); i++)
        {
            var window = windows[i % windows.Length];
            var (width, height, scale) = _sizes[i % _sizes.Length];
            Screen.SetSize(width, height, scale);
            Menu.ShowWindow(window, hideOtherWindows: true);
            Game.Run(0.5f, 0.1f);
            Assert.True(SpinWait.SpinUntil(() => DrawFrame().IsComplete, TimeSpan.FromSeconds(20)), window.ID);
            // Four pauses of 12 seconds make 48 seconds a round, so the hour is over after 75
            // rounds at the latest.
            for (var frames = 0; frames < FramesPerWindow; frames++)
            {
                Game.Clock.Advance(_pause);
                DrawFrame();
            }
        }
        Assert.Equal([], detector.MissingPages);

        MissingSpriteDetector DrawFrame()
        {
            Game.Step();
            detector.CheckFrame(Game);
            return detector;
        }
    }
}
