namespace Fernhallow;

/// <summary>
/// The overlay that covers the whole screen. It has a colour that fades in and out, and a curtain of leaves that hides a change of scene.
/// It exists once and survives scene loads.
/// </summary>
public sealed class ScreenEffectsManager : Component
{
    public const string PREFAB_NAME = "ScreenEffectsManager";
    public const string TRANSITION_IN_TRIGGER = "TransitionIn";
    public const string TRANSITION_IDLE_TRIGGER = "TransitionIdle";
    public const string TRANSITION_OUT_TRIGGER = "TransitionOut";

    private bool isPlayingTransition;

    /// <summary>The overlay of the game, created on first access.</summary>
    public static ScreenEffectsManager Instance =>
        Scenes.The<ScreenEffectsManager>() ?? Resources.Load<Template>(PREFAB_NAME)!.Instantiate().Get<ScreenEffectsManager>()!;

    public Image overlayImage { get; set; } = null!;
    public SceneObject? transitionGameobject { get; set; }
    public Animator? transitionAnimator { get; set; }
    public bool Initialized { get; private set; }

    public bool IsPlayingTransition => isPlayingTransition;

    /// <summary>Whether the curtain of leaves covers the screen or is moving.</summary>
    public bool HasLeafCurtain => transitionGameobject is { Active: true };

    /// <summary>Fades only the opacity of the overlay, so that its colour can change at the same time.</summary>
    public void OverlayFadeTo(float endAlpha, float duration, Action? OnComplete = null, float delay = 0.3f)
    {
        if (duration > 0)
        {
            overlayImage.FadeTo(endAlpha, duration, delay).With(Ease.Linear).OnComplete(() => OnComplete?.Invoke());
            return;
        }
        overlayImage.Tint = overlayImage.Tint with { A = endAlpha };
        OnComplete?.Invoke();
    }

    public void OverlayColorTo(Color color, float duration, Action? OnComplete = null, float delay = 0.3f)
    {
        if (duration > 0)
        {
            overlayImage.TintTo(color, duration, delay).With(Ease.Linear).OnComplete(() => OnComplete?.Invoke());
            return;
        }
        overlayImage.Tint = color;
        OnComplete?.Invoke();
    }

    /// <summary>Covers the screen with leaves.</summary>
    /// <returns>False if the transition can't start. Then <paramref name="OnComplete"/> is never called.</returns>
    public bool OverlayTransitionIn(Action? OnComplete = null)
    {
        if (!CanPlay()) return false;
        Run(Play(TRANSITION_IN_TRIGGER, 0, staysCovered: true, OnComplete));
        return true;
    }

    /// <summary>Covers the screen with leaves at once, without an animation.</summary>
    public void OverlayTransitionIdle()
    {
        if (!CanPlay()) return;
        transitionGameobject!.Active = true;
        transitionAnimator!.SetTrigger(TRANSITION_IDLE_TRIGGER);
    }

    /// <summary>Removes the leaves from the screen.</summary>
    /// <inheritdoc cref="OverlayTransitionIn"/>
    public bool OverlayTransitionOut(float delay = 0.7f, Action? OnComplete = null)
    {
        if (isPlayingTransition || !CanPlay()) return false;
        Run(Play(TRANSITION_OUT_TRIGGER, delay, staysCovered: false, OnComplete));
        return true;
    }

    public void OnFinishTransitionAnimation() => isPlayingTransition = false;

    protected override void OnCreated()
    {
        if (Initialized) return;
        Initialized = true;
        Owner.KeepAcrossScenes();
        Fernhallow.GameStates.EnterWhile(GameState.Modal, this, () => HasLeafCurtain || overlayImage.Tint.A > 0);
    }

    private bool CanPlay()
    {
        if (transitionGameobject == null || transitionAnimator == null) Log.Error("Transition gameobject or animator is null");
        else if (isPlayingTransition) Log.Info("Transition is already playing");
        else return true;
        return false;
    }

    private IEnumerator<Wait> Play(string trigger, float delay, bool staysCovered, Action? onComplete)
    {
        isPlayingTransition = true;
        transitionGameobject!.Active = true;
        if (delay > 0) yield return Wait.Seconds(delay);
        transitionAnimator!.SetTrigger(trigger);
        while (isPlayingTransition) yield return Wait.Frame;
        if (!staysCovered) transitionGameobject.Active = false;
        onComplete?.Invoke();
    }
}
