namespace Fernhallow.Engine;

/// <summary>Between points of the screen and points of an object, whatever canvas it is on.</summary>
public static class ScreenPoints
{
    extension(Transform place)
    {
        /// <summary>A point of the screen in this object's own coordinates.</summary>
        public Vector2 FromScreen(Vector2 screen) => place.ToLocal(screen);

        /// <summary>A point in this object's own coordinates on the screen.</summary>
        public Vector2 ToScreen(Vector2 local) => place.ToWorld(local);
    }
}
