namespace Fernhallow;

/// <summary>
/// Dialogue command that removes the activity for which the player has to wait. The command doesn't check which activity that is.
/// </summary>
public sealed class ResetOverwrittenWaitActivity : Command
{
    /// <summary>ID of the activity, only for people who read the dialogue file. The command doesn't use it.</summary>
    public string ActivityId { get; set; } = "";

    public override void OnEnter()
    {
        NSceneController.RuntimeData.OverwrittenWaitActivity.ResetData();
        Continue();
    }
}
