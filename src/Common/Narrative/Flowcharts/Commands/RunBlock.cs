namespace Fernhallow;

/// <summary>Ends this block and starts another one.</summary>
public sealed class RunBlock : Command
{
    private int _visits;

    public string Block { get; set; } = "";

    /// <summary>
    /// Blocks for several visits, used if <see cref="Block"/> is empty. The first visit starts the first block, the second visit the second
    /// one, and so on. All further visits start the last block. The visits are not saved, so a restart of the game begins with the first
    /// block again. <see cref="RunNextBlock"/> saves them.
    /// </summary>
    public List<string> Blocks { get; set; } = [];

    public override string Summary => Block.Length == 0 && Blocks.Count == 0 ? "Error: No block" : string.Join(", ", TargetBlocks);

    public override IEnumerable<string> TargetBlocks => Block.Length > 0 ? [Block] : Blocks;

    public override void OnEnter()
    {
        var name = Block.Length > 0 || Blocks.Count == 0 ? Block : Blocks[Math.Min(_visits++, Blocks.Count - 1)];
        ParentBlock.Stop();
        Flowchart.ExecuteBlock(name);
    }
}
