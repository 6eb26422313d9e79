namespace Fernhallow;

/// <summary>Hands each tap to its selectors, one after another, until one of them finds something.</summary>
public class SnuvelFingerTap : Component
{
    private int currentFingerIndex;
    private Finger? currentFinger;

    public bool IgnoreStartedOverGui { get; set; } = true;
    public bool IgnoreIsOverGui { get; set; }

    /// <summary>Taps count only while this is selected; the tapped area here or above unless set.</summary>
    public SceneObject? RequiredSelectable { get; set; }

    /// <summary>Only second taps, for example; 0 for all.</summary>
    public int RequiredTapCount { get; set; }

    /// <summary>Only every second tap, for example; 0 for all.</summary>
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
