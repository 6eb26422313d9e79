namespace Fernhallow;

/// <summary>The bubbles and icons over a building. Their canvas rests while none of them shows, while the village poses for a
/// picture, and while somebody speaks.</summary>
public sealed class BuildingIcons : Component
{
    /// <summary>Pixels of the signs for one unit of the world.</summary>
    public const float PixelsPerUnit = 150;

    private Canvas _canvas = null!; // set in OnCreated

    public void Show(SceneObject? icon, bool shown)
    {
        if (icon == null) return;
        icon.Active = shown;
        Refresh();
    }

    /// <summary>A hand that points at the building lies over the clocks of others.</summary>
    public void ShowHand(SceneObject? hand, bool shown)
    {
        Show(hand, shown);
        if (_canvas != null) _canvas.Order = shown ? 1 : 0;
    }

    /// <summary>Lets a sign grow from nothing.</summary>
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
        foreach (var sign in Owner.Children) any |= sign.Active;
        _canvas.Enabled = any && !GameStates.Is(GameState.Photo) && !StoryMode.HidesIcons;
    }
}
