namespace Fernhallow.Tests;

/// <summary>What the settings lead to: help, privacy and messages.</summary>
public sealed class PlayersChoicesTests : VillageGame
{
    public PlayersChoicesTests() => Game.Run(4); // the leaves of the start are gone

    [Fact]
    public void Young_players_hear_first_that_a_mail_leaves_the_game_and_the_back_key_closes_only_that()
    {
        Preferences.Set("PlayerAge", 9);
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Press("Help");
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text == "family@fernhallow.example");
        Press("An idea");
        Assert.NotNull(Scenes.Find<OutAppMessage>());
        Game.Press(Key.Escape);
        Game.Run(0.5f);
        Assert.Null(Scenes.Find<OutAppMessage>());
        Assert.True(Menu.IsWindowShowing(HelpWindow.Id));
        Assert.Empty(Game.Opened);
        Press("An idea");
        Press("Write an e-mail");
        Assert.StartsWith("mailto:family@fernhallow.example?subject=Fernhallow", Assert.Single(Game.Opened), StringComparison.Ordinal);
    }

    [Fact]
    public void Without_a_mail_program_the_address_can_be_taken_along()
    {
        Preferences.Set("PlayerAge", 30);
        Game.HasNoOpeners = true;
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Press("Help");
        Press("An idea");
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text.EndsWith(": help@fernhallow.example", StringComparison.Ordinal));
        Press("Copy it");
        Assert.Equal("help@fernhallow.example", App.Clipboard);
        Game.HasNoOpeners = false;
        Press("An idea");
        Assert.Single(Game.Opened);
    }

    [Fact]
    public void Who_said_no_to_being_counted_can_change_that_again()
    {
        Preferences.Set("PlayerAge", 30);
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        foreach (var isCounted in (bool[])[false, true])
        {
            Press("Privacy");
            Press("Count what I use, to make the game better");
            Assert.Equal(isCounted, FirebaseManager.CollectsData);
            Menu.GoBack();
            Game.Run(0.5f);
        }
        Press("Reminders");
        Assert.False(NotificationManager.AreEnabled);
    }

    [Fact]
    public void An_age_takes_choices_away_and_brings_them_back()
    {
        Preferences.Set("PlayerAge", 30);
        AdConsent.Answer(agrees: true);
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Press("Privacy");
        var slider = Scenes.Find<AgeGate>()!.ageSlider;
        var counting = Scenes.FindAll<Toggle>()
            .Single(static t => t.Owner.GetBelow<Label>().Any(static l => l.Text.StartsWith("Count what", StringComparison.Ordinal)));
        foreach (var age in (int[])[9, 30])
        {
            slider.Value = age;
            Press("OK");
            Assert.Equal((age == 30, age == 30, age == 30), (Shows("Films for me"), counting.Value, counting.IsInteractable));
        }
        Press("Count what I use, to make the game better");
        Menu.GoBack();
        Game.Run(0.5f);
        Press("Help");
        Press("An idea");
        Assert.DoesNotContain(Scenes.FindAll<Label>(), static l => l.Text.Contains("grown-up"));
        Press("Write an e-mail");
        Assert.Single(Game.Opened);

        static bool Shows(string words) => Scenes.FindAll<Label>().Any(l => l.Owner.ActiveInScene && l.Text == words);
    }

    [Fact]
    public void The_wheel_turns_the_credits_while_they_glide()
    {
        var credits = Show<CreditsUI>(WindowIDs.CREDITS_WINDOW_ID);
        Game.Run(2);
        var (before, list) = (credits.scrollRect.NormalizedPosition.Y, credits.scrollRect.Owner.Transform);
        Assert.InRange(before, 0.5f, 0.95f); // they glide by themselves
        Touches.Wheel(list.ToScreen(list.Bounds.Center), new Vector2(0, 2));
        Game.Run(0.5f);
        Assert.InRange(credits.scrollRect.NormalizedPosition.Y, before + 0.05f, 1);
        Game.Run(5);
        Assert.InRange(credits.scrollRect.NormalizedPosition.Y, 0, before); // and again some seconds later
    }

    [Theory]
    [InlineData("en", false)]
    [InlineData("es", true)]
    public void One_language_shows_its_terms_beside_the_question_for_the_age(string language, bool isShown)
    {
        Localization.Instance.SelectLanguage(language);
        Show<MenuWindow>(PrivacyWindow.Id);
        Assert.Equal(isShown, Scenes.FindAll<Label>().Any(static l => l.Owner.ActiveInScene && l.Text.Contains("condiciones")));
    }

    [Fact]
    public void The_back_key_refuses_a_question_that_can_be_refused_and_leaves_the_windows_behind_it_alone()
    {
        var answers = new List<string>();
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Dialogs.ShowMessage("Look!", "", "Fine");
        Refuse();
        Dialogs.Ask("Really?", "", ("Do it", () => answers.Add("done")), ("Better not", null));
        Refuse();
        Dialogs.Ask("Really?", "", ("No", () => answers.Add("no")), ("Yes", () => answers.Add("yes")), refused: () => answers.Add("no"));
        Refuse();
        Assert.Equal(["no"], answers);

        Dialogs.Ask("This or that?", "", ("This", () => answers.Add("this")), ("That", () => answers.Add("that")));
        Back();
        Assert.NotNull(Scenes.Find("Dialog"));
        Press("That");
        Assert.Equal(["no", "that"], answers);
        Assert.True(Menu.IsWindowShowing(WindowIDs.SETTINGS_WINDOW_ID));
        Back();
        Assert.False(Menu.IsWindowShowing(WindowIDs.SETTINGS_WINDOW_ID));

        void Refuse()
        {
            Back();
            Assert.Null(Scenes.Find("Dialog"));
        }

        void Back()
        {
            Game.Run(0.5f);
            Game.Press(Key.Escape);
            Game.Run(0.5f);
        }
    }

    private void Press(string words)
    {
        // Hidden windows have words of their own: a control counts only when it could be used.
        var control = Scenes.FindAll<Control>()
            .First(c => c.IsInteractable && Canvas(c).Enabled && c.Owner.GetBelow<Label>().Any(l => l.Text == words));
        Game.Tap(control.Owner.Transform.WorldPosition);
        Game.Run(0.6f);
    }

    private static Canvas Canvas(Control control) => control.Owner.GetAbove<Canvas>()!;
}
