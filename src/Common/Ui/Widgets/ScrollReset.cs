namespace Fernhallow;

/// <summary>Brings a list back to its beginning whenever it is shown.</summary>
public sealed class ScrollReset : Component
{
    private const float ResetSeconds = 0.45f;

    private bool reseting;

    public ScrollView? _scrollRect { get; set; }

    /// <summary>Where the list stands at first, from 0 to 1.</summary>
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

    /// <summary>A list whose content was rebuilt settles over some frames; until then it is held.</summary>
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
