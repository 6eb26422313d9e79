/*
 * Checks the settings and some other windows of the menu by acting as a player does: a test stores
 * an age or a choice, opens a window with Show and then works with the texts on the screen. Press
 * taps a control and lets the game run on, while IsShown looks for a label, so both depend on the
 * exact wording. The addresses for help and privacy are static values, which RealAddresses
 * replaces before the game starts and puts back in Dispose. The test about placeholders puts them
 * back early and restarts the game.
 */
namespace Fernhallow.Tests;

/// <summary>Tests the windows that the settings open: help, privacy and reminders.</summary>
public sealed class PlayersChoicesTests : VillageGame
{
    private const string AllowAccounts = "Allow accounts and the balloon post";

    /// <summary>
    /// C# runs the field initialisers of a class before the constructor of its base class. If this
    /// assignment moved into the constructor below, VillageGame would be constructed while the
    /// placeholders were still in place.
    /// </summary>
    private readonly RealAddresses _addresses = new(); // created before the game starts

    public PlayersChoicesTests() => Game.Run(4); // waits for the end of the leaf transition

    /// <summary>
    /// The addresses are put back only after the base class has cleaned up. Where a test has
    /// already disposed of _addresses, the second call just assigns the same saved values again.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        _addresses.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// At the age of 9 the help shows the family address, and "An idea" opens only the warning.
    /// Escape has to leave HelpWindow in place and Game.Opened empty; the mail is opened only after
    /// the button in the warning.
    /// </summary>
    [Fact]
    public void Children_get_a_warning_before_an_email_opens_and_Escape_closes_only_the_warning()
    {
        Preferences.Set("PlayerAge", 9);
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Press("Help");
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text == "family@fernhallow.test");
        Press("An idea");
        Assert.NotNull(Scenes.Find<OutAppMessage>());
        Game.Press(Key.Escape);
        Game.Run(0.5f);
        Assert.Null(Scenes.Find<OutAppMessage>());
        Assert.True(Menu.IsWindowShowing(HelpWindow.Id));
        Assert.Empty(Game.Opened);
        Press("An idea");
        Press("Write an e-mail");
        Assert.StartsWith("mailto:family@fernhallow.test?subject=Fernhallow", Assert.Single(Game.Opened), StringComparison.Ordinal);
    }

    [Fact]
    public void Without_a_mail_program_the_address_can_be_copied()
    {
        Preferences.Set("PlayerAge", 30);
        // While nothing can open the mail, the window names the address and offers to copy it.
        // This attempt adds nothing to Game.Opened, which is why exactly one entry is expected
        // after the second try. That try needs no further button, as the player is 30.
        Game.HasNoOpeners = true;
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Press("Help");
        Press("An idea");
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text.EndsWith(": help@fernhallow.test", StringComparison.Ordinal));
        Press("Copy it");
        Assert.Equal("help@fernhallow.test", App.Clipboard);
        Game.HasNoOpeners = false;
        Press("An idea");
        Assert.Single(Game.Opened);
    }

    [Fact]
    public void The_game_hides_all_links_to_addresses_that_are_placeholders()
    {
        Preferences.Set("PlayerAge", 30);
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Assert.True(IsShown("Help"));
        Press("Privacy");
        Assert.True(IsShown("Read more"));
        // Restores the placeholders before the restart, so that the second start sees them from
        // its beginning. The wait of 4 seconds repeats the one in the constructor, because the
        // leaf transition runs again.
        _addresses.Dispose();
        Restart();
        Game.Run(4);
        Localization.Instance.SelectLanguage("es"); // the Spanish window also shows the address of the terms
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        // The language is Spanish from here on, so the texts are looked up by key; an English word
        // would be missing in any case and prove nothing.
        Assert.False(IsShown(Localization.Get("Settings_Help")));
        Game.SaveScreenshot("settings-without-addresses");
        Press(Localization.Get("Settings_Privacy"));
        Assert.False(IsShown(Localization.Get("Privacy_Policy")));
        Assert.DoesNotContain(Scenes.FindAll<Label>(), static l =>
            l.Owner.ActiveInScene && Canvas(l).Enabled && l.Text.Contains(".example"));
        CCPA.GDPROptOut(true);
        Game.Run(0.5f);
        Game.SaveScreenshot("privacy-without-buttons");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_help_offers_the_topic_purchase_only_if_something_costs_real_money(bool isSold)
    {
        // Sets the static catalogue in both cases, so that the result doesn't depend on what it
        // contained before.
        ZVAnalyticsAdapter.Catalogue = isSold ? [new CatalogueItem("gems", 5, 4.99m)] : [];
        Show<MenuWindow>(HelpWindow.Id);
        Assert.Equal((isSold, true), (IsShown("A purchase"), IsShown("Something else")));
        Game.SaveScreenshot("help-" + isSold);
    }

    [Fact]
    public void The_player_is_asked_before_the_tick_cancels_the_choice_not_to_sell_data()
    {
        Preferences.Set("PlayerAge", 30);
        CCPA.CCPAOptOut(true);
        Show<MenuWindow>(PrivacyWindow.Id);
        Game.Run(0.5f);
        // The refusal has to come first: it leaves the opt-out and the empty tick as they were, so
        // the second round starts from the same state. The other answer then ends the opt-out,
        // starts the collection of data and sets the tick. Before either answer, isCCPA must still
        // be true.
        foreach (var (answer, isRefused) in (ReadOnlySpan<(string, bool)>)[("Don’t sell my data", true), ("Tick the box", false)])
        {
            Press(AllowAccounts);
            Assert.True(CCPA.isCCPA());
            Game.SaveScreenshot("tick-or-sale");
            Press(answer);
            Assert.Equal((isRefused, !isRefused, !isRefused), (CCPA.isCCPA(), FirebaseManager.CollectsData,
                Scenes.FindAll<Toggle>().Single(static t => t.Owner.GetBelow<Label>().Any(static l => l.Text == AllowAccounts)).Value));
        }
    }

    [Fact]
    public void The_player_can_switch_analytics_and_reminders_off_and_on()
    {
        Preferences.Set("PlayerAge", 30);
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        // Each press reverses the tick, so the first round switches analytics off and the second
        // on. Going back and opening the window again between them shows that the choice outlasts
        // the window.
        foreach (var isCounted in (bool[])[false, true])
        {
            Press("Privacy");
            Press(AllowAccounts);
            Assert.Equal(isCounted, FirebaseManager.CollectsData);
            Menu.GoBack();
            Game.Run(0.5f);
        }
        Press("Reminders");
        Assert.False(NotificationManager.AreEnabled);
    }

    [Fact]
    public void Choices_about_privacy_depend_on_the_players_age()
    {
        Preferences.Set("PlayerAge", 30);
        AdConsent.Answer(agrees: true);
        Show<MenuWindow>(WindowIDs.SETTINGS_WINDOW_ID);
        Press("Privacy");
        var slider = Scenes.Find<AgeGate>()!.ageSlider;
        var counting = Scenes.FindAll<Toggle>()
            .Single(static t => t.Owner.GetBelow<Label>().Any(static l => l.Text == AllowAccounts));
        // A new age takes effect when "OK" is pressed. At 9 the button for films disappears and
        // the tick is both empty and locked; 30 comes second to show that all three return, so a
        // wrong entry can be corrected.
        foreach (var age in (int[])[9, 30])
        {
            slider.Value = age;
            Press("OK");
            Assert.Equal((age == 30, age == 30, age == 30), (IsShown("Films for me"), counting.Value, counting.IsInteractable));
        }
        // The tick was just found to be set, so this press removes it. The adult then goes through
        // "Write an e-mail" as a child does, but no text may mention a grown-up.
        Press(AllowAccounts);
        Menu.GoBack();
        Game.Run(0.5f);
        Press("Help");
        Press("An idea");
        Assert.DoesNotContain(Scenes.FindAll<Label>(), static l => l.Text.Contains("grown-up"));
        Press("Write an e-mail");
        Assert.Single(Game.Opened);
    }

    [Fact]
    public void The_mouse_wheel_scrolls_the_credits_while_they_move_by_themselves()
    {
        var credits = Show<CreditsUI>(WindowIDs.CREDITS_WINDOW_ID);
        Game.Run(2);
        var (before, list) = (credits.scrollRect.NormalizedPosition.Y, credits.scrollRect.Owner.Transform);
        // The position falls as the credits advance. The upper limit of 0.95 also leaves room for
        // the next check, which wants a rise of at least 0.05 and can't exceed 1: from 0.9, the
        // wheel must reach 0.95 or more.
        Assert.InRange(before, 0.5f, 0.95f); // the credits scroll by themselves
        Touches.Wheel(list.ToScreen(list.Bounds.Center), new Vector2(0, 2));
        Game.Run(0.5f);
        Assert.InRange(credits.scrollRect.NormalizedPosition.Y, before + 0.05f, 1);
        Game.Run(5);
        Assert.InRange(credits.scrollRect.NormalizedPosition.Y, 0, before); // after some seconds they scroll by themselves again
    }

    [Fact]
    public void The_window_for_languages_fits_the_screen_with_any_number_of_languages()
    {
        // The entries are added before the window is composed, so that its layout has to make room
        // for them. Both corners of the close button must then lie within the height of the
        // screen.
        Localization.Instance.supportedLanguages.AddRange(Enumerable.Repeat(0, 10));
        var window = Game.Spawn(LanguagesWindow.Compose()).Get<LanguagesUI>()!;
        Menu.ShowWindow(window, hideOtherWindows: true);
        Game.Run(0.5f);
        var close = window.Owner.GetBelow<Button>().Single(static b => b.Owner.Name == "Close").Owner.Transform;
        Assert.InRange(close.ToScreen(close.Bounds.Max).Y, 0, Screen.Height);
        Assert.InRange(close.ToScreen(close.Bounds.Min).Y, 0, Screen.Height);
    }

    [Theory]
    [InlineData("en", false)]
    [InlineData("es", true)]
    public void Only_the_Spanish_privacy_window_shows_the_terms(string language, bool isShown)
    {
        Localization.Instance.SelectLanguage(language);
        Show<MenuWindow>(PrivacyWindow.Id);
        Assert.Equal(isShown, Scenes.FindAll<Label>().Any(static l => l.Owner.ActiveInScene && l.Text.Contains("condiciones")));
    }

    /// <summary>
    /// Escape closes a message, and also a question with a refusal. That is either an answer
    /// without an action, as in "Better not", or the separate argument refused. The list must
    /// contain a single "no" after three dialogs, since the first two run no action.
    /// </summary>
    [Fact]
    public void Escape_rejects_a_question_if_possible_and_closes_no_window_behind_it()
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

        // Neither answer counts as a refusal here, so Escape must leave the dialog open until one
        // is chosen. The last Back shows that Escape closes the settings once no dialog is in
        // front of them.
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

        // Waits before the key so that a window can finish opening, and afterwards so that it can
        // finish closing.
        void Back()
        {
            Game.Run(0.5f);
            Game.Press(Key.Escape);
            Game.Run(0.5f);
        }
    }

    /// <summary>
    /// Taps the first usable control with a label of exactly this text below it. First throws if
    /// there is none, so a missing or locked button fails the test here. The wait gives the window
    /// that follows time to appear.
    /// </summary>
    private void Press(string text)
    {
        // Hidden windows also contain buttons with these texts, so only controls that can be used count.
        var control = Scenes.FindAll<Control>()
            .First(c => c.IsInteractable && Canvas(c).Enabled && c.Owner.GetBelow<Label>().Any(l => l.Text == text));
        Game.Tap(control.Owner.Transform.WorldPosition);
        Game.Run(0.6f);
    }

    private static bool IsShown(string text) =>
        Scenes.FindAll<Label>().Any(l => l.Owner.ActiveInScene && Canvas(l).Enabled && l.Text == text);

    /// <summary>
    /// The exclamation mark checks nothing: a component without a canvas above it yields null, and
    /// the callers fail when they read Enabled.
    /// </summary>
    private static Canvas Canvas(Component shown) => shown.Owner.GetAbove<Canvas>()!;

    /// <summary>Replaces the placeholders for the makers' addresses, until it is disposed of.</summary>
    private sealed class RealAddresses : IDisposable
    {
        /// <summary>
        /// Read before the constructor's body calls Set, because field initialisers run first.
        /// Otherwise the test addresses would be saved as the placeholders.
        /// </summary>
        private readonly (string Policy, string Support, string Minors) _placeholders =
            (RuziDudaredov.KeysFile.PrivacyURL, RuziDudaredov.KeysFile.SupportMail, RuziDudaredov.KeysFile.MinorsSupportMail);

        internal RealAddresses() =>
            Set(("https://fernhallow.test/privacy", "help@fernhallow.test", "family@fernhallow.test"));

        public void Dispose() => Set(_placeholders);

        private static void Set((string Policy, string Support, string Minors) addresses) =>
            (RuziDudaredov.KeysFile.PrivacyURL, RuziDudaredov.KeysFile.SupportMail, RuziDudaredov.KeysFile.MinorsSupportMail) = addresses;
    }
}
