namespace Fernhallow;

/// <summary>
/// Remove and resets Wait Activity, use after verifying it is on scene or it will delete any other not just the one from the arc you
/// want.
/// </summary>
public sealed class ResetOverwrittenWaitActivity : Command
{
    /// <summary>For whoever reads the file; the one that is there goes, whichever it is.</summary>
    public string ActivityId { get; set; } = "";

    public override void OnEnter()
    {
        NSceneController.RuntimeData.OverwrittenWaitActivity.ResetData();
        Continue();
    }
}
