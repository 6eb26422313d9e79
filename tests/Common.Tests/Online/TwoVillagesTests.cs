namespace Fernhallow.Tests;

/// <summary>The whole game on two devices, with one account.</summary>
public sealed class TwoVillagesTests : AccountGame
{
    private const string House = "lumberjack.building";

    private readonly string _root;
    private readonly CloudService _cloud;

    public TwoVillagesTests()
    {
        _root = App.PersistentFolder;
        _cloud = new CloudService(Path.Combine(_root, "service"));
        SwitchTo("mill");
    }

    private static bool HasHouse => MainScene.GetPlacedBuildingById(House, out _);

    private static bool IsAsked => Scenes.Find<CloudDifferenceManager>() != null;

    public override void Dispose()
    {
        Preferences.Close();
        App.PersistentFolder = _root;
        base.Dispose();
        _cloud.Dispose();
    }

    [Fact]
    public void A_village_with_other_houses_and_the_same_numbers_is_another_one()
    {
        Open();
        Register("Robin", Robin, "acorns");
        Send();
        var visits = SesionTracking.Instance.GameSession;

        SwitchTo("pond");
        Open();
        SignIn(Robin, "acorns");
        Choose("Keep the one up there");
        Assert.False(HasHouse);
        PlaceBuilding(House);
        SesionTracking.Instance.GameSession = visits + 1; // as many as the other device has by now
        Open();
        Send();

        SwitchTo("mill");
        Assert.Equal(visits + 1, SesionTracking.Instance.GameSession);
        Assert.False(HasHouse);
        Choose("Keep the one up there");
        Assert.True(HasHouse);
        SwitchTo("mill");
        Await(static () => CloudManager.Instance.SaveChecked);
        Game.Run(1);
        Assert.Equal((true, false), (HasHouse, IsAsked));
    }

    /// <summary>Goes on playing on this device.</summary>
    private void SwitchTo(string device)
    {
        Restart(before: () =>
        {
            Preferences.Close();
            App.PersistentFolder = Directory.CreateDirectory(Path.Combine(_root, device)).FullName;
            _cloud.Connect(App.PersistentFolder);
            Preferences.Open(App.PersistentFolder);
            Preferences.Set("PlayerAge", 30);
            SaveManager.Initialize();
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
        Await(static () => IsAsked);
        Game.Run(0.6f);
        Game.SaveScreenshot("two-villages-" + Path.GetFileName(App.PersistentFolder));
        // the game begins as usual
        foreach (var scene in (string[])[MainGame.Name, Splash.Second, Splash.First]) Scenes.SetStartScene(scene);
        Press(answer);
        Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
        Await(static () => CloudManager.Instance.SaveChecked);
        Game.Run(1.5f);
        Assert.False(IsAsked);
    }
}
