namespace Fernhallow.Engine;

/// <summary>Converts points between the screen and an object, which may be on any canvas or in the world.</summary>
public static class ScreenPoints
{
    extension(Transform place)
    {
        /// <summary>Converts a point of the screen to the local coordinates of this object.</summary>
        public Vector2 FromScreen(Vector2 screen) =>
            Matrix3x2.Invert(WorldToScreen(place), out var inverse) ? place.ToLocal(Vector2.Transform(screen, inverse)) : Vector2.Zero;

        /// <summary>Converts a point in the local coordinates of this object to a point of the screen.</summary>
        public Vector2 ToScreen(Vector2 local) => Vector2.Transform(place.ToWorld(local), WorldToScreen(place));

        /// <summary>Point of the screen at which a finger hits the centre of this object.</summary>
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
