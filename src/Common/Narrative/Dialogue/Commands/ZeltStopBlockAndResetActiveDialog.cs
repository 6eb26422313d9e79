namespace Fernhallow;

/// <summary>Ends another block, and the line that it is saying.</summary>
public sealed class ZeltStopBlockAndResetActiveDialog : Command
{
    /// <summary>Name of another flowchart; empty for this one.</summary>
    public string FlowchartName { get; set; } = "";
    public string BlockName { get; set; } = "";

    /// <summary>Whose dialog is cleared.</summary>
    public string Character { get; set; } = "";

    /// <summary>Who else takes part, for whoever reads the file.</summary>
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
