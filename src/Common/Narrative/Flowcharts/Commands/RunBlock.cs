namespace Fernhallow;

/// <summary>Goes on in another block; this one is over.</summary>
public sealed class RunBlock : Command
{
    private int _visits;

    public string Block { get; set; } = "";

    /// <summary>In place of one: the first visit runs the first of them, the next the next, and the last one stays.</summary>
    public List<string> Blocks { get; set; } = [];

    /// <summary>Of a saved text that says which first one was heard last: after a restart it counts as visited.</summary>
    public string Known { get; set; } = "";

    public override string Summary => Block.Length == 0 && Blocks.Count == 0 ? "Error: No block" : string.Join(", ", TargetBlocks);

    public override IEnumerable<string> TargetBlocks => Block.Length > 0 ? [Block] : Blocks;

    public override void OnEnter()
    {
        if (Known.Length > 0 && Blocks is [var first, ..])
        {
            if (SaveManager.GetPersistentVariable("Activities", Known, "") == first) _visits = Math.Max(_visits, 1);
            else StoryMode.RunAfterStory(() => SaveManager.SetPersistentVariable("Activities", Known, first));
        }
        var name = Block.Length > 0 || Blocks.Count == 0 ? Block : Blocks[Math.Min(_visits++, Blocks.Count - 1)];
        ParentBlock.Stop();
        Flowchart.ExecuteBlock(name);
    }
}
