namespace Fernhallow;

/// <summary>Offers one answer. The question before it stays open; several of them gather until the player picks one.</summary>
public sealed class ZeltMenu : Command
{
    public string Text { get; set; } = "";
    public string TargetBlock { get; set; } = "";
    public bool HideIfVisited { get; set; }
    public FlowchartValue<bool> HideThisOption { get; set; } = new();
    public FlowchartValue<bool> Interactable { get; set; } = new() { Literal = true };
    public string MenuTitle { get; set; } = "";

    /// <summary>Name of another menu than the usual one.</summary>
    public string SelectedDialog { get; set; } = "";

    /// <summary>Which of the menu's looks the answer has.</summary>
    public int MenuButton { get; set; }

    public override string Summary =>
        TargetBlock.Length == 0 ? "Error: No target block selected" : Text.Length == 0 ? "Error: No button text selected"
            : $"\"{Fill(Text)}\" : {TargetBlock}";

    public override IEnumerable<string> TargetBlocks => TargetBlock.Length > 0 ? [TargetBlock] : [];

    public override void OnEnter()
    {
        var target = Find(TargetBlock);
        if (SelectedDialog.Length > 0) MenuDialog.ActiveMenuDialog = NarrativeAssets.GetMenuDialog(SelectedDialog);
        if (MenuDialog.GetMenuDialog() is { } menu)
        {
            if (MenuTitle.Length > 0) menu.SetTitle(Fill(MenuTitle));
            menu.AddOption(Fill(Text), Interactable.Get(Flowchart),
                HideThisOption.Get(Flowchart) || (HideIfVisited && target is { ExecutionCount: > 0 }), target,
                MenuButton);
        }
        Continue();
    }
}
