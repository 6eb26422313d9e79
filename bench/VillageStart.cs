namespace Fernhallow.Bench;

/// <summary>The way into the village without the questions of the first start.</summary>
internal static class VillageStart
{
    /// <summary>A game that is about to load the village.</summary>
    /// <param name="save">Writes what the village is to begin with.</param>
    internal static HeadlessGame Prepare(Action? save = null)
    {
        GameContent.PreloadData(); // as the program does
        GameSetup.Register();
        var game = new HeadlessGame(width: 1280, height: 720);
        NewGame.SkipTutorial();
        save?.Invoke();
        game.Spawn(new SceneObject("Session") { Components = { new SesionTracking(), new TimersManager() } });
        game.Run(0.5f);
        return game;
    }

    internal static void Load(HeadlessGame game)
    {
        Scenes.Load(MainGame.Name);
        while (!FernhallowGameManager.Instance.FinishedLoading) game.Step();
    }
}
