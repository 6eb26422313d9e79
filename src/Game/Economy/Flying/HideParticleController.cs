namespace Fernhallow.Presentation;

/// <summary>Hides a flying coin while a window opens over it, or somebody speaks.</summary>
public sealed class HideParticleController : Component
{
    private bool _listens;
    private bool _isCovered;

    public required SceneObject _ResourceImage { get; init; }
    public bool AlwaysHide { get; set; }

    public void HideInUI()
    {
        if (_listens || MenuController.Instance.OrNull() is not { } menu) return;
        _isCovered = menu.IsShowingAnyWindow();
        Listen(menu, m => m.OnStartShowWindow += Hide, m => m.OnStartShowWindow -= Hide, whileEnabled: true);
        Listen(menu, m => m.OnFinishShowWindow += Show, m => m.OnFinishShowWindow -= Show, whileEnabled: true);
        _listens = true;
        Look();
    }

    protected override void OnEnabled()
    {
        if (AlwaysHide) HideInUI();
    }

    protected override void OnFrame()
    {
        if (_listens) Look();
    }

    protected override void OnDisabled()
    {
        _listens = _isCovered = false;
        _ResourceImage.Active = true;
    }

    private void Hide() => _isCovered = true;

    private void Show() => _isCovered = false;

    /// <summary>Nor does it fly across somebody's words, except in the first play, which tells of the first log and its coins.</summary>
    private void Look() => _ResourceImage.Active = !_isCovered && (!Play.Is(PlayMode.Story) || Play.Is(PlayMode.Taught));
}
