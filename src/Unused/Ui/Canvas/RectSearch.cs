namespace Fernhallow;

internal static class RectSearch
{
    /// <summary>
    /// Transform of the nearest object with a rectangle. The search begins with this object and goes on with its parents.
    /// </summary>
    internal static Transform RectAbove(this SceneObject sceneObject)
    {
        var at = sceneObject;
        while (!at.Transform.IsRect && at.Parent != null) at = at.Parent;
        return at.Transform;
    }
}
