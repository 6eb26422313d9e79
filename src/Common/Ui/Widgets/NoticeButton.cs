namespace Fernhallow;

/// <summary>A round button over the village. If there is something new behind it, it bounces and glows, and has a badge.</summary>
public abstract class NoticeButton : Component
{
    private Control _button = null!; // set by Frame
    private bool _isBouncing;

    public SceneObject _NewBuildingNotification { get; } = Ui.Badge("!").Hidden();

    /// <summary>The glow around the button. It is visible together with the badge.</summary>
    public SceneObject _OutlineImage { get; } = Light().Hidden();

    public BouncingJelly _BouncingEffect { get; } = new()
    {
        bounceHeight = 9,
        bounceDuration = 0.5f,
        SquashScale = new Vector2(1.02f, 0.97f),
        StretchScale = new Vector2(0.98f, 1.04f),
    };

    public void SetNewNotification(bool show)
    {
        _isBouncing = show;
        Show(show && _button.Interactable);
    }

    /// <summary>Builds the button with its badge and its glow.</summary>
    internal SceneObject Frame(string name, RectLayout rect, SceneObject button)
    {
        _button = button.Button();
        var caption = button.Part("Caption");
        // moves the white caption down, because it must not touch the white ring
        caption.Rect = caption.Rect with { Offset = caption.Rect.Offset - new Vector2(0, 9) };
        return Ui.Container(name, rect, _OutlineImage, button.Holding(_NewBuildingNotification)).With(_BouncingEffect);
    }

    /// <summary>Hides the badge and the glow while the button is disabled, for example by a tutorial.</summary>
    protected override void OnFrame()
    {
        if (_OutlineImage.Active != (_isBouncing && _button.Interactable)) Show(!_OutlineImage.Active);
    }

    private void Show(bool show)
    {
        _NewBuildingNotification.Active = _OutlineImage.Active = show;
        if (show) _BouncingEffect.ActivateBounciness();
        else _BouncingEffect.DeactivateBounciness();
    }

    private static SceneObject Light()
    {
        var ring = Ui.Image("ui-round-button", RectLayout.Center(144, 152));
        // This parameter makes the sprite white. The sprite is larger than the button, so it looks like a ring around the button.
        ring.Get<Image>()!.Parameters = new SpriteParameters { { SpriteParameters.Flash, 1 } };
        return Ui.Container("Highlight", RectLayout.Center(250, 250), Ui.Image("fx-glow", RectLayout.Fill()), ring);
    }
}
