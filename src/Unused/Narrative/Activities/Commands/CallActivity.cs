/*
 * Turns activity names into IDs and shows them in one of three ways, then continues the dialogue
 * in every case. The first ID alone decides the scene. KeepActivities matters only if that scene
 * is already the current one. Nothing is shown if the list is empty, the first name is unknown or
 * no scene is current.
 */
namespace Fernhallow;

/// <summary>Dialogue command that shows activities. If they belong to another story scene, the game changes to that scene.</summary>
public sealed class CallActivity : Command
{
    public List<string> ActivityId { get; set; } = [];
    public bool KeepActivities { get; set; }

    public override string Summary =>
        ActivityId.Find(static a => NActivityDatabase.IdOf(a) < 0) is { } unknown ? $"Error: No activity {unknown}"
            : ActivityId is [var first, ..] ? SceneName.Of(NActivityDatabase.GetActivityByName(first)!.scene, ActivityId) : "<None>";

    public override void OnEnter()
    {
        var ids = ActivityId.Select(NActivityDatabase.IdOf).ToArray();
        if (ids is [>= 0 and var first, ..] && NSceneManager.CurrentScene is { } scene)
        {
            // Integer division finds the scene: if ActivitiesPerScene were 100, activity 305 would
            // belong to scene 3.
            var target = first / NActivityDatabase.ActivitiesPerScene;
            if (target != scene.SceneData.id) NSceneManager.ChangeToScene(target, ids);
            else if (KeepActivities) scene.LoadActivitiesWithoutReload(ids);
            else NSceneManager.ReloadCurrentScene(ids);
        }
        Continue();
    }
}
