namespace Fernhallow.Bench;

/// <summary>Makes the pictures of the README anew: one village, by day, at dusk and by night.</summary>
public sealed class ReadmeScreenshotsBenchmark : IBenchmark
{
    private const float Settling = 75;

    public string Name => "pictures";
    public string Goal => "the README shows the village as it looks now";

    public string Measure()
    {
        SaveScreenshot("2026-05-01 10:00", "docs/village.png");
        SaveScreenshot("2026-05-01 19:30", "docs/evening.png");
        SaveScreenshot("2026-05-01 22:30", "docs/night.png");
        return "docs/village.png, docs/evening.png, docs/night.png";
    }

    private static void SaveScreenshot(string at, string file)
    {
        GameSetup.Register();
        using var game = new HeadlessGame(at, width: 1280, height: 720);
        SaveManager.SetPersistentVariable("Buildings", "StateTutorialCarrotBuilding", 2); // no hand asks to sow the farm any more
        CurrencyManager.Data.AddCoins(1250);
        CurrencyManager.Data.AddGems(36);
        FullVillage.Enter(game);
        // Nobody's wish hides another's face.
        EssentialTasksController.Instance.ColdownTime = ExtraTasksController.Instance!.ColdownTime = VedadoTime.Now.AddMinutes(5);
        game.RunUntil(static () => MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID), limit: 60);
        game.Run(1);
        game.Press(Key.Escape);
        game.Run(Settling);
        CameraController.instance.SetStaticZoom(3.8f); // all houses, none of them under a counter
        CameraController.instance.SetStaticPosition(new(0.3f, 1.2f));
        var calm = 0; // goods on their way hide faces, and grow as they land
        game.RunUntil(() => (calm = Scenes.Find<ParticleUI>() == null ? calm + 1 : 0) > 50);
        game.WriteScreenshot(file);
    }
}
