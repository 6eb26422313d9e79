namespace Fernhallow;

/// <summary>
/// Dialogue command that sets an activity for which the player has to wait. For some time, story scenes show only this activity.
/// </summary>
public sealed class CallWaitActivity : ActivityCommand
{
    public TimeObject TimeSpan { get; set; } = new();

    public override void OnEnter()
    {
        if (Id >= 0 && NSceneManager.CurrentScene != null)
        {
            NSceneController.RuntimeData.OverwrittenWaitActivity.Overwrite(Id, TimeSpan);
            NSceneManager.ReloadCurrentScene();
        }
        Continue();
    }
}
