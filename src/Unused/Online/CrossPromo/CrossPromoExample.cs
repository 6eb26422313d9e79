/*
 * Adds a row of buttons to its owner when it is created, each of which asks CrossPromoManager for
 * one kind of advertisement and passes the animation as a direction.
 */
namespace Fernhallow;

/// <summary>Test buttons that show an advertisement for another game, each in a different place.</summary>
public sealed class CrossPromoExample : Component
{
    /// <summary>Whether the rectangular advertisement appears with an animation.</summary>
    public bool PopsRectangle { get; init; } = true;

    protected override void OnCreated() => Owner.Children.Add([
        Show("Banner", static g => g.ShowBanner(CrossPromoManager.AdDirection.None)),
        Show("Banner falls", static g => g.ShowBanner(CrossPromoManager.AdDirection.Top)),
        Show("Icon", static g => g.ShowIcon(CrossPromoManager.AdDirection.None)),
        Show("Icon pops up", static g => g.ShowIcon(CrossPromoManager.AdDirection.Pop)),
        Show("Rectangle", g => g.ShowRectangle(PopsRectangle ? CrossPromoManager.AdDirection.Pop : CrossPromoManager.AdDirection.None)),
        Show("Popup", static g => g.ShowPopup(CrossPromoManager.AdDirection.None)),
        Show("Popup pops up", static g => g.ShowPopup(CrossPromoManager.AdDirection.Pop)),
        Show("Whole screen", static g => g.ShowFullscreen()),
    ]);

    /// <summary>
    /// The manager is looked up at each click, not when the button is made. Without one, the click
    /// does nothing. The result of the call is dropped, so a failed attempt isn't reported here.
    /// </summary>
    private static SceneObject Show(string name, Func<CrossPromoManager, bool> show) =>
        Ui.TextButton(name, () => _ = CrossPromoManager.Instance is { } games && show(games), RectLayout.Center(194, 84));
}
