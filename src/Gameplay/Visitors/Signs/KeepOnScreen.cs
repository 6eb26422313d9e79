namespace Fernhallow;

/// <summary>Words over somebody's head go a little aside where an edge of the screen or its controls would cut them off.</summary>
internal sealed class KeepOnScreen : Component
{
    private const float Air = 8;

    /// <summary>Controls hardly ever change while the words are there.</summary>
    private const float SecondsBetweenChecks = 0.5f;

    private RectF _seen;
    private double _nextCheck;

    /// <summary>Where they belong.</summary>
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
            new(new(-far), new(0, far)), new(new(Screen.Width, -far), new(far)), // beside the picture
            new(new(-far, Screen.Height), new(far)),
            .. controls, .. bubbles.Select(b => new RectF(b.Min with { Y = feet.Y }, b.Max)),
        ];
        var way = ShortestMove.IntoView(seen, hidden, Air, static way => way) ?? default;
        if (way.Length() > seen.Width) way = default; // they would belong to nobody
        own.Offset = Home + way * perPixel;
        // Beside a button of the screen they would seem to be about that.
        Require<Group>().Opacity = Array.Exists(bubbles, b => Array.Exists(controls, c => c.Contains(b.Center))) ? 0 : 1;
    }

    private static RectF On(Camera camera, Transform target)
    {
        var place = target.Bounds.Transform(target.LocalToWorld);
        return new RectF(camera.ToScreen(place.Min), camera.ToScreen(place.Max));
    }

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 0.25f;
}
