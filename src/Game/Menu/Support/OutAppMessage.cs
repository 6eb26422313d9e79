namespace Fernhallow;

/// <summary>
/// Popup with a warning that something opens outside the game. Each answer closes the popup for good. The back key closes only the popup,
/// and no window below it.
/// </summary>
public sealed class OutAppMessage : Component
{
    private Action? callback;
    private string url = "";

    public required Label title { get; init; }
    public required Label message { get; init; }
    public required Button acceptButton { get; init; }
    public IReadOnlyList<Button> closeButtons { get; init; } = [];

    /// <summary>Sets the texts, and the address that opens when the player accepts.</summary>
    /// <param name="titleString">New title, or an empty text to keep the present one.</param>
    public void SetMessage(string messageString, string urlString, Action? acceptCallback = null, string titleString = "")
    {
        Show(messageString, acceptCallback, titleString, OnAccept);
        url = urlString;
    }

    public void SetMessageSimple(string messageString, Action? acceptCallback = null, string titleString = "") =>
        Show(messageString, acceptCallback, titleString, OnAcceptSimple);

    public void OnAccept()
    {
        Owner.Active = false;
        ExternalLinks.Open(url, url);
        Owner.Destroy();
        callback?.Invoke();
    }

    public void OnAcceptSimple()
    {
        callback?.Invoke();
        OnCancel();
    }

    public void OnCancel()
    {
        Owner.Active = false;
        Owner.Destroy();
    }

    protected override void OnCreated()
    {
        foreach (var button in closeButtons) button.Clicked += OnCancel;
    }

    protected override void OnEnabled()
    {
        PopupNavigationController.AllowBackButton = false;
        GameStates.Enter(GameState.Modal, this);
        Keys.AddBackHandler(BackKeyHandler.Priority, OnBack);
    }

    protected override void OnDisabled()
    {
        PopupNavigationController.AllowBackButton = true;
        Keys.RemoveBackHandler(OnBack);
    }

    private bool OnBack()
    {
        OnCancel();
        return true;
    }

    private void Show(string text, Action? acceptCallback, string titleString, Action accept)
    {
        acceptButton.ClearListeners();
        acceptButton.Clicked += accept;
        callback = acceptCallback;
        message.Text = text;
        if (titleString.Length > 0) title.Text = titleString;
    }
}
