namespace Fernhallow.Bench;

/// <summary>Starts a game directly in the village, without the questions of the first start.</summary>
internal static class VillageStart
{
    /// <summary>Prepares a game that can load the village next.</summary>
    /// <param name="save">Saves the village with which the game begins.</param>
    internal static HeadlessGame Prepare(Action? save = null)
    {
        GameContent.PreloadData(); // the program does this at its start, too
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
