namespace Fernhallow;

/// <summary>A window of the scene. Hidden, it stays alive and subscribed; only its canvas is off.</summary>
public class MenuWindow : MenuBase
{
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
        myCanvasGroup.Interactable = true; // before anybody hears of it, who may put the caret into a field
        ShowAnimation(animationTime, animationType, showDelay, OnComplete);
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        IsShowRequested = false;
        Tweens.Kill(Owner);
        HideAnimation(animationTime, animationType, OnComplete);
        myCanvasGroup.Interactable = false;
        if (EventSystem.Selected?.GetAbove<MenuWindow>() == this) EventSystem.Selected = null; // or a field would go on taking the keys
    }

    protected override void OnCreated() => Initialize();
}
