namespace Fernhallow.Bench;

/// <summary>Takes the screenshots for the README: the same village by day, at dusk and at night.</summary>
public sealed class ReadmeScreenshotsBenchmark : IBenchmark
{
    private const float Settling = 84;

    public string Name => "pictures";
    public string Goal => "new screenshots of the village for the README";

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
        // marks the tutorial of the farm as done, so that no pointing hand covers the farm
        SaveManager.SetPersistentVariable("Buildings", "StateTutorialCarrotBuilding", 2);
        CurrencyManager.Data.AddCoins(1250);
        CurrencyManager.Data.AddGems(36);
        FullVillage.Enter(game);
        // Delays new wishes, because their icons would cover the faces of other neighbours.
        EssentialTasksController.Instance.ColdownTime = ExtraTasksController.Instance!.ColdownTime = VedadoTime.Now.AddMinutes(5);
        game.RunUntil(static () => MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID), limit: 60);
        game.Run(1);
        game.Press(Key.Escape);
        game.Run(Settling);
        CameraController.instance.SetStaticZoom(3.8f); // at this zoom all buildings are visible, and no counter covers them
        CameraController.instance.SetStaticPosition(new(0.3f, 1.2f));
        var quietFrames = 0; // waits until no goods fly towards their counter, because they would cover the neighbours' faces
        game.RunUntil(() => (quietFrames = Scenes.Find<ParticleUI>() == null ? quietFrames + 1 : 0) > 50);
        game.WriteScreenshot(file);
    }
}
