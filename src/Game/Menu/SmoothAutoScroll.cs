namespace Fernhallow;

/// <summary>
/// Scrolls a list down slowly. A touch or the mouse wheel interrupts the movement for <see cref="delayBeforeAutoScroll"/> seconds.
/// </summary>
public sealed class SmoothAutoScroll : Component, IScrolled
{
    private bool isAutoScrolling = true;
    private float timeSinceLastUserInteraction;
    private int _fingers;

    public required ScrollView scrollRect { get; init; }

    /// <summary>Part of the list that scrolls past in one second, from 0 to 1.</summary>
    public float scrollSpeed { get; set; } = 0.1f;
    public float delayBeforeAutoScroll { get; set; } = 3;

    void IScrolled.OnScrolled(Pointer pointer) => (isAutoScrolling, timeSinceLastUserInteraction) = (false, 0);

    protected override void OnFrame()
    {
        if (isAutoScrolling)
        {
            var at = scrollRect.NormalizedPosition;
            var next = Math.Clamp(at.Y - scrollSpeed * Time.Delta, 0, 1);
            if (next != at.Y) scrollRect.NormalizedPosition = at with { Y = next };
        }
        var pressed = Fingers.Count > _fingers;
        _fingers = Fingers.Count;
        if (pressed) (isAutoScrolling, timeSinceLastUserInteraction) = (false, 0);
        else if (isAutoScrolling) return;
        timeSinceLastUserInteraction += Time.Delta;
        if (timeSinceLastUserInteraction >= delayBeforeAutoScroll) isAutoScrolling = true;
    }
}
