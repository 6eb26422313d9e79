namespace Fernhallow;

/// <summary>Shows the one privacy button in the settings that applies to this player. For some players there is none.</summary>
public sealed class ShowCCPAOrUMP : Component
{
    public required SceneObject _doNotSellMyDataButton { get; init; }
    public required SceneObject _privacyOptionsButton { get; init; }

    public void OpenPrivacyOptionsSettings() => AdConsent.ShowPrivacyOptions();

    public static void OpenDoNotSellMyDataSettings() => Dialogs.Ask(
        Ui.Key("CCPA_Heading"),
        Localization.Get("CCPA_Body", RuziDudaredov.KeysFile.PrivacyURL),
        (Ui.Key("GDPR_OptOut"), static () => SetCCPATracking(false)),
        (Ui.Key("GDPR_Return"), static () => SetCCPATracking(true)));

    /// <summary>
    /// Saves the player's choice. If the player opts out, the game closes. Otherwise the services that are already running would continue.
    /// </summary>
    public static void SetCCPATracking(bool value)
    {
        CCPA.CCPAOptOut(!value);
        if (!value)
        {
            Dialogs.ShowMessage(
                "", $"{Localization.Get("Closing_App")}\n{Localization.Get("Closing_Safe")}", Ui.Key("Closing_Ok"), QuitApp);
        }
    }

    public static void QuitApp() => App.Quit();

    protected override void OnCreated() => Refresh();

    internal void Refresh()
    {
        var currency = Preferences.GetText("CountryCurrencyCode", "nan");
        var isTester = Preferences.GetInt("IsQAPlaying") == 1;
        Log.Info("CCPA " + currency);
        var isAsked = !CCPA.isMinor() && AdConsent.IsObtained;
        _privacyOptionsButton.Active = isAsked;
        _doNotSellMyDataButton.Active = !isAsked && !CCPA.isMinor() && (isTester || currency is "USD" or "nan");
    }
}
