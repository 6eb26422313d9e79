namespace Fernhallow;

/// <summary>
/// Composes <see cref="PrivacyUI"/>, with all choices about the player's privacy. Players can always open it and take each choice back.
/// </summary>
internal static class PrivacyWindow
{
    internal const string Id = "Privacy";

    /// <summary>
    /// Width of the picture on the left. The choices fill the rest of the window, so their middle lies half this width further right.
    /// </summary>
    private const float ImageWidth = 340;
    private const float Middle = ImageWidth / 2;
    private const float Width = 900 + ImageWidth;
    private const float Height = 630;

    /// <summary>Key of the text below the switch. It says what the switch does in this copy of the game.</summary>
    private static string ReasonKey => (AnalyticsSender.IsOn, CCPA.IsChild) switch
    {
        (true, true) => "Privacy_Child",
        (true, false) => "Privacy_Account",
        (false, true) => "Privacy_ChildUncounted",
        (false, false) => "Privacy_AccountUncounted",
    };

    internal static SceneObject Compose()
    {
        var adSettings = LinkButton("Privacy_Films");
        var sale = LinkButton("Privacy_Sale");
        var aboutLinks = Ui.Text(Ui.Key("Privacy_Gifts"), RectLayout.Center(812, 34, Middle, -98), 22);
        var privacy = new ShowCCPAOrUMP { _privacyOptionsButton = adSettings, _doNotSellMyDataButton = sale };
        adSettings.Button().Clicked += privacy.OpenPrivacyOptionsSettings;
        sale.Button().Clicked += ShowCCPAOrUMP.OpenDoNotSellMyDataSettings;

        var choices = new SetPrivacyPreferences();
        PrivacyUI window = null!;
        var counting = Ui.Toggle(Ui.Key(AnalyticsSender.IsOn ? "Privacy_Count" : "Privacy_Allow"), true,
            isOn => SetAnalytics(choices, isOn, window.Refresh), RectLayout.Row(1, 70, -112, 84 + ImageWidth, 60));
        var why = Ui.Text(Ui.Key(ReasonKey), RectLayout.Row(1, 56, -184, 158 + ImageWidth, 74), 22, align: TextAlign.Left);

        var age = Ui.Text("", RectLayout.Center(110, 50, Middle + 170, -10), 34, FontWeight.ExtraBold);
        var slider = Ui.Slider(0, 0, AgeGate.Oldest, static _ => { }, RectLayout.Center(330, 44, Middle - 36, -10), wholeNumbers: true);
        var ok = Ui.TextButton(Ui.Key("GenericOk"), null, RectLayout.Center(130, 74, Middle + 312, -11), ButtonStyle.Secondary);
        var terms = Ui.Text("", RectLayout.Row(0, 26, 36, 60 + ImageWidth, 60), 18).Hidden();
        var gate = new AgeGate { ageTxt = age.Label(), ageSlider = slider.Get<Slider>()!, okButton = ok, tos = terms };
        ok.Button().Clicked += gate.SetAge;

        var page = new GoToWebsite();
        var policy = LinkButton("Privacy_Policy");
        policy.Button().Clicked += () => page.Go_to_website(RuziDudaredov.KeysFile.PrivacyURL);
        policy.Active = ExternalLinks.IsReal(RuziDudaredov.KeysFile.PrivacyURL);
        var deletion = LinkButton("Cloud_Delete");
        deletion.Button().Clicked += CopyDeletion.Ask;
        var links = new[] { policy, adSettings, sale, deletion };
        var panels = Ui.Container("Panels", Panels(0));
        window = new PrivacyUI
        {
            Refresh = () =>
            {
                privacy.Refresh();
                deletion.Active = CopyDeletion.IsPossible;
                panels.Rect = Panels(links.Any(static l => l.Active) ? 0 : -64);
                aboutLinks.Active = sale.Active || deletion.Active; // the text explains one of these buttons, which never appear together
                aboutLinks.Get<LocalizeZeltTextUI>()!.Show(sale.Active ? "Privacy_Gifts" : "Privacy_Copy");
                counting.Get<Toggle>()!.SetQuietly(!CCPA.isMinor());
                counting.Get<Toggle>()!.Interactable = !CCPA.IsChild;
                why.Get<LocalizeZeltTextUI>()!.Show(ReasonKey);
            },
        };
        window.OnStartShowAnimation += () =>
        {
            window.Refresh();
            gate.ShowTerms();
            terms.Label().Text = policy.Active ? Localization.Get("Privacy_Terms", RuziDudaredov.KeysFile.PrivacyURL) : "";
            gate.ageSlider.Value = Math.Clamp(Preferences.GetInt(CCPA.AgeKey), 0, AgeGate.Oldest);
        };
        return Ui.WindowCanvas(window, Id, Ui.Window(Ui.Key("Privacy_Title"), Width, Height, Ui.GoBack,
            Ui.View(RectLayout.At(0, 0.5f, 318, 440, 44, -14), Ui.Meadow(
                Ui.Image("privacy-globe", RectLayout.At(0.5f, 0, 270, 270, 0, 34)))),
            panels.Holding(
                Ui.Inset(RectLayout.Center(812, 148, Middle, 136)),
                counting,
                why,
                Ui.Inset(RectLayout.Center(812, 112, Middle, -10)),
                Ui.Text(Ui.Key("Privacy_Age"), RectLayout.Center(150, 40, Middle - 320, -8), 26),
                slider,
                age,
                ok),
            aboutLinks,
            Ui.Row(RectLayout.Row(0, 100, 84, 50 + ImageWidth, 50), 20, links),
            terms).With(privacy, choices, gate, page), order: 130);
    }

    /// <summary>
    /// Turns analytics on or off. Accounts don't work without analytics, so a player with an account is asked whether to sign out. Players
    /// who don't allow the sale of their data have no analytics either, so they are asked which choice is valid.
    /// </summary>
    /// <param name="refresh">Shows the valid choice again.</param>
    private static void SetAnalytics(SetPrivacyPreferences choices, bool isOn, Action refresh)
    {
        if (isOn && CCPA.isCCPA())
        {
            Dialogs.Ask(Ui.Key("Privacy_Title"), Ui.Key("Privacy_SaleOrTick"),
                (Ui.Key("Privacy_Tick"), Allow), (Ui.Key("Privacy_Sale"), refresh), refused: refresh);
            return;
        }
        if (isOn)
        {
            Allow();
            return;
        }
        var (isSignedIn, isGuest) = (CloudUtils.IsUserAlreadyLogged(), CloudDataView.IsGuest);
        choices.DisableGDPRTracking();
        if (!isSignedIn) return;
        Dialogs.Ask(Ui.Key("Settings_Account"), Ui.Key("Privacy_Rests"),
            (Ui.Key("Account_SignOut"), () => CloudDataView.SignOut(isGuest, FirebaseManager.Instance.SignOut)),
            (Ui.Key("Privacy_LetRest"), null));

        void Allow()
        {
            choices.EnableGDPRTracking();
            choices.EnableCCPATracking();
        }
    }

    /// <param name="y">Height of the panels above their usual place. Without buttons below them, they stand lower.</param>
    private static RectLayout Panels(float y) => RectLayout.Center(Width, Height, 0, y);

    private static SceneObject LinkButton(string words) =>
    Ui.TextButton(Ui.Key(words), null, RectLayout.Center(260, 92), ButtonStyle.Secondary);
}
