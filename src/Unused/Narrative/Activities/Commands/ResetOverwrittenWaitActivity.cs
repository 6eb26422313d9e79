namespace Fernhallow;

/// <summary>
/// Dialogue command that removes the activity for which the player has to wait. The command doesn't check which activity that is.
/// </summary>
public sealed class ResetOverwrittenWaitActivity : Command
{
    /// <summary>Only tells the readers of the file which activity is meant. The command doesn't use it.</summary>
    public string ActivityId { get; set; } = "";

    public override void OnEnter()
    {
        NSceneController.RuntimeData.OverwrittenWaitActivity.ResetData();
        Continue();
    }
}
