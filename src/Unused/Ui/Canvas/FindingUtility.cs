namespace Fernhallow;

/// <summary>Lists objects, including inactive ones. The children of each object follow directly after it.</summary>
public static class FindingUtility
{
    /// <summary>All objects in the active scene.</summary>
    public static List<SceneObject> GetAllObjects()
    {
        var found = new List<SceneObject>();
        foreach (var root in (Scenes.Active ?? Scenes.Permanent).Roots) Collect(root, found);
        return found;
    }

    /// <summary>An object and everything below it.</summary>
    public static List<SceneObject> GetAllObjects(SceneObject from)
    {
        var found = new List<SceneObject>();
        Collect(from, found);
        return found;
    }

    private static void Collect(SceneObject sceneObject, List<SceneObject> found)
    {
        found.Add(sceneObject);
        foreach (var child in sceneObject.Children) Collect(child, found);
    }
}
