namespace Fernhallow;

/// <summary>Who made the game. The list begins at its top each time.</summary>
public sealed class CreditsUI : MenuWindow
{
    private Routine? _reset;

    public required ScrollView scrollRect { get; init; }
    public required SmoothAutoScroll smoothAutoScroll { get; init; }
    public float initScrollDuration { get; set; } = 0.3f;

    /// <summary>1 is the top.</summary>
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
