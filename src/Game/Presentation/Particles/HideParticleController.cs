/*
 * Switches a coin's picture off when a window starts to show and on again when it has finished, by
 * listening to the MenuController. With AlwaysHide this begins on enabling, otherwise with a call
 * of HideInUI.
 */
namespace Fernhallow.Presentation;

/// <summary>Hides a flying coin while a window opens over it.</summary>
public sealed class HideParticleController : Component
{
    private bool _listens;

    public required SceneObject _ResourceImage { get; init; }
    public bool AlwaysHide { get; set; }

    public void HideInUI()
    {
        // A second call must not subscribe twice, since OnDisabled unsubscribes once.
        if (_listens || MenuController.Instance.OrNull() is not { } menu) return;
        if (menu.IsShowingAnyWindow()) Hide();
        menu.OnStartShowWindow += Hide;
        menu.OnFinishShowWindow += Show;
        _listens = true;
    }

    protected override void OnEnabled()
    {
        if (AlwaysHide) HideInUI();
    }

    protected override void OnDisabled()
    {
        if (_listens && MenuController.Instance.OrNull() is { } menu)
        {
            menu.OnStartShowWindow -= Hide;
            menu.OnFinishShowWindow -= Show;
        }
        _listens = false;
        // Without this, a coin disabled while hidden would still be hidden at its next use.
        Show();
    }

    private void Hide() => _ResourceImage.Active = false;

    private void Show() => _ResourceImage.Active = true;
}
