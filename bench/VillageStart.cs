namespace Fernhallow.Bench;

/// <summary>Starts a game directly in the village, without the questions of the first start.</summary>
internal static class VillageStart
{
    /// <summary>Creates a game in which the village can be loaded next.</summary>
    /// <param name="save">Writes the village into the save before the game loads it.</param>
    internal static HeadlessGame Prepare(Action? save = null)
    {
        GameContent.PreloadData(); // the real game does this at its start, too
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
