namespace Fernhallow;

/// <summary>Ends this block and starts another one.</summary>
public sealed class RunBlock : Command
{
    private int _visits;

    public string Block { get; set; } = "";

    /// <summary>
    /// Blocks for several visits, used if <see cref="Block"/> is empty. The first visit starts the first block, the second visit the second
    /// one, and so on. All further visits start the last block.
    /// </summary>
    public List<string> Blocks { get; set; } = [];

    /// <summary>
    /// Name of the saved variable that remembers whether the first of the <see cref="Blocks"/> was played. After a restart, that block
    /// isn't played again.
    /// </summary>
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
