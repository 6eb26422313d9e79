namespace Fernhallow;

/// <summary>
/// Adds one answer to the menu. Several of these commands, one after another, build the list from which the player chooses.
/// </summary>
public sealed class ZeltMenu : Command
{
    public string Text { get; set; } = "";
    public string TargetBlock { get; set; } = "";
    public bool HideIfVisited { get; set; }
    public FlowchartValue<bool> HideThisOption { get; set; } = new();
    public FlowchartValue<bool> Interactable { get; set; } = new() { Literal = true };
    public string MenuTitle { get; set; } = "";

    /// <summary>Name of the menu to use. Empty for the current menu.</summary>
    public string SelectedDialog { get; set; } = "";

    /// <summary>Index of the template that gives the answer its look.</summary>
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
