namespace Fernhallow;

/// <summary>For a while another activity fills the pauses of the story scene.</summary>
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
