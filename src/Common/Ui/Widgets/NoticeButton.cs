namespace Fernhallow;

/// <summary>A round button over the village that bounces in a light, with a badge, while there is something to be had behind it.</summary>
public abstract class NoticeButton : Component
{
    private Control _button = null!; // set by Frame
    private bool _isBouncing;

    public SceneObject _NewBuildingNotification { get; } = Ui.Badge("!").Hidden();

    /// <summary>Light around the button, on and off with the badge.</summary>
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

    /// <summary>The button with its badge, in its light.</summary>
    internal SceneObject Frame(string name, RectLayout rect, SceneObject button)
    {
        _button = button.Button();
        var caption = button.Part("Caption");
        caption.Rect = caption.Rect with { Offset = caption.Rect.Offset - new Vector2(0, 9) }; // white letters, below the white ring
        return Ui.Container(name, rect, _OutlineImage, button.Holding(_NewBuildingNotification)).With(_BouncingEffect);
    }

    /// <summary>A lesson that locks the button silences it, too.</summary>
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
        // its white shape, which looks out all around
        ring.Get<Image>()!.Parameters = new SpriteParameters { { SpriteParameters.Flash, 1 } };
        return Ui.Container("Highlight", RectLayout.Center(250, 250), Ui.Image("fx-glow", RectLayout.Fill()), ring);
    }
}
