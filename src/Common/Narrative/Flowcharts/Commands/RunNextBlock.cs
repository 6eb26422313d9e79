namespace Fernhallow;

/// <summary>
/// Ends this block and starts the next one of a list: the first block at the first visit, the second block at the second visit, and so on.
/// The visits are saved, and a visit counts when the dialogue is over. After the last block, the list begins again, and the player can
/// choose another answer.
/// In one session, each block runs only once, because it may give coins. The last block runs only as the first one of a session, so that
/// even a player who has heard all others finds something new. <see cref="WaitingBlocks"/> can be set to hold back more than one block.
/// When no block may run, the previous one is repeated.
/// </summary>
public sealed class RunNextBlock : Command
{
    private static readonly SavedRecord<DialogueVisits> _saved = new("0b7f2c64-93de-4f0a-8c15-6a4d1e7b2f98", static () => new());

    /// <summary>Block that has run last in this session.</summary>
    private string? _latest;

    public List<string> Blocks { get; set; } = [];

    /// <summary>Number of blocks at the end of the list that run only as the first one of a session.</summary>
    public int WaitingBlocks { get; set; } = 1;

    public override string Summary => Blocks.Count == 0 ? "Error: No block" : string.Join(", ", Blocks);

    public override IEnumerable<string> TargetBlocks => Blocks;

    /// <summary>
    /// Whether the next visit can bring new lines. After the last block, the first one runs again. It often asks a question, and the player
    /// can then choose another answer.
    /// </summary>
    internal bool HasNewLines => _saved.Value.CountOf(ListName) <= Blocks.Count;

    private string ListName => $"{Flowchart.LocalizationId}/{Blocks[0]}";

    public override void OnEnter()
    {
        var (list, visits) = (ListName, _saved.Value.CountOf(ListName));
        var next = Enumerable.Range(visits, Blocks.Count).FirstOrDefault(v => !HasRun(BlockAt(v)), defaultValue: -1);
        var isWaiting = next < 0 || (next % Blocks.Count >= Blocks.Count - WaitingBlocks && Blocks.Exists(HasRun));
        if (!isWaiting)
        {
            _latest = BlockAt(next);
            StoryMode.RunAfterStory(() => _saved.Change(s => s.Set(list, next + 1)));
        }
        ParentBlock.Stop();
        Flowchart.ExecuteBlock(_latest ?? Blocks[0]);
    }

    private string BlockAt(int visit) => Blocks[visit % Blocks.Count];

    /// <summary>Whether a block has run in this session.</summary>
    private bool HasRun(string block) => Find(block) is { ExecutionCount: > 0 };
}

/// <summary>Saved number of visits for each list of blocks in the dialogues.</summary>
public sealed class DialogueVisits
{
    public List<VisitsOfList> lists = [];

    internal int CountOf(string list) => lists.Find(l => l.name == list)?.count ?? 0;

    internal void Set(string list, int count)
    {
        if (lists.Find(l => l.name == list) is { } known) known.count = count;
        else lists.Add(new VisitsOfList { name = list, count = count });
    }
}

public sealed class VisitsOfList
{
    /// <summary>Name of the dialogue and of the first block in the list, such as "Egg/First".</summary>
    public string name = "";
    public int count;
}
