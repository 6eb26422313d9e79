namespace Fernhallow;

/// <summary>
/// A dialogue or story, written as commands in named blocks, with variables. The files are in content/dialogues. Each new instance starts
/// with the initial values of its variables.
/// </summary>
public class Flowchart : Component
{
    /// <summary>The variables in the order of the file. An entry may be null.</summary>
    public List<ZeltVariable?> Variables { get; } = [];

    public List<Block> Blocks { get; } = [];

    /// <summary>The flowchart that contains this one. Null if there is none.</summary>
    public ZeltFlowchart? parentFlowchart { get; set; }

    public string LocalizationId { get; set; } = "";

    public Block? FindBlock(string name) => Blocks.Find(b => b.Name == name);

    /// <summary>Starts a block. The result is false if there is no block with this name, or if it is already running.</summary>
    public bool ExecuteBlock(string name) => FindBlock(name)?.Execute() ?? false;

    /// <summary>Stops all blocks immediately, so that the caller can start one of them again right away.</summary>
    public virtual void StopAllBlocks()
    {
        foreach (var block in Blocks) block.Stop();
    }

    public FlowchartVariable<T>? GetVariable<T>(string key) => Variables.Find(v => v?.Key == key) as FlowchartVariable<T>;

    protected override void OnDestroyed() => StopAllBlocks();
}
