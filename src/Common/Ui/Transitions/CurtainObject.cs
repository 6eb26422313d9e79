namespace Fernhallow;

/// <summary>
/// A popup that covers the screen with a curtain. Its animator closes the curtain with the state "Enter", and opens it with "Exit".
/// </summary>
public sealed class CurtainObject : NavigationItem
{
    public Animator? curtainAnimation { get; set; }

    public Action? _animationEndedCallback { get; set; }

    public Animator? CurtainAnimator => curtainAnimation;

    public void RunAnimation(string value)
    {
        FindAnimation();
        curtainAnimation?.Play(value);
    }

    /// <summary>Closes the curtain, and opens it again after some seconds.</summary>
    public void EnterExitOnTime(float timeValue) => Run(EnterExit(timeValue));

    /// <summary>Called by the animation clips at their end.</summary>
    public void AnimationEnded() => _animationEndedCallback?.Invoke();

    protected override void OnStarted() => FindAnimation();

    private void FindAnimation() => curtainAnimation ??= Owner.GetBelow<Animator>(includeInactive: true).FirstOrDefault();

    private IEnumerator<Wait> EnterExit(float seconds)
    {
        RunAnimation("Enter");
        yield return Wait.Seconds(seconds);
        RunAnimation("Exit");
    }
}
