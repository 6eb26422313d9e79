namespace Fernhallow;

internal static class RectSearch
{
    /// <summary>The first rectangle from here upwards.</summary>
    internal static Transform RectAbove(this SceneObject sceneObject)
    {
        var at = sceneObject;
        while (!at.Transform.IsRect && at.Parent != null) at = at.Parent;
        return at.Transform;
    }
}
