namespace Fernhallow.Narrative;

/// <summary>Runs scenes of stories beside the village.</summary>
[Seam("narrative scenes")]
public static class NSceneManager
{
    public static NSceneController? CurrentScene => null;

    public static void ChangeToScene(int sceneId, IReadOnlyList<int>? activities) { }

    public static void ReloadCurrentScene(IReadOnlyList<int>? activities = null) { }
}

/// <summary>The story scene that is on.</summary>
[Seam("narrative scenes")]
public sealed class NSceneController : Component
{
    public int SceneId => 0;

    /// <summary>The activity with this number, if it stands in the scene.</summary>
    public SceneObject? GetGeneratedActivityControllerById(int id) => null;

    public void LoadActivitiesWithoutReload(IReadOnlyList<int> activities) { }

    public void OverwriteWaitActivity(int activity, TimeSpan duration) { }

    public void ResetOverwrittenWaitActivity() { }
}
