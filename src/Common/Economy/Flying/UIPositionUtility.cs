namespace Fernhallow;

public static class UIPositionUtility
{
    /// <summary>Converts a reference point to the point of a canvas that has the same position on the screen.</summary>
    /// <param name="cameraReference">Camera that shows the reference point. Null if the reference point is in screen coordinates
    /// already.</param>
    public static Vector2 ReferencePointToWorldPointInCanvasRectangle(Vector2 positionReference, Camera? cameraReference, Canvas toCanvas)
    {
        var screen = cameraReference?.ToScreen(positionReference) ?? positionReference;
        var transform = toCanvas.Owner.Transform;
        return transform.ToWorld(transform.FromScreen(screen));
    }
}
