namespace Fernhallow;

/// <summary>Passes each tap to a list of selectors, one after another, until one of them selects something.</summary>
public class SnuvelFingerTap : Component
{
    private int currentFingerIndex;
    private Finger? currentFinger;

    public bool IgnoreStartedOverGui { get; set; } = true;
    public bool IgnoreIsOverGui { get; set; }

    /// <summary>
    /// Object that has to be selected for a tap to count. If it isn't set, the nearest object with a <see cref="TapArea"/> is used: this
    /// object or one of its parents.
    /// </summary>
    public SceneObject? RequiredSelectable { get; set; }

    /// <summary>
    /// Accepts only the tap with this number in a quick series. For example, 2 accepts only double taps. 0 accepts all taps.
    /// </summary>
    public int RequiredTapCount { get; set; }

    /// <summary>
    /// Accepts only multiples of this number in a quick series of taps. For example, 2 accepts every second tap. 0 accepts all taps.
    /// </summary>
    public int RequiredTapInterval { get; set; }

    public IReadOnlyList<SnuvelSelectByFinger> SnuvelSelectsByFinger { get; init; } = [];

    protected override void OnStarted() => RequiredSelectable ??= Owner.GetAbove<TapArea>()?.Owner;

    protected override void OnEnabled()
    {
        Listen(() => Gestures.Tapped += HandleFingerTap, () => Gestures.Tapped -= HandleFingerTap);
        foreach (var (i, selector) in SnuvelSelectsByFinger.Index())
        {
            Action next = () =>
            {
                currentFingerIndex = i + 1;
                SelectScreenPosition();
            };
            Listen(selector, s => s.OnNothingSelected += next, s => s.OnNothingSelected -= next);
        }
    }

    protected virtual void HandleFingerTap(Finger finger)
    {
        if ((IgnoreStartedOverGui && finger.StartedOverUI) || (IgnoreIsOverGui && finger.IsOverUI)) return;
        if (RequiredTapCount > 0 && finger.TapCount != RequiredTapCount) return;
        if (RequiredTapInterval > 0 && finger.TapCount % RequiredTapInterval != 0) return;
        if (RequiredSelectable != null && !Scenes.FindAll<SnuvelSelectByFinger>().Any(s => s.Selected == RequiredSelectable)) return;
        (currentFinger, currentFingerIndex) = (finger, 0);
        SelectScreenPosition();
    }

    protected void SelectScreenPosition()
    {
        if (currentFinger != null && currentFingerIndex < SnuvelSelectsByFinger.Count)
        {
            SnuvelSelectsByFinger[currentFingerIndex].SelectScreenPosition(currentFinger);
        }
    }
}
