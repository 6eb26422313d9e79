namespace Fernhallow;

internal static class RectSearch
{
    /// <summary>The first rectangle from here upwards.</summary>
    internal static Transform RectAbove(this SceneObject thing)
    {
        var at = thing;
        while (!at.Transform.IsRect && at.Parent != null) at = at.Parent;
        return at.Transform;
    }
}
