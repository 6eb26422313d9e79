namespace Fernhallow;

/// <summary>Stops another block and the line that the block is showing.</summary>
public sealed class ZeltStopBlockAndResetActiveDialog : Command
{
    /// <summary>Name of the flowchart with the block. Empty for this flowchart.</summary>
    public string FlowchartName { get; set; } = "";
    public string BlockName { get; set; } = "";

    /// <summary>Key of the speaker whose current line is stopped.</summary>
    public string Character { get; set; } = "";

    /// <summary>Keys of the other speakers in the block, as information for readers of the file.</summary>
    public string[] CharacterNames { get; set; } = [];

    public override string Summary => BlockName;

    public override Color ButtonColor => Color.Hex("#FDFD96");

    public override void OnEnter()
    {
        var dialog = NarrativeAssets.GetSayDialogue(Speakers.Find(Character) is { SayDialogName.Length: > 0 } own ? own.SayDialogName
            : Speakers.DefaultDialog);
        var flowchart = FlowchartName.Length > 0 ? NarrativeAssets.GetActiveFlowchart(FlowchartName) : Flowchart;
        if (flowchart?.FindBlock(BlockName) is { } block)
        {
            block.Stop();
            dialog?.ResetWriter();
        }
        Continue();
    }
}
