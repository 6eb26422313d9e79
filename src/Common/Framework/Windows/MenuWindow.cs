namespace Fernhallow;

/// <summary>A window of the scene. While it is hidden, only its canvas is disabled, so its event subscriptions continue.</summary>
public class MenuWindow : MenuBase
{
    /// <summary>Whether a restart would lose what the player does in this window, such as typing a name.</summary>
    public bool HoldsUnsavedWork { get; init; }

    public int SortingOrder
    {
        get => myCanvas?.Order ?? 0;
        set
        {
            if (myCanvas != null) myCanvas.Order = value;
        }
    }

    public int SortingLayerId => myCanvas?.SortingLayerId ?? 0;

    public override void Initialize()
    {
        if (Initialized) return;
        myCanvas ??= Owner.Get<Canvas>();
        if (myCanvas != null) myCanvas.Enabled = false;
        myCanvasGroup.Interactable = false;
        TargetRectTransform.Scale = Vector2.Zero;
        menuShowingPosition = TargetRectTransform.Position;
        if (backgroundCanvasGroup != null) backgroundCanvasGroup.Opacity = 0;
        Initialized = true;
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        IsShowRequested = true;
        Owner.Active = true;
        if (myCanvas != null) myCanvas.Enabled = true;
        Tweens.Kill(Owner);
        myCanvasGroup.Interactable = true; // before the events are raised, because a subscriber may select a text field
        ShowAnimation(animationTime, animationType, showDelay, OnComplete);
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        IsShowRequested = false;
        Tweens.Kill(Owner);
        HideAnimation(animationTime, animationType, OnComplete);
        myCanvasGroup.Interactable = false;
        // Otherwise a text field in the hidden window would still receive keys.
        if (EventSystem.Selected?.GetAbove<MenuWindow>() == this) EventSystem.Selected = null;
    }

    protected override void OnCreated() => Initialize();
}
