/*
 * Names the topmost visible thing at a point by searching in the order of drawing, front to back:
 * canvases on the screen, canvases in the world, sprites, and finally the ground. Within a canvas,
 * the search goes down the tree of objects and takes the first hit. The tap target is looked up
 * separately through the event system and tap areas, so the two answers can differ.
 */
namespace Fernhallow.Bench;

/// <summary>Finds out what a player sees at a point of the screen, whether it reacts to taps or not.</summary>
internal static class ScreenProbe
{
    internal const string Ground = "ground";

    private const float MinVisibleOpacity = 0.15f;

    internal static string Describe(Vector2 screen)
    {
        var roots = Canvas.Roots.ToArray();
        return In(roots.Where(static c => c.Mode != CanvasMode.World), screen)
            ?? In(roots.Where(static c => c.Mode == CanvasMode.World), screen)
            ?? FindInWorld(screen) ?? Ground;
    }

    /// <summary>Name of the object that receives a tap at a point of the screen.</summary>
    internal static string DescribeTapTarget(Vector2 screen) =>
        (EventSystem.HitsAt(screen).FirstOrDefault() ?? TapArea.TapTargetAt(screen)?.Owner) is { } taker ? NameOf(taker) : "nothing";

    private static string? In(IEnumerable<Canvas> canvases, Vector2 screen)
    {
        foreach (var canvas in canvases.Reverse())
        {
            // Find needs a point in canvas coordinates, which exists only if the matrix can be
            // inverted. A canvas that fails a test is skipped, and the search goes on behind it.
            if (Matrix3x2.Invert(canvas.WorldToScreen, out var toWorld) && canvas.Owner.ActiveInScene
                && Matrix3x2.Invert(canvas.Owner.Transform.LocalToWorld, out _) // false if a parent has the scale 0
                && Find(canvas.Owner, Vector2.Transform(screen, toWorld)) is { } found) return NameOf(found);
        }
        return null;
    }

    private static string? FindInWorld(Vector2 screen)
    {
        if (Camera.Main is not { } camera) return null;
        SpriteRenderer? front = null;
        foreach (var sprite in Scenes.FindAll<SpriteRenderer>())
        {
            // Glows and fog never count as the thing seen, so the sprite behind them is reported.
            if (!sprite.Owner.ActiveInScene || sprite.Owner.Name == "Glow" || sprite.Owner.Get<FogCloud>() != null) continue;
            if (!sprite.IsOpaqueAt(camera.ToWorld(screen))) continue;
            if (front == null || sprite.IsOver(front)) front = sprite;
        }
        return front == null ? null : NameOf(front.Owner);
    }

    private static SceneObject? Find(SceneObject sceneObject, Vector2 world)
    {
        // Returning here drops the children too. The scale is tested before ToLocal, because a
        // scale of 0 has no inverse.
        if (!sceneObject.Active || sceneObject.Transform.Scale.X == 0 || sceneObject.Transform.Scale.Y == 0
            || sceneObject.Name == "Highlight") return null;
        var local = sceneObject.Transform.ToLocal(world);
        var isHere = sceneObject.Transform.IsRect && sceneObject.Transform.Bounds.Contains(local);
        foreach (var component in sceneObject.Components)
        {
            // A disabled canvas or a nearly transparent group hides its whole branch, and a mask
            // hides children outside its own rectangle.
            if (component is Canvas { Enabled: false } or Group { Enabled: true, Opacity: < MinVisibleOpacity }) return null;
            if (component is Mask { Enabled: true } && !isHere) return null;
        }
        // Later children are drawn over earlier ones, and children over their parent, so the last
        // child is asked first and the object itself last.
        for (var i = sceneObject.Children.Count - 1; i >= 0; i--)
        {
            if (Find(sceneObject.Children[i], world) is { } found) return found;
        }
        // Most graphics count in their whole rectangle, but a round image only where HitTest
        // accepts the point, so its corners let the search continue behind it.
        return isHere
            && sceneObject.Components.Any(c => c is Graphic { Enabled: true, Tint.A: > MinVisibleOpacity } and not Image { IsRound: true }
            || (c is Image { IsRound: true, Enabled: true, Tint.A: > MinVisibleOpacity } round && round.HitTest(local))) ? sceneObject
                : null;
    }

    /// <summary>Name of an object, with up to four parents in front so that it can be found.</summary>
    private static string NameOf(SceneObject sceneObject)
    {
        var names = new List<string>();
        // Stops at five names: for a/b/c/d/e/f the result is b/c/d/e/f.
        for (var at = sceneObject; at != null && names.Count < 5; at = at.Parent) names.Insert(0, at.Name);
        return string.Join('/', names);
    }
}
