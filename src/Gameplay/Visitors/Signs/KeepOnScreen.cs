namespace Fernhallow;

/// <summary>Moves the text over a neighbour's head aside if it would be outside the screen or covered by controls.</summary>
internal sealed class KeepOnScreen : Component
{
    private const float Margin = 8;

    /// <summary>Seconds between two checks. The controls rarely change while the text is visible.</summary>
    private const float SecondsBetweenChecks = 0.5f;

    private RectF _seen;
    private double _nextCheck;

    /// <summary>Original offset of the text.</summary>
    private Vector2 Home => _home ??= Owner.Transform.Offset;
    private Vector2? _home;

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var own = Owner.Transform;
        var perPixel = 1 / (own.WorldScale.X * camera.PixelsPerUnit);
        var moved = (own.Offset - Home) / perPixel;
        var place = On(camera, own);
        var seen = new RectF(place.Min - moved, place.Max - moved);
        if (Time.Seconds < _nextCheck && IsNear(seen.Min, _seen.Min) && IsNear(seen.Max, _seen.Max)) return;
        (_seen, _nextCheck) = (seen, Time.Seconds + SecondsBetweenChecks);
        const float far = 99999;
        var feet = camera.ToScreen(Owner.Parent!.Parent!.Transform.WorldPosition);
        var controls = Scenes.Find<ScreenControls>()?.VisibleBounds.ToArray() ?? [];
        var bubbles = Owner.Parent.Children.Where(static c => c.ActiveInScene && c.Get<Button>() != null)
            .Select(c => On(camera, c.Transform)).ToArray();
        RectF[] hidden =
        [
            new(new(-far), new(0, far)), new(new(Screen.Width, -far), new(far)), // areas outside the screen
            new(new(-far, Screen.Height), new(far)),
            .. controls, .. bubbles.Select(b => new RectF(b.Min with { Y = feet.Y }, b.Max)),
        ];
        var offset = ShortestMove.IntoView(seen, hidden, Margin, static offset => offset) ?? default;
        // if the text had to move further than its own width, it would no longer seem to belong to the neighbour
        if (offset.Length() > seen.Width) offset = default;
        own.Offset = Home + offset * perPixel;
        // If a control covers the neighbour's bubble, the text is hidden, because it would seem to describe that control.
        Require<Group>().Opacity = Array.Exists(bubbles, b => Array.Exists(controls, c => c.Contains(b.Center))) ? 0 : 1;
    }

    private static RectF On(Camera camera, Transform target)
    {
        var place = target.Bounds.Transform(target.LocalToWorld);
        return new RectF(camera.ToScreen(place.Min), camera.ToScreen(place.Max));
    }

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 0.25f;
}
