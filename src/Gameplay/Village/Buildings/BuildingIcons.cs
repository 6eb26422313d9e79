namespace Fernhallow;

/// <summary>
/// Canvas for the bubbles and icons over a building. The canvas is disabled while all of them are hidden, in photo mode, and while a
/// character speaks in a dialogue.
/// </summary>
public sealed class BuildingIcons : Component
{
    /// <summary>Pixels of the canvas per unit of the world.</summary>
    public const float PixelsPerUnit = 150;

    private Canvas _canvas = null!; // set in OnCreated

    public void Show(SceneObject? icon, bool shown)
    {
        if (icon == null) return;
        icon.Active = shown;
        Refresh();
    }

    /// <summary>
    /// Shows or hides the hand that points at the building. A visible hand is drawn above the countdowns of other buildings.
    /// </summary>
    public void ShowHand(SceneObject? hand, bool shown)
    {
        Show(hand, shown);
        if (_canvas != null) _canvas.Order = shown ? 1 : 0;
    }

    /// <summary>Shows an icon and lets it grow from nothing to full size.</summary>
    public void PopUp(SceneObject icon, float seconds)
    {
        Tweens.Kill(icon.Transform);
        icon.Transform.Scale = Vector2.Zero;
        Show(icon, true);
        icon.Transform.ScaleTo(1, seconds).With(Ease.Linear);
    }

    protected override void OnCreated()
    {
        _canvas = Require<Canvas>();
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnScreenshotEvent, () => ScreenshotUI.OnScreenshotEvent -= OnScreenshotEvent);
        Listen(() => StoryMode.OnTalk += Refresh, () => StoryMode.OnTalk -= Refresh);
        Refresh();
    }

    private void OnScreenshotEvent(bool isActive) => Refresh();

    private void Refresh()
    {
        if (_canvas == null) return;
        var any = false;
        foreach (var child in Owner.Children) any |= child.Active;
        _canvas.Enabled = any && !GameStates.Is(GameState.Photo) && !StoryMode.HidesIcons;
    }
}
