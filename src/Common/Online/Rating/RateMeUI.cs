namespace Fernhallow;

/// <summary>The popup that asks the player to rate the game.</summary>
public sealed class RateMeUI : ModalWithClosePopup
{
    public Button RemindMeLaterButton { get; set; } = null!;
    public Button RateItButton { get; set; } = null!;
    public Button DontShowAgainButton { get; set; } = null!;

    /// <summary>Opens the same page as <see cref="RateItButton"/>. Null in popups without this button.</summary>
    public Button? LeaveFeedback { get; set; }
}
