namespace Fernhallow.Engine;

/// <summary>Between points of the screen and points of an object, on whatever canvas or in the world.</summary>
public static class ScreenPoints
{
    extension(Transform place)
    {
        /// <summary>A point of the screen in this object's own coordinates.</summary>
        public Vector2 FromScreen(Vector2 screen) =>
            Matrix3x2.Invert(WorldToScreen(place), out var back) ? place.ToLocal(Vector2.Transform(screen, back)) : Vector2.Zero;

        /// <summary>A point in this object's own coordinates on the screen.</summary>
        public Vector2 ToScreen(Vector2 local) => Vector2.Transform(place.ToWorld(local), WorldToScreen(place));

        /// <summary>Where on the screen a finger finds its middle.</summary>
        internal Vector2 Aim
        {
            get
            {
                var at = place.ToWorld(place.Bounds.Center);
                for (var above = place.Owner; above != null; above = above.Parent)
                {
                    if (above.Transform is { IsGrowing: true } grows) at = grows.ToWorld(grows.ToLocal(at) / grows.Scale);
                }
                return Vector2.Transform(at, WorldToScreen(place));
            }
        }
    }

    private static Matrix3x2 WorldToScreen(Transform transform)
    {
        Canvas? root = null;
        for (var at = transform.Owner; at != null; at = at.Parent) root = at.Get<Canvas>() ?? root;
        return root != null ? root.WorldToScreen : Camera.Main?.WorldToPixels ?? Matrix3x2.Identity;
    }
}
