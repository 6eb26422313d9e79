namespace Fernhallow;

/// <summary>Asks whether the player likes to rate the game.</summary>
public sealed class RateMeUI : ModalWithClosePopup
{
    public Button RemindMeLaterButton { get; set; } = null!;
    public Button RateItButton { get; set; } = null!;
    public Button DontShowAgainButton { get; set; } = null!;

    /// <summary>Only some popups have it; it leads where rating does.</summary>
    public Button? LeaveFeedback { get; set; }
}
