namespace Fernhallow;

/// <summary>Tells an activity's dialogue when it is tapped.</summary>
public class NInteractionController : NInteractionControllerBase
{
    protected const string InitBlock = "Init";

    /// <summary>A tap so soon after the beginning of any other story was meant for that one.</summary>
    private const double PauseSeconds = 0.4;

    /// <summary>The device's clock counts here, as it does for the stories; turned back it lets the tap through.</summary>
    protected static bool HasPaused => (Time.Device.GetLocalNow().DateTime - Block.LastExecutionTime).TotalSeconds is > PauseSeconds or < 0;

    public override void OnPointerClick(Pointer pointer)
    {
        FirebaseManager.SendEvents(
            "ActivityInteraction", [("Name", activityController.Owner.Name), ("ActivityID", (long)activityController.Id),
                ("Scene", (long)activityController.Id / NActivityDatabase.ActivitiesPerScene)]);
        if (flowchart == null || !HasPaused) return;
        CheckForPriorityRemove();
        CallFlowChartWithInitBlock();
    }

    public void CallFlowChartWithInitBlock() => CallFlowChartWithStartingBlockName(InitBlock);

    public void CallFlowChartWithStartingBlockName(string blockToCall)
    {
        if (flowchart == null)
        {
            Log.Error($"{Owner.Name} Activity -> Character Flowchart NULL");
            return;
        }
        CleanTarnelFlowchartBlocksAndSayDialogues();
        flowchart.ExecuteBlock(blockToCall.Replace("(Clone)", "", StringComparison.Ordinal));
    }

    /// <summary>Ends what another activity is telling.</summary>
    public void CleanTarnelFlowchartBlocksAndSayDialogues()
    {
        NarrativeAssets.StopAllBlocksInLastFlowcharts();
        NarrativeAssets.ResetAllActiveSayDialogs();
        NarrativeAssets.AssignLastFlowchart(flowchart);
    }
}
