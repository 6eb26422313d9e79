namespace Fernhallow;

/// <summary>
/// A story told by commands in named blocks, with variables of its own. Written as a file under content/dialogues; each copy starts anew.
/// </summary>
public class Flowchart : Component
{
    /// <summary>In their order; an entry may be missing.</summary>
    public List<ZeltVariable?> Variables { get; } = [];

    public List<Block> Blocks { get; } = [];

    /// <summary>The one above, when this is the part of another.</summary>
    public ZeltFlowchart? parentFlowchart { get; set; }

    public string LocalizationId { get; set; } = "";

    public Block? FindBlock(string name) => Blocks.Find(b => b.Name == name);

    /// <summary>Begins a block. Nothing happens for an unknown name, or while the block runs.</summary>
    public bool ExecuteBlock(string name) => FindBlock(name)?.Execute() ?? false;

    /// <summary>Ends all blocks at once, so that one can begin anew in the same call.</summary>
    public virtual void StopAllBlocks()
    {
        foreach (var block in Blocks) block.Stop();
    }

    public FlowchartVariable<T>? GetVariable<T>(string key) => Variables.Find(v => v?.Key == key) as FlowchartVariable<T>;

    protected override void OnDestroyed() => StopAllBlocks();
}
