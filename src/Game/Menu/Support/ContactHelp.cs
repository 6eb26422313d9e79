namespace Fernhallow;

/// <summary>Topic of a mail to the support.</summary>
public enum EInquiryHelp
{
    None,
    Bug,
    Purchase,
    Suggestion,
    Other,
}

/// <summary>Opens a mail to the support. The mail already contains the data by which the support finds the player.</summary>
public sealed class ContactHelp : Component
{
    private const string Notice = "Popups/OutAppMessage";

    public Label? userIDText { get; set; }
    public Label? gameVersionText { get; set; }

    /// <summary>Shows the support team's mail address for players of this age.</summary>
    public Label? mailTitle { get; set; }
    public EInquiryHelp inquiryType { get; set; }

    /// <summary>Button that opens the mail. Hidden if there is no mail address for this player.</summary>
    public Button? helpButton { get; set; }
    public string SupportMail { get; set; } = RuziDudaredov.KeysFile.SupportMail;
    public string MinorsSupportMail { get; set; } = RuziDudaredov.KeysFile.MinorsSupportMail;

    /// <summary>
    /// Link that opens a mail with address, subject and text. The "@" is not escaped, because mail programs would reject the address.
    /// </summary>
    internal string MailLink => $"mailto:{string.Join('@', Address.Split('@').Select(Uri.EscapeDataString))}"
        + $"?subject={Uri.EscapeDataString(Subject)}&body={Uri.EscapeDataString(Body)}";

    /// <summary>Whether there is a mail address for this player.</summary>
    internal bool HasAddress => ExternalLinks.IsReal(Address);

    private string Address => CCPA.isMinor() ? MinorsSupportMail : SupportMail;

    private string Subject =>
        $"{App.ProductName} - :{App.Version}{(inquiryType == EInquiryHelp.None ? "" : " - " + inquiryType.ToString().ToUpperInvariant())}";

    private static string Body => string.Join("\r\n",
        Localization.Get("Help_MailFacts").Replace('’', '\''), // mails to the support contain only straight apostrophes
        "",
        $"System: {App.DeviceModel} - {App.OSDescription}",
        $"Language: {LanguageDetect.GetISODevice()}::{LanguageDetect.GetISODetected()}::{Preferences.GetText(Localization.LanguageKey)}",
        $"Battery Level: {NumberText.Of(App.Battery * 100)}{(Preferences.GetInt(CCPA.AgeKey) < CCPA.AdultAge ? " -" : " +")}",
        $"Memory: {App.MemoryMegabytes}{TimeTravelerController.Mark}",
        "",
        Localization.Get("Help_MailSpam"));

    /// <summary>
    /// The device's ID without hyphens. Its characters are rearranged, always in the same way. Players can read it out or type it.
    /// </summary>
    public static string UserID(string device)
    {
        var (remaining, id) = (device.ToList(), "");
        for (var i = 0; remaining.Count > 0; i++)
        {
            var at = i % remaining.Count;
            if (remaining[at] != '-') id += remaining[at];
            remaining.RemoveAt(at);
        }
        return id;
    }

    public void SetInquiry(EInquiryHelp inquiry) => inquiryType = inquiry;

    /// <summary>
    /// Opens the mail. Children, and players who have turned off analytics, first see a warning that the mail leads out of the game.
    /// </summary>
    public void SendEmail()
    {
        if (CCPA.isMinor()) ShowOutAppPopup();
        else SendMailTo();
    }

    public void ShowOutAppPopup()
    {
        if (Resources.Load<Template>(Notice)?.Instantiate() is not { } popup) SendMailTo();
        else if (popup.Get<OutAppMessage>() is { } message)
        {
            message.SetMessageSimple(
                Localization.Get(CCPA.IsChild ? "OutApp_Text" : "OutApp_Adult"), SendMailTo, Localization.Get("OutApp_Title"));
        }
        else if (popup.Get<OutOfAppPopup>() is { } panel) panel.Show(SendMailTo);
        else SendMailTo();
    }

    public void SendMailTo() => ExternalLinks.Open(MailLink, Address);

    protected override void OnStarted()
    {
        userIDText?.Text = "ID: " + UserID(App.DeviceId);
        gameVersionText?.Text = App.Version;
        helpButton?.Clicked += SendEmail;
    }

    protected override void OnEnabled() => Refresh();

    /// <summary>Updates the address, which depends on the player's age and choices.</summary>
    internal void Refresh()
    {
        helpButton?.Owner.Active = HasAddress;
        mailTitle?.Text = Address;
    }
}
