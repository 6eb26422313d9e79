namespace Fernhallow;

/// <summary>Passes each tap to a list of selectors, one after another, until one of them selects something.</summary>
public class SnuvelFingerTap : Component
{
    private int currentFingerIndex;
    private Finger? currentFinger;

    public bool IgnoreStartedOverGui { get; set; } = true;
    public bool IgnoreIsOverGui { get; set; }

    /// <summary>
    /// Taps only count while this object is selected. By default it is the nearest object with a <see cref="TapArea"/>, from here upwards.
    /// </summary>
    public SceneObject? RequiredSelectable { get; set; }

    /// <summary>Number that a tap has to have in a quick series, such as 2 for a double tap. 0 accepts all taps.</summary>
    public int RequiredTapCount { get; set; }

    /// <summary>Accepts only every n-th tap of a quick series. 0 accepts all taps.</summary>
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
