namespace Fernhallow.Tests;

public sealed class RatingTests : IDisposable
{
    private const string Rated = "RateManager_VersionLastRated";

    private readonly HeadlessGame _game = new();

    public RatingTests()
    {
        GameSetup.Register();
        NewGame.SkipTutorial();
        VillageGame.DisableGifts();
        Launch();
    }

    private static PopupNavigationController Popups => Zelt.PopUp!;

    private static RateMeManager Manager => Zelt.RateMe!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_first_question_comes_after_two_hours_the_next_ones_after_six_and_enough_launches()
    {
        Assert.False(IsAsked());
        Wait(1.98);
        Assert.False(IsAsked());
        Wait(0.02);
        Assert.True(IsAsked());
        Assert.Equal("RateUsPopup", Preferences.GetText("Current_Visited_Screen"));
        Press("Later");
        Assert.Equal("RateUsPopup", Preferences.GetText("Last_Visited_Screen"));

        for (var launch = 0; launch < 5; launch++) Launch();
        Wait(6);
        Assert.False(IsAsked());
        Launch(); // the sixth
        Assert.True(IsAsked());
    }

    [Fact]
    public void A_clock_that_was_set_back_brings_no_question_before_it_has_caught_up()
    {
        Assert.False(IsAsked());
        _game.Clock.Advance(TimeSpan.FromHours(-3));
        Wait(4.9);
        Assert.False(IsAsked());
        Wait(0.1);
        Assert.True(IsAsked());
    }

    [Fact]
    public void No_thanks_stays_and_only_whoever_has_rated_an_earlier_version_is_asked_about_the_next()
    {
        Wait(2);
        Assert.True(IsAsked());
        Press("No, thanks");
        for (var launch = 0; launch < 8; launch++) Launch();
        Wait(9);
        Assert.False(IsAsked());
        Assert.False(Preferences.Has(Rated));
        Manager.AskForNextReview();
        Assert.False(Popups.IsAnyPopupOpen());
        Manager.AskForReviewNow();
        Assert.True(Popups.IsAnyPopupOpen());
        Press("Later");
        Preferences.Set(Rated, "0.0.9");
        Assert.True(IsAsked());
        Press("No, thanks"); // this time about the version that is played
        for (var launch = 0; launch < 8; launch++) Launch();
        Wait(9);
        Assert.False(IsAsked());
    }

    [Fact]
    public void Whoever_still_learns_to_play_is_asked_afterwards()
    {
        using (GameStates.Enter(GameState.MainTutorial, Manager))
        {
            Wait(2);
            Assert.False(IsAsked());
            _game.Run(30);
            Assert.False(Popups.IsAnyPopupOpen());
        }
        _game.Run(5);
        Assert.True(Popups.IsAnyPopupOpen());
    }

    [Theory]
    [InlineData("")]
    [InlineData("https://store.example/game")]
    public void Nobody_is_asked_without_a_page_to_rate_it_on(string page)
    {
        Manager.StorePage = page;
        Wait(30);
        Assert.False(IsAsked());
    }

    [Fact]
    public void The_question_is_never_the_first_thing_of_a_visit()
    {
        Wait(2);
        Manager.SecondsBeforePrompt = 300;
        Assert.False(IsAsked());
        _game.Run(290);
        Assert.False(Popups.IsAnyPopupOpen());
        _game.Run(15);
        Assert.True(Popups.IsAnyPopupOpen());
    }

    [Fact]
    public void Each_question_is_remembered_by_its_own_name_and_for_as_long_as_it_was_read()
    {
        Wait(2);
        Assert.True(IsAsked());
        Read("RateUsPopup", 75, "Later");
        _game.Press(Key.Escape);
        Read("AppExitPopup", 20, "Stay");
        _game.Press(Key.Escape);
        Read("AppExitPopup", 10, "Stay");
        Launch();
        Assert.Equal("AppExitPopup", Preferences.GetText("Last_Visited_Screen"));
        Assert.Equal((75, 30), (Seconds("RateUsPopup"), Seconds("AppExitPopup")));

        void Read(string name, int seconds, string answer)
        {
            _game.Run(0.5f);
            Assert.Equal((true, false), (Popups.IsPopupEnabled(name + "(Clone)"), Popups.IsPopupEnabled("Window(Clone)")));
            Assert.Equal(name, Preferences.GetText("Current_Visited_Screen"));
            _game.Clock.Advance(TimeSpan.FromSeconds(seconds));
            Press(answer);
            Assert.Equal((name, "Main"), (Preferences.GetText("Last_Visited_Screen"), Preferences.GetText("Current_Visited_Screen")));
            Assert.False(Popups.IsPopupEnabled(name + "(Clone)"));
        }

        static int Seconds(string name) => Preferences.GetInt("Total_Time_Spent_Looking_" + name);
    }

    [Fact]
    public void The_back_key_asks_whether_to_leave_where_there_are_no_windows()
    {
        _game.Press(Key.Escape);
        _game.Run(0.5f);
        Assert.Equal(1, Popups.NavigationStackCount);
        Press("Stay");
        Assert.Equal(0, Popups.NavigationStackCount);
        Assert.Null(Scenes.Find<ConfirmationPopup>());
    }

    private void Launch()
    {
        _game.Restart(); // in the first scene, which waits for its questions
        _game.Spawn(new SceneObject("rating") { Components = { new RateMeManager { StorePage = "https://store.test/game" } } });
        _game.Step();
    }

    private void Wait(double hours) => _game.Clock.Advance(TimeSpan.FromHours(hours));

    /// <summary>The window comes back.</summary>
    private bool IsAsked()
    {
        Loop.SetPaused(true);
        Loop.SetPaused(false);
        _game.Run(0.5f);
        return Popups.IsAnyPopupOpen();
    }

    private void Press(string words)
    {
        var button = Popups.Owner.GetBelow<Button>().Single(b => b.Owner.GetBelow<Label>().Any(l => l.Text == words));
        _game.Tap(button.Owner.Transform.WorldPosition);
        _game.Run(0.5f);
    }
}
