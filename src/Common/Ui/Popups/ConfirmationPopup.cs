/*
 * Adds a cancel button to the accept button of AlertPopup. Each press only runs the stored
 * callback, so that callback has to close the popup.
 */
namespace Fernhallow;

/// <summary>A popup with a question and two answers.</summary>
public sealed class ConfirmationPopup : AlertPopup
{
    private Action? _onCancelButton;

    public Button? _cancelButton { get; set; }
    public Label? cancelTitle { get; set; }

    public void SetOnCancel(Action? onCancel) => _onCancelButton = onCancel;

    public void OnCancelButton() => _onCancelButton?.Invoke();

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_cancelButton != null) _cancelButton.Clicked += OnCancelButton;
    }
}
