namespace Fernhallow;

/// <summary>
/// Shows one of the three panels of the account window: to sign in, to register, or to see the account. While the window is closed, no
/// panel is active.
/// </summary>
public sealed class AuthViewController : Component
{
    public required SceneObject signInView { get; init; }
    public required SceneObject registerView { get; init; }
    public required SceneObject cloudDataView { get; init; }
    public required BalloonPanel Balloon { get; init; }

    /// <summary>The button in the settings that opens the account window.</summary>
    public Button? showLoginUIButton { get; set; }

    /// <summary>Whether the window is open and shows the player's account.</summary>
    public bool ShowsAccount => _isOpen && cloudDataView.Active;

    private MenuWindow Window => field ??= Require<MenuWindow>();
    private bool _isOpen;

    public void CheckLogged()
    {
        if (CloudUtils.IsUserAlreadyLogged()) Show(cloudDataView);
        else Show(registerView);
    }

    public void SwitchToSignInScreen() => Switch(signInView);

    public void SwitchToSignUpScreen() => Switch(registerView);

    public void SwitchToCloudDataView() => Switch(cloudDataView);

    protected override void OnEnabled()
    {
        showLoginUIButton ??= Scenes.Find<IHasAccountButton>(includeInactive: true)?.accountButton;
        Listen(showLoginUIButton, b => b.Clicked += CheckLogged, b => b.Clicked -= CheckLogged);
        Window.OnStartShowAnimation += Open;
        Window.OnStartHideAnimation += Leave;
        Window.OnFinishHideAnimation += Close;
    }

    protected override void OnDisabled()
    {
        Window.OnStartShowAnimation -= Open;
        Window.OnStartHideAnimation -= Leave;
        Window.OnFinishHideAnimation -= Close;
    }

    /// <summary>
    /// Changes the panel if the window is open. A request can finish after the window was closed, and must not activate a panel then.
    /// </summary>
    private void Switch(SceneObject panel)
    {
        if (_isOpen) Show(panel);
    }

    private void Show(SceneObject? panel)
    {
        foreach (var view in (SceneObject[])[signInView, registerView, cloudDataView])
        {
            if (view != panel) view.Active = false;
        }
        if (panel == null) return;
        Balloon.Show();
        panel.Active = true;
    }

    private void Open()
    {
        _isOpen = true;
        CloudManager.Wake();
        CheckLogged();
        if (cloudDataView.Active) Owner.Get<CloudDataView>()?.Refresh();
    }

    private void Leave() => _isOpen = false;

    private void Close()
    {
        if (!_isOpen) Show(null);
    }
}
