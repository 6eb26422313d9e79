/*
 * Plays the same village from two starting times, each in a headless game of its own, and writes
 * one picture per game.
 */
namespace Fernhallow.Bench;

/// <summary>Makes the pictures of the README anew: one village, by day and by night.</summary>
public sealed class PicturesFigure : IFigure
{
    private const float Settling = 75;

    public string Name => "pictures";
    public string Goal => "the README shows the village as it looks now";

    public string Measure()
    {
        Take("2026-05-01 10:00", "docs/village.png");
        Take("2026-05-01 22:30", "docs/night.png");
        return "docs/village.png, docs/night.png";
    }

    private static void Take(string at, string file)
    {
        GameSetup.Register();
        using var game = new HeadlessGame(at, width: 1280, height: 720);
        FullVillage.Enter(game);
        // Escape is pressed only once the daily reward window shows, because an earlier press
        // would come before there is anything to close.
        game.RunUntil(static () => MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID), limit: 60);
        game.Run(1);
        game.Press(Key.Escape);
        game.Run(Settling);
        game.SavePicture(file);
    }
}
