/*
 * Checks what the game reports about a player, and which privacy choices and texts it offers. The
 * constructor starts a headless game, registers its content and copies each event that Analytics
 * sends into _reportedEvents, where the tests look for names and values. Most of the state is
 * static, such as the preferences, the opt-outs and the catalogue, so a test sets what it needs
 * before it calls the code. Windows and components are spawned directly, without the menu.
 */
namespace Fernhallow.Tests;

public sealed class PrivacyTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<(string Name, Dictionary<string, object> Values)> _reportedEvents = [];

    public PrivacyTests()
    {
        GameSetup.RegisterContent();
        // ToDictionary throws on a repeated name, so an event that contains the same value twice
        // doesn't go unnoticed.
        Analytics.EventSent += (name, values) => _reportedEvents.Add((name, values.ToDictionary(static v => v.Name, static v => v.Value)));
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Children end at 15, and a player of unknown age isn't treated as one. CCPA.isMinor is also
    /// true for a player of 40 with either opt-out, so it tells whether to stay silent rather than
    /// how old somebody is.
    /// </summary>
    [Theory]
    [InlineData(15, 0, 0, true)]
    [InlineData(16, 0, 0, false)]
    [InlineData(null, 0, 0, false)]
    [InlineData(40, 1, 0, true)]
    [InlineData(40, 0, 1, true)]
    public void Analytics_report_nothing_about_children_and_players_who_have_opted_out(int? age, int gdprOut, int ccpaOut, bool isSilent)
    {
        if (age != null) Preferences.Set("PlayerAge", age.Value);
        Preferences.Set("GDPROut", gdprOut);
        Preferences.Set("CCPAOut", ccpaOut);
        ZVAnalyticsAdapter.SendEvent("Walk", new Dictionary<string, object> { [""] = 1, ["far"] = true, ["steps"] = 2.5 });
        Assert.Equal(isSilent, CCPA.isMinor());
        if (isSilent) Assert.Empty(_reportedEvents);
        else
        {
            var (name, values) = Assert.Single(_reportedEvents);
            Assert.Equal("Walk", name);
            // The three common values come first. Of the three passed in, the one without a name
            // is dropped, and the others arrive as text: true as "True" and 2.5 as "2.5".
            Assert.Equal(["timeStamp", "Level", "userID", "far", "steps"], values.Keys);
            Assert.Equal(("True", "2.5"), ((string)values["far"], (string)values["steps"]));
        }
    }

    /// <summary>
    /// Ages above 65 are stored as 65, though the slider goes up to 80. The event and the
    /// collection of data start at 16: 15 is saved, but nothing is reported.
    /// </summary>
    [Theory]
    [InlineData(70f, 65, "AgeGate_Set")]
    [InlineData(1f, 1, null)]
    [InlineData(16f, 16, "AgeGate_Set")]
    [InlineData(15f, 15, null)]
    public void The_age_slider_saves_the_age_but_does_not_enable_analytics_after_an_opt_out(float value, int stored, string? reportedEvent)
    {
        var slider = new Slider { Min = 0, Max = 80 };
        var gate = new AgeGate
        { ageTxt = new Label(), ageSlider = slider, okButton = new SceneObject("OK"), tos = new SceneObject("Terms") };
        _game.Spawn(new SceneObject("Gate") { Components = { slider, gate } });
        // Lets the components start before the slider is moved.
        _game.Step();
        slider.Value = value;
        gate.SetAge();
        Assert.Equal(stored, Preferences.GetInt("PlayerAge"));
        // An empty list gives a default tuple, whose Name is null, which is what the silent cases
        // expect. SingleOrDefault throws if the age was reported twice.
        Assert.Equal(reportedEvent, _reportedEvents.SingleOrDefault().Name);
        Assert.Equal(value > 15, FirebaseManager.CollectsData);

        CCPA.GDPROptOut(true);
        // Confirms the same age again after the opt-out; even 70 and 16 must not switch the
        // collection back on.
        gate.SetAge();
        Assert.False(FirebaseManager.CollectsData);
    }

    [Theory]
    [InlineData("{}", "nothing leaves the computer by itself", "Allow accounts and the balloon post")]
    [InlineData("""{"identity":"https://accounts.example"}""", "It uses the internet", "Allow accounts and the balloon post")]
    [InlineData("""{"events":"https://events.example"}""", "It counts how often things are used", "Count what I use, to make the game better")]
    public void The_texts_about_privacy_say_what_this_copy_of_the_game_reports(string services, string notice, string choice)
    {
        // The file has to exist before Reload reads it, and the texts are only made after that. An
        // address for identity changes the notice but not the wording of the tick; an address for
        // events changes both.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), services);
        ServiceAddresses.Reload();
        PrivacyQuestions.Add();
        var popup = Resources.Load<Template>("Start/Privacy")!.Instantiate()!;
        popup.Get<GDPRPopUp>()!.SetGDPRStatus(true);
        Assert.Contains(popup.GetBelow<Label>(), l => l.Text.Contains(notice, StringComparison.Ordinal));
        Assert.Contains(_game.Spawn(PrivacyWindow.Compose()).GetBelow<Label>(), l => l.Text == choice);
    }

    /// <summary>
    /// An adult who has answered the question about ads gets the options, even with USD. Without an
    /// answer, the button against selling data appears if no currency is known or for a tester, but
    /// not for EUR alone. A child of 9 gets neither, whatever else is set.
    /// </summary>
    [Theory]
    [InlineData(30, false, "nan", 0, false, true)]
    [InlineData(30, false, "EUR", 0, false, false)]
    [InlineData(30, false, "EUR", 1, false, true)]
    [InlineData(30, true, "USD", 0, true, false)]
    [InlineData(9, true, "USD", 1, false, false)]
    public void The_settings_offer_only_the_privacy_choice_that_applies_to_the_player(
        int age, bool hasAnswered, string currency, int isTester, bool showsOptions, bool showsDoNotSell)
    {
        Preferences.Set("PlayerAge", age);
        if (hasAnswered) AdConsent.Answer(agrees: false);
        // "nan" stands for a currency that was never stored, so the preference stays unset.
        if (currency != "nan") Preferences.Set("CountryCurrencyCode", currency);
        Preferences.Set("IsQAPlaying", isTester);
        var (options, doNotSell) = (new SceneObject("Options"), new SceneObject("Do not sell"));
        _game.Spawn(new SceneObject("Privacy")
        { Components = { new ShowCCPAOrUMP { _privacyOptionsButton = options, _doNotSellMyDataButton = doNotSell } } });
        // No step is run after Spawn, so the buttons must already be right when the object enters
        // the scene.
        Assert.Equal((showsOptions, showsDoNotSell), (options.Active, doNotSell.Active));
    }

    [Fact]
    public void The_question_about_selling_data_contains_the_address_of_the_policy()
    {
        ShowCCPAOrUMP.OpenDoNotSellMyDataSettings();
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text.Contains("Privacy Policy " + RuziDudaredov.KeysFile.PrivacyURL));
    }

    /// <summary>
    /// The argument false means that tracking isn't allowed, so isCCPA becomes true. That has to
    /// hold before the player confirms anything, whereas the request to quit waits for the only
    /// button, which disappears with its window.
    /// </summary>
    [Fact]
    public void An_opt_out_is_saved_at_once_and_its_confirmation_quits_the_game()
    {
        ShowCCPAOrUMP.SetCCPATracking(false);
        _game.Step();
        Assert.True(CCPA.isCCPA());
        Assert.False(Loop.QuitRequested);
        Assert.Contains(Scenes.FindAll<Label>(), static l =>
            l.Text == "In order to apply your privacy choices, the game will now reset.\n" + Localization.Get("Closing_Safe"));
        var ok = Assert.Single(Scenes.FindAll<Button>());
        _game.Tap(ok.Owner.Transform.WorldPosition);
        Assert.True(Loop.QuitRequested);
        Assert.Empty(Scenes.FindAll<Button>());
    }

    [Fact]
    public void A_purchase_is_reported_with_its_price_in_dollars_and_its_order_id()
    {
        ZVAnalyticsAdapter.Catalogue = [new CatalogueItem("gems", 5, 4.989m)];
        // The order ID lies three levels deep: Payload is a string of JSON, and its json is again
        // a string of JSON. Hence the backslashes, which double and add one at each level.
        var receipt = """{"Payload":"{\"json\":\"{\\\"orderId\\\":\\\"A-1\\\"}\"}"}""";
        var product = new PurchasedProduct("gems", "org.gems", new string('9', 120), "EUR", 4.125m, receipt);
        ZVAnalyticsAdapter.TrackPurchasedProductEvent(product);
        // An unknown product without a usable receipt is still reported, but with a revenue of 0
        // and no order ID.
        ZVAnalyticsAdapter.TrackPurchasedProductEvent(product with { Id = "unknown", Receipt = "none" });
        _game.Expect("The receipt contains no order ID");
        var first = _reportedEvents[0].Values;
        // The revenue comes from the catalogue, 4.989 rounded to 4.99, and not from the price
        // paid. The half cent in 4.125 goes to the even digit, so 4.12 and not 4.13. The
        // transaction ID is cut from 120 characters to 99.
        Assert.Equal((4.99, 4.12, "A-1", 99),
            ((double)first["usd_revenue"], (double)first["cost"], (string)first["order_id"], ((string)first["transaction_id"]).Length));
        Assert.Equal(0.0, _reportedEvents[1].Values["usd_revenue"]);
        Assert.DoesNotContain("order_id", _reportedEvents[1].Values.Keys);
        // Both purchases count, but the unknown one adds nothing to the total: 4.99 + 0.
        Assert.Equal((2, "4.99"),
            (Preferences.GetInt(ZVAnalyticsAdapter.TotalPurchasesProp), Preferences.GetText(ZVAnalyticsAdapter.TotalSpendProp)));
    }

    [Fact]
    public void Price_tiers_and_conversion_values_stay_within_their_limits()
    {
        // Tiers 1 and 50 cost their number less one cent, and 51 is already five dollars dearer
        // than 50. Tiers outside the table, here 0 and 73, give 0 instead of an error.
        Assert.Equal([0, 0.99, 49.99, 54.99, 199.99, 0],
            new[] { 0, 1, 50, 51, 72, 73 }.Select(ZVAnalyticsAdapter.GetPriceByApplePriceTier));
        // The position is that of the last limit not above the value: 0.5 lies between 0 and 1 and
        // gives 0, while 300 stays at the last position, 2. A value below the first limit gives
        // -1.
        Assert.Equal([-1, 0, 0, 1, 2, 2],
            new[] { -1, 0, 0.5f, 1, 10, 300 }.Select(static v => SKANValueUpdater.GetPosition(v, [0, 1, 10])));
    }
}
