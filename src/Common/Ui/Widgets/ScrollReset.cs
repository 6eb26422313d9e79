namespace Fernhallow;

/// <summary>Scrolls a list back to its first position whenever the list is shown.</summary>
public sealed class ScrollReset : Component
{
    private const float ResetSeconds = 0.45f;

    private bool reseting;

    public ScrollView? _scrollRect { get; set; }

    /// <summary>The first position of the list, from 0 to 1.</summary>
    public float _initialScrollPosition { get; set; }

    public bool _isHorizontal { get; set; } = true;

    public void ForceReset()
    {
        Log.Info("ForceReset, reseting: " + reseting);
        Begin();
    }

    protected override void OnEnabled() => Begin();

    protected override void OnDisabled() => reseting = false;

    private void Begin()
    {
        if (!reseting && Running) Run(Reset());
    }

    /// <summary>
    /// Keeps the list at its first position for a moment. If its content was rebuilt, its layout changes for some frames.
    /// </summary>
    private IEnumerator<Wait> Reset()
    {
        reseting = true;
        var end = Time.Seconds + ResetSeconds;
        while (Time.Seconds < end)
        {
            yield return Wait.EndOfFrame;
            if ((_scrollRect ??= Owner.Get<ScrollView>()) is not { } view) continue;
            view.NormalizedPosition = _isHorizontal
                ? view.NormalizedPosition with { X = _initialScrollPosition }
                : view.NormalizedPosition with { Y = _initialScrollPosition };
        }
        reseting = false;
    }
}
