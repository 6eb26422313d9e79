namespace Fernhallow.Tests;

/// <summary>With a graphics card there are no copies of what was drawn before, so each frame needs the pages themselves.</summary>
public sealed class GraphicsCardTests() : SettledVillage(5)
{
    private const int LooksEach = 4;

    private static readonly TimeSpan _between = TimeSpan.FromSeconds(12);

    private static readonly (int Width, int Height, float Scale)[] _sizes = [(640, 360, 1), (800, 450, 1), (640, 480, 2), (480, 270, 1)];

    [Fact]
    public void An_hour_of_windows_and_sizes_loses_no_picture()
    {
        using var watch = new MissingSpriteDetector();
        var (began, windows) = (Game.Clock.GetTimestamp(), Menu.menuWindows.ToArray());
        for (var i = 0; Game.Clock.GetElapsedTime(began) < TimeSpan.FromHours(1); i++)
        {
            var window = windows[i % windows.Length];
            var (width, height, scale) = _sizes[i % _sizes.Length];
            Screen.SetSize(width, height, scale);
            Menu.ShowWindow(window, hideOtherWindows: true);
            Game.Run(0.5f, 0.1f);
            Assert.True(SpinWait.SpinUntil(() => Look().IsComplete, TimeSpan.FromSeconds(20)), window.ID);
            for (var looks = 0; looks < LooksEach; looks++)
            {
                Game.Clock.Advance(_between);
                Look();
            }
        }
        Assert.Equal([], watch.MissingPages);

        MissingSpriteDetector Look()
        {
            Game.Step();
            watch.CheckFrame(Game);
            return watch;
        }
    }
}
