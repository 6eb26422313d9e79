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

    internal static SceneObject Compose()
    {
        var adSettings = LinkButton("Privacy_Films");
        var sale = LinkButton("Privacy_Sale");
        var gifts = Ui.Text(Ui.Key("Privacy_Gifts"), RectLayout.Center(812, 34, Middle, -98), 22);
        var privacy = new ShowCCPAOrUMP { _privacyOptionsButton = adSettings, _doNotSellMyDataButton = sale };
        adSettings.Button().Clicked += privacy.OpenPrivacyOptionsSettings;
        sale.Button().Clicked += ShowCCPAOrUMP.OpenDoNotSellMyDataSettings;

        var choices = new SetPrivacyPreferences();
        var counting = Ui.Toggle(Ui.Key("Privacy_Count"), true, isOn => SetAnalytics(choices, isOn),
            RectLayout.Row(1, 70, -112, 84 + ImageWidth, 60));
        var why = Ui.Text(Ui.Key("Privacy_Account"), RectLayout.Row(1, 56, -184, 158 + ImageWidth, 74), 22, align: TextAlign.Left);

        var age = Ui.Text("", RectLayout.Center(110, 50, Middle + 170, -10), 34, FontWeight.ExtraBold);
        var slider = Ui.Slider(0, 0, AgeGate.Oldest, static _ => { }, RectLayout.Center(330, 44, Middle - 36, -10), wholeNumbers: true);
        var ok = Ui.TextButton(Ui.Key("GenericOk"), null, RectLayout.Center(130, 74, Middle + 312, -11), ButtonStyle.Secondary);
        var terms = Ui.Text("", RectLayout.Row(0, 26, 36, 60 + ImageWidth, 60), 18).Hidden();
        var gate = new AgeGate { ageTxt = age.Label(), ageSlider = slider.Get<Slider>()!, okButton = ok, tos = terms };
        ok.Button().Clicked += gate.SetAge;

        var page = new GoToWebsite();
        var policy = LinkButton("Privacy_Policy");
        policy.Button().Clicked += () => page.Go_to_website(RuziDudaredov.KeysFile.PrivacyURL);
        var window = new PrivacyUI
        {
            Refresh = () =>
            {
                privacy.Refresh();
                gifts.Active = sale.Active; // this text explains the button, so both are shown or hidden together
                counting.Get<Toggle>()!.SetQuietly(!CCPA.isMinor());
                counting.Get<Toggle>()!.Interactable = !CCPA.IsChild;
                why.Get<LocalizeZeltTextUI>()!.Show(CCPA.IsChild ? "Privacy_Child" : "Privacy_Account");
            },
        };
        window.OnStartShowAnimation += () =>
        {
            window.Refresh();
            gate.ShowTerms();
            terms.Label().Text = Localization.Get("Privacy_Terms", RuziDudaredov.KeysFile.PrivacyURL);
            gate.ageSlider.Value = Math.Clamp(Preferences.GetInt(CCPA.AgeKey), 0, AgeGate.Oldest);
        };
        return Ui.WindowCanvas(window, Id, Ui.Window(Ui.Key("Privacy_Title"), 900 + ImageWidth, 630, Ui.GoBack,
            Ui.View(RectLayout.At(0, 0.5f, 318, 440, 44, -14), Ui.Meadow(
                Ui.Image("privacy-globe", RectLayout.At(0.5f, 0, 270, 270, 0, 34)))),
            Ui.Inset(RectLayout.Center(812, 148, Middle, 136)),
            counting,
            why,
            Ui.Inset(RectLayout.Center(812, 112, Middle, -10)),
            Ui.Text(Ui.Key("Privacy_Age"), RectLayout.Center(150, 40, Middle - 320, -8), 26),
            slider,
            age,
            ok,
            gifts,
            Ui.Row(RectLayout.Row(0, 100, 84, 50 + ImageWidth, 50), 20, policy, adSettings, sale),
            terms).With(privacy, choices, gate, page), order: 130);
    }

    /// <summary>
    /// Turns analytics on or off. Accounts don't work without analytics, so a player with an account is asked whether to sign out.
    /// </summary>
    private static void SetAnalytics(SetPrivacyPreferences choices, bool isOn)
    {
        if (isOn)
        {
            choices.EnableGDPRTracking();
            choices.EnableCCPATracking();
            return;
        }
        var (isSignedIn, isGuest) = (CloudUtils.IsUserAlreadyLogged(), CloudDataView.IsGuest);
        choices.DisableGDPRTracking();
        if (!isSignedIn) return;
        Dialogs.Ask(Ui.Key("Settings_Account"), Ui.Key("Privacy_Rests"),
            (Ui.Key("Account_SignOut"), () => CloudDataView.SignOut(isGuest, FirebaseManager.Instance.SignOut)),
            (Ui.Key("Privacy_LetRest"), null));
    }

    private static SceneObject LinkButton(string words) =>
    Ui.TextButton(Ui.Key(words), null, RectLayout.Center(260, 92), ButtonStyle.Secondary);
}
