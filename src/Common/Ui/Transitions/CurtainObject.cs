namespace Fernhallow;

/// <summary>A popup that draws a curtain: the states "Enter" and "Exit" of an <see cref="Animator"/> below it.</summary>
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

    /// <summary>Closes the curtain for some seconds.</summary>
    public void EnterExitOnTime(float timeValue) => Run(EnterExit(timeValue));

    /// <summary>For the clips, at their end.</summary>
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
