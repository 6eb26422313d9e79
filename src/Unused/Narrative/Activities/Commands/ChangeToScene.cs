/*
 * Logs the requested activities, converts their names to IDs and passes these with SceneId to
 * NSceneManager, then continues the dialogue. An empty list is passed on as null, not as an empty
 * array.
 */
namespace Fernhallow;

/// <summary>Dialogue command that changes to another story scene.</summary>
public sealed class ChangeToScene : Command
{
    public int SceneId { get; set; }
    public List<string> Activities { get; set; } = [];

    public override string Summary => SceneName.Of(NActivityDatabase.GetSceneById(SceneId), Activities);

    public override void OnEnter()
    {
        Log.Info(Activities.Count > 0 ? "Change scene WITH activities" : "Change scene WITHOUT activities");
        foreach (var activity in Activities) Log.Info("activity: " + activity);
        NSceneManager.ChangeToScene(SceneId, Activities.Count > 0 ? [.. Activities.Select(NActivityDatabase.IdOf)] : null);
        Continue();
    }
}
