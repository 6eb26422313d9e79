namespace Fernhallow;

public enum UITransitionType
{
    /// <summary>The transition that the menu system uses by default.</summary>
    Default,
    ScaleChange,
    FromHiddenPosition,
}

public enum MenuReferenceType
{
    Id,
    DirectReference,
}

/// <summary>
/// Base of windows that appear and disappear with an animation. Events mark the beginning and the end of both animations.
/// </summary>
public abstract class MenuBase : Component
{
    /// <summary>
    /// An opacity that can't be seen. The background must not be completely transparent, so that it blocks touches from the first frame on.
    /// </summary>
    private const float InvisibleAlpha = 0.001f;

    public event Action? OnStartShowAnimation;
    public event Action? OnFinishShowAnimation;
    public event Action? OnStartHideAnimation;
    public event Action? OnFinishHideAnimation;

    /// <summary>Transition of the last <see cref="Show"/>. The next <see cref="Hide"/> uses it, too.</summary>
    public UITransitionType myEntryAnimation { get; set; }

    /// <summary>Object that is scaled and moved. By default the window's own object.</summary>
    public Transform TargetRectTransform { get => field ??= Owner.Transform; set; } = null!;

    public Canvas? myCanvas { get; set; }

    public Group myCanvasGroup { get => field ??= Owner.Get<Group>() ?? Owner.Add<Group>(); set; } = null!;

    /// <summary>Darkens everything behind the window.</summary>
    public Group? backgroundCanvasGroup { get; set; }
    public float backgroundTargetAlpha { get; set; } = 0.9f;
    public Vector2 menuShowingPosition { get; set; }
    public string ID { get; set; } = "WindowName";
    public Vector2 hiddenPositionOffset { get; set; } = new(0, -800);
    public bool Initialized { get; protected set; }

    public bool IsCanvasActive => myCanvas is { Enabled: true };

    public Vector2 windowHiddenPosition => menuShowingPosition + hiddenPositionOffset;

    /// <summary>
    /// Whether the window was last told to show itself, not to hide. If it is shown again during its hide animation, the end of this
    /// animation must not disable it.
    /// </summary>
    private protected bool IsShowRequested { get; set; }

    public abstract void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null);

    public abstract void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null);

    public abstract void Initialize();

    public virtual void HandleCompleteShowAnimation() => OnFinishShowAnimation.Raise();

    public virtual void HandleCompleteHideAnimation()
    {
        if (!IsShowRequested && myCanvas != null) myCanvas.Enabled = false;
        OnFinishHideAnimation.Raise();
    }

    private protected void ShowAnimation(float animationTime, UITransitionType animationType, float showDelay, Action? onComplete)
    {
        OnStartShowAnimation.Raise();
        myEntryAnimation = animationType;
        Fade(backgroundTargetAlpha, animationTime);
        var transform = TargetRectTransform;
        Tween? tween = null;
        if (animationType == UITransitionType.FromHiddenPosition)
        {
            transform.Scale = Vector2.One;
            transform.Position = windowHiddenPosition;
            if (animationTime >= 0) tween = transform.MoveTo(menuShowingPosition, animationTime, showDelay);
        }
        else if (animationType == UITransitionType.ScaleChange && animationTime >= 0)
        {
            transform.GrowthTween = tween = transform.ScaleTo(1, animationTime, showDelay);
        }
        tween?.With(Ease.OutBack).Unscaled().OnComplete(() =>
        {
            HandleCompleteShowAnimation();
            onComplete?.Invoke();
        });
    }

    private protected void HideAnimation(float animationTime, UITransitionType animationType, Action? onComplete)
    {
        OnStartHideAnimation.Raise();
        Fade(0, animationTime);
        var transform = TargetRectTransform;
        transform.GrowthTween = null;
        Tween? tween = null;
        if (animationType == UITransitionType.FromHiddenPosition)
        {
            transform.Position = menuShowingPosition;
            if (animationTime >= 0) tween = transform.MoveTo(windowHiddenPosition, animationTime);
        }
        else if (animationType == UITransitionType.ScaleChange && animationTime >= 0)
        {
            tween = transform.ScaleTo(0, animationTime);
        }
        tween?.With(Ease.InBack).Unscaled().OnComplete(() =>
        {
            HandleCompleteHideAnimation();
            onComplete?.Invoke();
        });
    }

    private void Fade(float opacity, float seconds)
    {
        if (backgroundCanvasGroup == null) return;
        if (backgroundCanvasGroup.Opacity <= 0) backgroundCanvasGroup.Opacity = InvisibleAlpha;
        if (seconds > 0) backgroundCanvasGroup.FadeTo(opacity, seconds).Unscaled();
        else backgroundCanvasGroup.Opacity = opacity;
    }
}
