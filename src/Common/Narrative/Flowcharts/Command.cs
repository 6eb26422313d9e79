using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>
/// One step of a <see cref="Block"/>. It does its work in <see cref="OnEnter"/> and hands on by <see cref="Continue"/>: within the
/// call, later, or never.
/// Its authored properties stand in the flowchart's file, beginning with a small letter.
/// </summary>
public abstract class Command : Component
{
    private int _entry;

    /// <summary>The command's name, as the file has it.</summary>
    [JsonPropertyName("do")]
    public string Do { get; set; } = "";

    public int ItemId { get; internal set; }

    /// <summary>Where it stands in its file.</summary>
    public int Line { get; internal set; }

    public Block ParentBlock { get; internal set; } = null!; // set when the flowchart is put together
    public Flowchart Flowchart => ParentBlock.Flowchart;

    /// <summary>One line about it for authors. One that begins with "Error: " names what is missing.</summary>
    public virtual string Summary => "";

    /// <summary>Red for a fault that the summary can't show.</summary>
    public virtual Color ButtonColor => Color.White;

    /// <summary>Names of the blocks to which it may lead.</summary>
    public virtual IEnumerable<string> TargetBlocks => [];

    public IEnumerable<Block> ConnectedBlocks => TargetBlocks.Select(Flowchart.FindBlock).OfType<Block>();

    /// <summary>It takes time: a destroyed flowchart goes no further than here.</summary>
    public virtual bool Waits => false;

    /// <summary>Runs the next command before it returns. Only the first call after each entry counts.</summary>
    public void Continue() => ParentBlock.Continue(_entry);

    public abstract void OnEnter();

    public override string ToString() => $"{(HasOwner ? Owner.Name : "?")}({Line}): {Do}";

    internal void Enter(int entry)
    {
        _entry = entry;
        OnEnter();
    }

    /// <summary>
    /// What a wait calls at its end: it continues this entry and no later one, should the block have come back here meanwhile.
    /// </summary>
    protected Action Continuation()
    {
        var entry = _entry;
        return () => ParentBlock.Continue(entry);
    }

    protected void Skip(bool stopAtElse) => ParentBlock.Skip(_entry, stopAtElse);

    protected Block? Find(string block) => block.Length == 0 ? null : Flowchart.FindBlock(block);

    /// <summary>A text as the player reads it.</summary>
    protected string Fill(string text) => SubstituteText.SubstituteVariables(text, Flowchart);
}
