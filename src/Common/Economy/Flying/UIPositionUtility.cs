namespace Fernhallow;

public static class UIPositionUtility
{
    /// <summary>The point of a canvas that lies on the screen where a reference point does.</summary>
    /// <param name="cameraReference">Sees the reference point; without one it is a point of the screen already.</param>
    public static Vector2 ReferencePointToWorldPointInCanvasRectangle(Vector2 positionReference, Camera? cameraReference, Canvas toCanvas)
    {
        var screen = cameraReference?.ToScreen(positionReference) ?? positionReference;
        var place = toCanvas.Owner.Transform;
        return place.ToWorld(place.FromScreen(screen));
    }
}
