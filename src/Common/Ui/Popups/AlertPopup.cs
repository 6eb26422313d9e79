namespace Fernhallow;

/// <summary>A popup with a message and one button. The button's callback has to close the popup.</summary>
public class AlertPopup : NavigationItem
{
    private Action? _onAcceptButton;

    public Button? _acceptButton { get; set; }
    public Label? title { get; set; }
    public Label? message { get; set; }
    public Label? acceptTitle { get; set; }

    public void SetOnAccept(Action? onAccept) => _onAcceptButton = onAccept;

    public void OnAcceptButton() => _onAcceptButton?.Invoke();

    protected override void OnStarted()
    {
        if (_acceptButton != null) _acceptButton.Clicked += OnAcceptButton;
        else Log.Warning("No Accept button attached to " + this);
    }
}
