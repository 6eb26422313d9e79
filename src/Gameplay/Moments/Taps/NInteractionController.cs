namespace Fernhallow;

/// <summary>Starts the dialogue of an activity when the player taps it.</summary>
public class NInteractionController : NInteractionControllerBase
{
    protected const string InitBlock = "Init";

    /// <summary>
    /// Smallest number of seconds between the start of a dialogue and a tap on an activity. An earlier tap was meant for that dialogue.
    /// </summary>
    private const double PauseSeconds = 0.4;

    /// <summary>
    /// Whether enough time has passed since the last dialogue started. Dialogues use the device's clock, so this property does, too. If the
    /// clock was set back, the tap counts.
    /// </summary>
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

    /// <summary>Stops the dialogue of another activity.</summary>
    public void CleanTarnelFlowchartBlocksAndSayDialogues()
    {
        NarrativeAssets.StopAllBlocksInLastFlowcharts();
        NarrativeAssets.ResetAllActiveSayDialogs();
        NarrativeAssets.AssignLastFlowchart(flowchart);
    }
}
