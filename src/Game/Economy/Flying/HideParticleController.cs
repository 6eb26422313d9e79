namespace Fernhallow.Presentation;

/// <summary>Hides a flying coin while a window opens over it.</summary>
public sealed class HideParticleController : Component
{
    private bool _listens;

    public required SceneObject _ResourceImage { get; init; }
    public bool AlwaysHide { get; set; }

    public void HideInUI()
    {
        if (_listens || MenuController.Instance.OrNull() is not { } menu) return;
        if (menu.IsShowingAnyWindow()) Hide();
        Listen(menu, m => m.OnStartShowWindow += Hide, m => m.OnStartShowWindow -= Hide, whileEnabled: true);
        Listen(menu, m => m.OnFinishShowWindow += Show, m => m.OnFinishShowWindow -= Show, whileEnabled: true);
        _listens = true;
    }

    protected override void OnEnabled()
    {
        if (AlwaysHide) HideInUI();
    }

    protected override void OnDisabled()
    {
        _listens = false;
        Show();
    }

    private void Hide() => _ResourceImage.Active = false;

    private void Show() => _ResourceImage.Active = true;
}
