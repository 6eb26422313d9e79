/*
 * Checks when `RateMeManager` opens the rating popup, depending on hours, launches, version,
 * tutorial and store page, and what the popups store in `Preferences`. The constructor prepares
 * the game and makes the first `Launch`, which restarts the game and adds a new manager. `Wait`
 * moves only the clock, so a popup appears only once `IsAsked` or `_game.Run` lets frames pass.
 * `Press` then answers it, and the choice decides when the popup may return.
 */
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
    public void The_rating_popup_opens_after_2_hours_and_again_after_6_hours_and_6_launches()
    {
        Assert.False(IsAsked());
        // 1.98 and 0.02 hours add up to exactly 2, so the limit is tested from both sides with 72
        // seconds between them.
        Wait(1.98);
        Assert.False(IsAsked());
        Wait(0.02);
        Assert.True(IsAsked());
        Assert.Equal("RateUsPopup", Preferences.GetText("Current_Visited_Screen"));
        Press("Later");
        Assert.Equal("RateUsPopup", Preferences.GetText("Last_Visited_Screen"));

        // The 6 hours are reached but only five launches are, so time alone is not enough.
        for (var launch = 0; launch < 5; launch++) Launch();
        Wait(6);
        Assert.False(IsAsked());
        Launch(); // the sixth start
        Assert.True(IsAsked());
    }

    [Fact]
    public void After_the_clock_was_set_back_the_rating_popup_opens_later()
    {
        Assert.False(IsAsked());
        // Five hours pass, but the clock ends only 2 hours after the start: -3 + 4.9 = 1.9 is too
        // early, and 0.1 more reaches the limit.
        _game.Clock.Advance(TimeSpan.FromHours(-3));
        Wait(4.9);
        Assert.False(IsAsked());
        Wait(0.1);
        Assert.True(IsAsked());
    }

    [Fact]
    public void After_No_thanks_the_rating_popup_only_returns_for_a_newer_version()
    {
        Wait(2);
        Assert.True(IsAsked());
        Press("No, thanks");
        // Both numbers are above the 6 launches and 6 hours that suffice after "Later", so only
        // the refusal can keep the popup closed.
        for (var launch = 0; launch < 8; launch++) Launch();
        Wait(9);
        Assert.False(IsAsked());
        Assert.False(Preferences.Has(Rated));
        // `AskForNextReview` respects the refusal, while `AskForReviewNow` opens the popup
        // regardless.
        Manager.AskForNextReview();
        Assert.False(Popups.IsAnyPopupOpen());
        Manager.AskForReviewNow();
        Assert.True(Popups.IsAnyPopupOpen());
        Press("Later");
        // An older version in this entry lifts the refusal. The value must stay below the current
        // version of the game.
        Preferences.Set(Rated, "0.0.9");
        Assert.True(IsAsked());
        Press("No, thanks"); // this refusal counts for the current version
        for (var launch = 0; launch < 8; launch++) Launch();
        Wait(9);
        Assert.False(IsAsked());
    }

    [Fact]
    public void The_rating_popup_waits_for_the_end_of_the_main_tutorial()
    {
        using (GameStates.Enter(GameState.MainTutorial, Manager))
        {
            Wait(2);
            Assert.False(IsAsked());
            _game.Run(30);
            Assert.False(Popups.IsAnyPopupOpen());
        }
        // The popup opens by itself within 5 seconds after the tutorial, without the window coming
        // to the front again.
        _game.Run(5);
        Assert.True(Popups.IsAnyPopupOpen());
    }

    [Theory]
    [InlineData("")]
    [InlineData("https://store.example/game")]
    public void The_rating_popup_does_not_open_without_a_real_store_page(string page)
    {
        // The page is replaced after `Launch`, so this also relies on the manager reading it when
        // the popup is due.
        Manager.StorePage = page;
        Wait(30);
        Assert.False(IsAsked());
    }

    [Fact]
    public void The_rating_popup_waits_for_some_minutes_after_the_start()
    {
        Wait(2);
        Manager.SecondsBeforePrompt = 300;
        Assert.False(IsAsked());
        // `IsAsked` has run half a second, so the game is at about 290 of the 300 seconds here and
        // at about 305 after the next run.
        _game.Run(290);
        Assert.False(Popups.IsAnyPopupOpen());
        _game.Run(15);
        Assert.True(Popups.IsAnyPopupOpen());
    }

    [Fact]
    public void The_time_for_which_each_popup_was_open_is_saved_in_seconds()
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
        // The two visits to the exit popup are added up, 20 + 10 = 30, and the totals are still
        // there after `Launch`.
        Assert.Equal((75, 30), (Seconds("RateUsPopup"), Seconds("AppExitPopup")));

        // Expects the popup to be opening already. The reading time passes on the clock alone,
        // without frames.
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
    public void Without_an_open_window_the_back_key_asks_whether_to_quit()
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
        _game.Restart(); // starts with the first scene, which stays open because it waits for answers of the player
        _game.Spawn(new SceneObject("rating") { Components = { new RateMeManager { StorePage = "https://store.test/game" } } });
        _game.Step();
    }

    /// <summary>
    /// No frame runs here, so the game notices the new time only later.
    /// </summary>
    private void Wait(double hours) => _game.Clock.Advance(TimeSpan.FromHours(hours));

    /// <summary>Brings the window of the game back to the front and returns whether a popup has opened.</summary>
    private bool IsAsked()
    {
        Loop.SetPaused(true);
        Loop.SetPaused(false);
        _game.Run(0.5f);
        return Popups.IsAnyPopupOpen();
    }

    /// <summary>
    /// The text must match a whole label, and `Single` makes the test fail if no button or more
    /// than one has it. The half second afterwards lets the popup close.
    /// </summary>
    private void Press(string text)
    {
        var button = Popups.Owner.GetBelow<Button>().Single(b => b.Owner.GetBelow<Label>().Any(l => l.Text == text));
        _game.Tap(button.Owner.Transform.WorldPosition);
        _game.Run(0.5f);
    }
}
