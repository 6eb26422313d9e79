/*
 * Offers testers' actions as static methods that CheatMethodInvoker finds by the GUIDs in their
 * attributes, so changing a GUID breaks the codes that contain it. The methods check or adapt
 * their arguments and pass the work on to other classes. Input that fails a check goes to
 * ShowError and nothing else happens.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Commands that are available in every game of the studio.</summary>
[CheatClass("9D99A232-12D2-4E5C-B411-698E98A24CE7", "Contains the cheats for any Ruzidudaredov based game")]
public sealed class RuzidudaredovCheats : CheatDefinition
{
    private const int KeyLength = 6;

    [CheatMethod("C6189084-7BD0-4E3C-9FCC-7B7E8B67E6C4", "ñMakeTester: Snapshots, GodMode...", isInternal: true)]
    public static void OpenCheatsPopup()
    {
        Zelt.PopUp?.CloseAll();
        Zelt.CheatsManager?.OpenCheatsMenu();
    }

    /// <summary>
    /// A code has to supply both arguments, because a call through reflection with an argument
    /// array doesn't fill in the default of parameter.
    /// </summary>
    [CheatMethod("6C9C9D04-B4DB-47E5-8701-D0FB6A007882", "Run a cheat", isInternal: true)]
    public static void RunCheat(string cheat, string parameter = "") => HttpPasswordRequest.CallZeltCheat(cheat, parameter);

    [CheatMethod("BBA2DE0D-49D3-41B4-8624-6407988B71D5", "Subscribe a user to cheats system", isInternal: true)]
    public static void SubscribeUser(string email)
    {
        var address = email.ToLowerInvariant();
        // A bare name is completed with the mail domain: "QA1" has become "qa1" above and now gets
        // "@" and MailDomain. The check below therefore sees a full address in both cases.
        if (!address.Contains('@')) address += "@" + CheatsManager.MailDomain;
        if (PasswordController.IsValidEmail(address)) Zelt.CheatsManager?.SubscribeMe(address, false);
        else
        {
            ShowError($"SubscribeMe: Not subscribed (Invalid email address: {address})",
                $"ñEnrollTools - Invalid email address: {address}");
        }
    }

    [CheatMethod("FAAC838E-BC28-468F-9750-78F4275EDF6B", "Validate device to use cheats system", isInternal: true)]
    public static void VerifyUser(string key)
    {
        if (IsKey(key)) Zelt.CheatsManager?.VerifyMe(key);
        else ShowError("VerifyUser - Invalid key: " + key);
    }

    [CheatMethod("E0CDC787-6BB0-4C13-9543-D3C2858D0830", "Download Snapshot", isInternal: true)]
    public static void DownloadSnapshot(string key)
    {
        if (IsKey(key)) Zelt.CheatsManager?.DownloadSnapshot(key);
        else ShowError("DownloadSnapshot - Invalid key: " + key);
    }

    /// <summary>
    /// Each call toggles the display. The flag is inverted on the way: withCross = true while
    /// nothing is shown calls SetActive with true and OnlyPointers false.
    /// </summary>
    [CheatMethod("4EC3BB66-D2A3-46C4-B4E5-90176608AC5F", "Show touch points in screen. Param: With cross = true", isInternal: true)]
    public static void ShowPointers(bool withCross = false) =>
        PointerInput.SetActive(!PointerInput.IsShown, OnlyPointers: !withCross);

    [CheatMethod("4ED13DC3-8578-436B-B207-66BEDFF9606B", "Open CCPA Popup", isInternal: true)]
    public static void OpenCCPAPopup() => ShowCCPAOrUMP.OpenDoNotSellMyDataSettings();

    [CheatMethod("F306C6F4-969E-459F-86F0-293556639FA0", "Open GDPR Popup", isInternal: true)]
    public static void OpenGDPRPopup() => Dialogs.Ask(Ui.Key("GDPR_Heading"), Ui.Key("GDPR_Body"),
        (Ui.Key("GDPR_OptOut"), static () => SetGDPRTracking(false)), (Ui.Key("GDPR_Return"), static () => SetGDPRTracking(true)));

    [CheatMethod("0A97D69C-45AB-4A94-AEA8-93023DA4ACBC", "Open the films' TestSuite", isInternal: true)]
    public static void OpenMediationTestSuite() => AdsManager.OpenTestSuite();

    /// <summary>
    /// Accepts exactly six digits. NumberStyles.None refuses signs and blanks, so "012345" passes,
    /// but "+12345" fails although it has six characters too.
    /// </summary>
    private static bool IsKey(string key) =>
        key.Length == KeyLength && int.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out _);

    /// <summary>
    /// The log gets the text in logged if there is one; the toast and the listeners get reason in
    /// either case.
    /// </summary>
    private static void ShowError(string reason, string? logged = null)
    {
        Log.Error(logged ?? reason);
        Toast.Show(reason);
        CheatsManager.TriggerResultNotification(reason);
    }

    /// <summary>
    /// Saves the player's choice about tracking. After an opt-out the game quits, so that nothing is tracked until the next start.
    /// </summary>
    private static void SetGDPRTracking(bool value)
    {
        // The parameter says whether tracking is allowed, but GDPROptOut expects the opposite,
        // hence the negation. The choice is passed on before the message appears, because that
        // message leads to quitting.
        CCPA.GDPROptOut(!value);
        if (!value) Dialogs.ShowMessage("", Ui.Key("Closing_App"), Ui.Key("GenericOk"), ShowCCPAOrUMP.QuitApp);
    }
}
