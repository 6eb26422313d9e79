namespace Fernhallow;

/// <summary>A notice that something leads out of the game. It goes with the answer; the back key closes it and nothing else.</summary>
public sealed class OutAppMessage : Component
{
    private Action? callback;
    private string url = "";

    public required Label title { get; init; }
    public required Label message { get; init; }
    public required Button acceptButton { get; init; }
    public IReadOnlyList<Button> closeButtons { get; init; } = [];

    /// <summary>Accepting opens an address.</summary>
    /// <param name="titleString">Empty to keep the title that stands there.</param>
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
