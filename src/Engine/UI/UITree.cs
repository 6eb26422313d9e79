using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Goes through all objects on a canvas, forwards to draw them, and backwards to find those that are touched.</summary>
internal static class UITree
{
    /// <summary>Distance by which a graphic may draw outside of its rectangle, for example an outline or a shadow.</summary>
    private const float Overhang = 64;

    /// <summary>Distance in pixels by which an object that fills the screen may seem too small, because its size is rounded.</summary>
    private const float Rounding = 0.01f;

    private static readonly SKRoundRect _corners = new(); // one object is enough for all masks, because the canvas copies the shape
    private static readonly SKPaint _stroke = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };
    // The ring around a focused control has two colours, so that it is visible on every background.
    private static readonly (float Width, Color Color)[] _ring = [(12, Color.Hex("#5A3428")), (5.5f, Color.Hex("#FFE07A"))];

    internal static void Draw(SceneObject root, Painter painter, in Matrix3x2 worldToPixels) =>
        Draw(root, painter, worldToPixels, Color.White, 1);

    /// <summary>Adds all objects that accept a touch at a point, from front to back. The point is in the world of the canvas.</summary>
    internal static void Find(SceneObject sceneObject, Vector2 world, List<SceneObject> hits) =>
        Find(sceneObject, world, hits, blocks: true);

    /// <summary>
    /// Whether an object or one of its descendants has an opaque image with <see cref="Image.ReplacesWorld"/> that fills the screen. False
    /// if a parent of the image is transparent, rotated, masked or smaller than the screen.
    /// </summary>
    internal static bool ReplacesWorld(SceneObject sceneObject, RectF screen)
    {
        if (!sceneObject.Active) return false;
        var toScreen = sceneObject.Transform.LocalToWorld;
        if (toScreen is not { M12: 0, M21: 0 }) return false;
        var box = sceneObject.Transform.Bounds.Transform(toScreen);
        if (!box.Contains(screen.Min + new Vector2(Rounding)) || !box.Contains(screen.Max - new Vector2(Rounding))) return false;
        var fills = false;
        foreach (var component in sceneObject.Components)
        {
            if (component.Destroyed) continue;
            if (component is Canvas { Enabled: false }) return false;
            if (!component.Enabled) continue;
            if (component is Group { Opacity: < 1 } or Group { IgnoreParents: true } or Mask or Control) return false;
            fills |= component is Image { ReplacesWorld: true, IsPlainAndOpaque: true };
        }
        if (fills) return true;
        foreach (var child in sceneObject.Children)
        {
            if (ReplacesWorld(child, screen)) return true;
        }
        return false;
    }

    private static void Draw(SceneObject sceneObject, Painter painter, in Matrix3x2 worldToPixels, Color parentTint, float above)
    {
        if (!sceneObject.Active) return;
        Group? group = null;
        Mask? mask = null;
        Control? control = null;
        foreach (var component in sceneObject.Components)
        {
            if (!component.Enabled || component.Destroyed)
            {
                if (component is Canvas) return;
                continue;
            }
            if (component is Group g) group = g;
            else if (component is Mask m) mask = m;
            else if (component is Control c) control = c;
        }
        if (group is { Opacity: <= 0 }) return;
        var place = sceneObject.Transform;
        var toWorld = place.LocalToWorld;
        var shown = worldToPixels;
        var opacity = group is { IgnoreParents: true } ? 1 / MathF.Max(above, 1e-3f) : 1;
        if (group != null) painter.PushOpacity(opacity *= group.Opacity);
        if (control != null)
        {
            parentTint *= control.TintBelow;
            control.Animate();
            shown = control.ApplyHoverScale(toWorld) * shown;
        }
        foreach (var component in sceneObject.Components)
        {
            if (!component.Enabled || component.Destroyed) continue;
            if (component is Graphic graphic)
            {
                var local = toWorld * shown;
                if (IsOutside(graphic, painter, local)) continue;
                if (graphic is Image image) image.StateSprite = control?.StateSprite;
                graphic.Draw(painter, local, parentTint);
            }
            else if (component is IDrawable drawn and not Canvas)
            {
                drawn.Draw(painter, shown);
            }
        }
        if (control is { HasFocusRing: true }) DrawRing(sceneObject, painter, toWorld * shown);
        if (sceneObject.Children.Count > 0)
        {
            if (mask != null) Clip(mask, painter, toWorld * shown);
            if (control != null) shown = control.ApplyPressOffset(toWorld) * shown;
            foreach (var child in sceneObject.Children) Draw(child, painter, shown, parentTint, above * opacity);
            if (mask != null) painter.PopClip();
        }
        if (group != null) painter.PopOpacity();
    }

    private static void DrawRing(SceneObject sceneObject, Painter painter, in Matrix3x2 localToPixels)
    {
        var box = sceneObject.Transform.Bounds;
        var canvas = painter.OpenCanvas(localToPixels, new Vector2(box.Min.X, box.Max.Y));
        var radius = MathF.Min(box.Width, box.Height) / 2;
        // Only a control that is nearly as wide as high gets a round ring.
        if (MathF.Max(box.Width, box.Height) > 2.5f * radius) radius = MathF.Min(34, radius);
        foreach (var (width, color) in _ring)
        {
            _stroke.StrokeWidth = width;
            _stroke.Color = color.Fade(painter.Opacity).Packed;
            canvas.DrawRoundRect(-1, -1, box.Width + 2, box.Height + 2, radius, radius, _stroke);
        }
        painter.CloseCanvas();
    }

    private static bool IsOutside(Graphic graphic, Painter painter, in Matrix3x2 localToPixels)
    {
        var box = graphic.Owner.Transform.Bounds;
        return !new RectF(box.Min - new Vector2(Overhang), box.Max + new Vector2(Overhang)).Transform(localToPixels)
            .Intersects(painter.Clip);
    }

    private static void Clip(Mask mask, Painter painter, in Matrix3x2 localToPixels)
    {
        var box = mask.Owner.Transform.Bounds;
        painter.PushClip(box, localToPixels);
        if (mask.Radius <= 0) return;
        // The rounded clip needs no call to remove it. PushClip has saved the canvas before, so both clips are removed together.
        var canvas = painter.Canvas;
        var corner = Vector2.Transform(new Vector2(box.Min.X, box.Max.Y), localToPixels);
        var scale = new Vector2(localToPixels.M11, localToPixels.M22);
        _corners.SetRect(SKRect.Create(corner.X, painter.Size.Y - corner.Y, box.Width * scale.X, box.Height * scale.Y),
            mask.Radius * scale.X, mask.Radius * scale.X);
        canvas.ClipRoundRect(_corners, SKClipOperation.Intersect, antialias: true);
    }

    private static void Find(SceneObject sceneObject, Vector2 world, List<SceneObject> hits, bool blocks)
    {
        // Objects with the scale 0 are skipped. They have no position, and every point would seem to be at their centre.
        if (!sceneObject.Active || sceneObject.Transform.Scale.X == 0 || sceneObject.Transform.Scale.Y == 0) return;
        var local = sceneObject.Transform.ToLocal(world);
        if (sceneObject.Transform.IsGrowing) world = sceneObject.Transform.ToWorld(local *= sceneObject.Transform.Scale);
        var masked = false;
        foreach (var component in sceneObject.Components)
        {
            if (component.Destroyed) continue;
            if (component is Canvas { Enabled: false }) return;
            if (!component.Enabled) continue;
            // An invisible object must not block touches.
            if (component is Group { Opacity: <= 0 }) return;
            if (component is Group group) blocks = (group.IgnoreParents || blocks) && group.BlocksTouches;
            else if (component is Mask) masked = !sceneObject.Transform.Bounds.Contains(local);
        }
        if (!masked)
        {
            for (var i = sceneObject.Children.Count - 1; i >= 0; i--) Find(sceneObject.Children[i], world, hits, blocks);
        }
        if (!blocks) return;
        foreach (var component in sceneObject.Components)
        {
            if (component is not Graphic { Enabled: true, Destroyed: false, WantsTouches: true } graphic
                || !graphic.HitTest(local)) continue;
            hits.Add(sceneObject);
            return;
        }
    }
}
