using Fernhallow.Presentation;

namespace Fernhallow.Visitors;

/// <summary>Words over somebody's head go a little to the side where an edge of the screen or its controls would cut them off.</summary>
internal sealed class StepsAside : Component
{
    private const float Air = 8;

    /// <summary>Controls hardly ever change while the words are there.</summary>
    private const float SecondsBetweenLooks = 0.5f;

    private Box _seen;
    private double _nextLook;

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var own = Owner.Transform;
        var perPixel = 1 / (own.WorldScale.X * camera.PixelsPerUnit);
        var place = own.Bounds.Through(own.LocalToWorld);
        var home = new Vector2(own.Offset.X / perPixel, 0);
        var seen = new Box(camera.ToScreen(place.Min) - home, camera.ToScreen(place.Max) - home);
        if (Time.Seconds < _nextLook && IsNear(seen.Min, _seen.Min) && IsNear(seen.Max, _seen.Max)) return;
        (_seen, _nextLook) = (seen, Time.Seconds + SecondsBetweenLooks);
        const float far = 99999;
        Box[] hidden =
        [
            new(new(-far), new(0, far)), new(new(Screen.Width, -far), new(far)), // beside the picture
            .. (Scenes.Find<ScreenControls>()?.SeenPlaces ?? []).Where(p => p.Min.Y < seen.Max.Y && seen.Min.Y < p.Max.Y),
        ];
        var aside = ShortestWay.Out(seen, hidden, Air, static way => way with { Y = 0 })?.X ?? 0;
        if (MathF.Abs(aside) > seen.Width) aside = 0; // it would belong to nobody
        own.Offset = own.Offset with { X = aside * perPixel };
    }

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 0.25f;
}
