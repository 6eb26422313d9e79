using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>
/// One step of a <see cref="Block"/>. <see cref="OnEnter"/> does the work. The next command starts when <see cref="Continue"/> is called,
/// at once or later. The properties of a command are read from the flowchart's file, where their names begin with a small letter.
/// </summary>
public abstract class Command : Component
{
    private int _entry;

    /// <summary>Name of the command in the flowchart's file.</summary>
    [JsonPropertyName("do")]
    public string Do { get; set; } = "";

    public int ItemId { get; internal set; }

    /// <summary>Line number of the command in the flowchart's file.</summary>
    public int Line { get; internal set; }

    public Block ParentBlock { get; internal set; } = null!; // set when the flowchart is built
    public Flowchart Flowchart => ParentBlock.Flowchart;

    /// <summary>Describes the command to authors in one line. If something is missing, the text begins with "Error: ".</summary>
    public virtual string Summary => "";

    /// <summary>Colour of the command for authors. Red marks an error that the summary can't show.</summary>
    public virtual Color ButtonColor => Color.White;

    /// <summary>Names of the blocks that the command can start.</summary>
    public virtual IEnumerable<string> TargetBlocks => [];

    public IEnumerable<Block> ConnectedBlocks => TargetBlocks.Select(Flowchart.FindBlock).OfType<Block>();

    /// <summary>
    /// Whether the command takes time. If the flowchart was destroyed, its running blocks still run the commands that take no time, and
    /// stop before the first one that does.
    /// </summary>
    public virtual bool Waits => false;

    /// <summary>
    /// Runs the next command before this method returns. Only the first call after each <see cref="OnEnter"/> has an effect.
    /// </summary>
    public void Continue() => ParentBlock.Continue(_entry);

    public abstract void OnEnter();

    public override string ToString() => $"{(HasOwner ? Owner.Name : "?")}({Line}): {Do}";

    internal void Enter(int entry)
    {
        _entry = entry;
        OnEnter();
    }

    /// <summary>
    /// Returns a callback that runs the next command, for commands that have to wait. The callback is valid only for the current execution
    /// of this command. If the block has moved on in the meantime, the callback does nothing.
    /// </summary>
    protected Action Continuation()
    {
        var entry = _entry;
        return () => ParentBlock.Continue(entry);
    }

    protected void Skip(bool stopAtElse) => ParentBlock.Skip(_entry, stopAtElse);

    protected Block? Find(string block) => block.Length == 0 ? null : Flowchart.FindBlock(block);

    /// <summary>Replaces the tokens in a text. The result is what the player reads.</summary>
    protected string Fill(string text) => SubstituteText.SubstituteVariables(text, Flowchart);
}
