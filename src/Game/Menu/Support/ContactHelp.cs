namespace Fernhallow;

/// <summary>What a mail to the support is about.</summary>
public enum EInquiryHelp
{
    None,
    Bug,
    Purchase,
    Suggestion,
    Other,
}

/// <summary>Shows the facts by which the support finds a player, and opens a mail that already holds them.</summary>
public sealed class ContactHelp : Component
{
    private const string Notice = "Popups/OutAppMessage";

    public Label? userIDText { get; set; }
    public Label? gameVersionText { get; set; }

    /// <summary>Shows the address that answers this player.</summary>
    public Label? mailTitle { get; set; }
    public EInquiryHelp inquiryType { get; set; }

    /// <summary>Hidden when there is nobody to write to.</summary>
    public Button? helpButton { get; set; }
    public string SupportMail { get; set; } = RuziDudaredov.KeysFile.SupportMail;
    public string MinorsSupportMail { get; set; } = RuziDudaredov.KeysFile.MinorsSupportMail;

    /// <summary>Opens the mail, its facts filled in. An escaped "@" would be no address.</summary>
    internal string MailLink => $"mailto:{string.Join('@', Address.Split('@').Select(Uri.EscapeDataString))}"
        + $"?subject={Uri.EscapeDataString(Subject)}&body={Uri.EscapeDataString(Body)}";

    private string Address => CCPA.isMinor() ? MinorsSupportMail : SupportMail;

    private string Subject =>
        $"{App.ProductName} - :{App.Version}{(inquiryType == EInquiryHelp.None ? "" : " - " + inquiryType.ToString().ToUpperInvariant())}";

    private static string Body => string.Join("\r\n",
        Localization.Get("Help_MailFacts").Replace('’', '\''), // a typewriter's, as it always was in these mails
        "",
        $"System: {App.DeviceModel} - {App.OSDescription}",
        $"Language: {LanguageDetect.GetISODevice()}::{LanguageDetect.GetISODetected()}::{Preferences.GetText(Localization.LanguageKey)}",
        $"Battery Level: {NumberText.Of(App.Battery * 100)}{(Preferences.GetInt(CCPA.AgeKey) < CCPA.AdultAge ? " -" : " +")}",
        $"Memory: {App.MemoryMegabytes}{TimeTravelerController.Mark}",
        "",
        Localization.Get("Help_MailSpam"));

    /// <summary>The device's id in a fixed disorder and without hyphens, to be read out and typed.</summary>
    public static string UserID(string device)
    {
        var (left, id) = (device.ToList(), "");
        for (var i = 0; left.Count > 0; i++)
        {
            var at = i % left.Count;
            if (left[at] != '-') id += left[at];
            left.RemoveAt(at);
        }
        return id;
    }

    public void SetInquiry(EInquiryHelp inquiry) => inquiryType = inquiry;

    /// <summary>Young players are told first that this leaves the game.</summary>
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

    /// <summary>Who answers depends on the age, which may have changed.</summary>
    internal void Refresh()
    {
        helpButton?.Owner.Active = Address.Length > 0;
        mailTitle?.Text = Address;
    }
}
