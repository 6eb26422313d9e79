namespace Fernhallow;

/// <summary>Window with the credits. The list begins at its top each time the window opens.</summary>
public sealed class CreditsUI : MenuWindow
{
    private Routine? _reset;

    public required ScrollView scrollRect { get; init; }
    public required SmoothAutoScroll smoothAutoScroll { get; init; }
    public float initScrollDuration { get; set; } = 0.3f;

    /// <summary>Position in the list when the window opens, from 0 (bottom) to 1 (top).</summary>
    public float initScrollVerticalNormalizedPosition { get; set; } = 1;

    protected override void OnStarted()
    {
        OnStartShowAnimation += () => _reset = Run(KeepAtTop());
        OnStartHideAnimation += () =>
        {
            _reset?.Stop();
            smoothAutoScroll.Enabled = true;
        };
    }

    private IEnumerator<Wait> KeepAtTop()
    {
        var initTime = Time.Seconds;
        smoothAutoScroll.Enabled = false;
        while (Time.Seconds - initTime < initScrollDuration)
        {
            scrollRect.NormalizedPosition = scrollRect.NormalizedPosition with { Y = initScrollVerticalNormalizedPosition };
            yield return Wait.Frame;
        }
        smoothAutoScroll.Enabled = true;
    }
}
