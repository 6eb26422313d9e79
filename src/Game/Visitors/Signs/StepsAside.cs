using Fernhallow.Presentation;

namespace Fernhallow.Visitors;

/// <summary>Words over somebody's head go a little to the side where an edge of the screen or its controls would cut them off.</summary>
internal sealed class StepsAside : Component
{
    private const float Air = 8;

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var own = Owner.Transform;
        var perPixel = 1 / (own.WorldScale.X * camera.PixelsPerUnit);
        var place = own.Bounds.Through(own.LocalToWorld);
        var home = own.Offset.X / perPixel;
        var (from, to) = (camera.ToScreen(place.Min) - new Vector2(home, 0), camera.ToScreen(place.Max) - new Vector2(home, 0));
        var hidden = (Scenes.Find<ScreenControls>()?.Places ?? []).Where(p => p.Min.Y < to.Y && from.Y < p.Max.Y)
            .Append(new Box(new(float.MinValue), new(0))).Append(new Box(new(Screen.Width), new(float.MaxValue))).ToArray();
        var ways = hidden.SelectMany(h => (float[])[h.Max.X + Air - from.X, h.Min.X - Air - to.X]).Append(0)
            .Where(way => !Array.Exists(hidden, h => from.X + way < h.Max.X && h.Min.X < to.X + way)).ToArray();
        var aside = ways.Length == 0 ? 0 : ways.MinBy(MathF.Abs);
        if (MathF.Abs(aside) > to.X - from.X) aside = 0; // it would belong to nobody
        own.Offset = own.Offset with { X = aside * perPixel };
    }
}
