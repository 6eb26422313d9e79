/*
 * Follows one village through a conflict: "mill" sends it, "pond" takes it over, adds a house and
 * sends it back, and "mill" has to be asked before it accepts the house. SwitchTo restarts the
 * game with the folder of the other device, and Choose answers the question and waits until the
 * game has loaded again.
 */
namespace Fernhallow.Tests;

/// <summary>Plays the complete game on two devices with one account.</summary>
public sealed class TwoVillagesTests : AccountGame
{
    private const string House = "lumberjack.building";

    private readonly string _root;
    private readonly CloudService _cloud;

    public TwoVillagesTests()
    {
        // Has to be read before SwitchTo, which replaces the folder; Dispose puts this one back.
        _root = App.PersistentFolder;
        _cloud = new CloudService(Path.Combine(_root, "service"));
        SwitchTo("mill");
    }

    private static bool HasHouse => MainScene.GetPlacedBuildingById(House, out _);

    private static bool IsQuestionOpen => Scenes.Find<CloudDifferenceManager>() != null;

    /// <summary>
    /// The folder is restored before the base class cleans up, so that it finds the same one as at
    /// the start.
    /// </summary>
    public override void Dispose()
    {
        Preferences.Close();
        App.PersistentFolder = _root;
        base.Dispose();
        _cloud.Dispose();
    }

    [Fact]
    public void Villages_with_the_same_statistics_but_different_houses_count_as_different()
    {
        Open();
        Register("Robin", Robin, "acorns");
        Send();
        var sessions = SesionTracking.Instance.GameSession;

        SwitchTo("pond");
        Open();
        SignIn(Robin, "acorns");
        Choose("Keep the one up there");
        Assert.False(HasHouse);
        PlaceBuilding(House);
        // gives both devices the same number of sessions, so that only the houses differ
        SesionTracking.Instance.GameSession = sessions + 1;
        Open();
        Send();

        SwitchTo("mill");
        // The restart has counted one more session here, which is exactly the number that was set
        // on "pond".
        Assert.Equal(sessions + 1, SesionTracking.Instance.GameSession);
        Assert.False(HasHouse);
        Choose("Keep the one up there");
        Assert.True(HasHouse);
        // Another restart shows that the choice lasts: the house is still there and the question
        // doesn't return.
        SwitchTo("mill");
        Await(static () => CloudManager.Instance.SaveChecked);
        Game.Run(1);
        Assert.Equal((true, false), (HasHouse, IsQuestionOpen));
    }

    /// <summary>Restarts the game on the given device.</summary>
    private void SwitchTo(string device)
    {
        // The old preferences are closed before the folder changes, and the save is loaded only
        // after the new folder and preferences are in place.
        Restart(before: () =>
        {
            Preferences.Close();
            App.PersistentFolder = Directory.CreateDirectory(Path.Combine(_root, device)).FullName;
            _cloud.Connect(App.PersistentFolder);
            Preferences.Open(App.PersistentFolder);
            Preferences.Set("PlayerAge", 30);
            SaveManager.Initialize();
            // A device that already has a save keeps it; only an empty one is prepared as a new
            // game.
            if (!SaveManager.LoadedEmpty) return;
            NewGame.SkipTutorial();
            DisableGifts();
        });
    }

    private void Send()
    {
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_Sent"));
        Game.SaveScreenshot("account-" + Path.GetFileName(App.PersistentFolder));
    }

    private void Choose(string answer)
    {
        Await(static () => IsQuestionOpen);
        Game.Run(0.6f);
        Game.SaveScreenshot("two-villages-" + Path.GetFileName(App.PersistentFolder));
        // Restores the start scenes, so that the restart shows them as usual.
        foreach (var scene in (string[])[MainGame.Name, Splash.Second, Splash.First]) Scenes.SetStartScene(scene);
        Press(answer);
        // The answer restarts the game, so the check of the cloud copy can only be awaited once
        // the main scene has loaded.
        Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
        Await(static () => CloudManager.Instance.SaveChecked);
        Game.Run(1.5f);
        Assert.False(IsQuestionOpen);
    }
}
