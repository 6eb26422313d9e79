namespace Fernhallow;

/// <summary>
/// Dialogue command that shows a letter which the player hasn't read yet, by starting the block with the letter. The letter of the
/// neighbour who moves in next comes first. After it, each call shows a letter of a neighbour who already lives in the village. If the
/// player has read all letters, the next command runs.
/// </summary>
public sealed class ReadLetter : Command
{
    /// <summary>Suffix of a second block for each letter. This block is used if the writer already lives in the village.</summary>
    private const string Late = "Late";

    /// <summary>
    /// Speaker keys of the neighbours who write letters, in the order in which they move in. Each letter is in a dialogue block that has
    /// the writer's key as its name.
    /// </summary>
    [Holds("speaker")]
    public List<string> Letters { get; set; } = [];

    public override string Summary => Letters.Count == 0 ? "Error: No letters" : string.Join(", ", Letters);

    public override IEnumerable<string> TargetBlocks => Letters.SelectMany(static l => (IEnumerable<string>)[l, l + Late]);

    /// <summary>Speaker keys of the neighbours whose letters the player has read, separated by blanks.</summary>
    private static string ReadLetters
    {
        get => SaveManager.GetPersistentVariable("Activities", "LastLetter", "")!;
        set => SaveManager.SetPersistentVariable("Activities", "LastLetter", value);
    }

    public override void OnEnter()
    {
        var unread = Letters.Except(ReadLetters.Split(' ')).ToArray();
        var next = Letters.Find(static l => !LivesHere(l));
        if (next != null && unread.Contains(next)) Read(next, next);
        else if (Array.Find(unread, LivesHere) is { } late) Read(late, late + Late);
        else Continue();
    }

    private static bool LivesHere(string writer) => CharactersManager.Instance is { } neighbours
        && neighbours.Database.Characters.Any(c => c.SpeakerKey == writer && neighbours.HasUnlockedCharacter(c.ID));

    private void Read(string letter, string block)
    {
        StoryMode.RunAfterStory(() => ReadLetters = $"{ReadLetters} {letter}".Trim());
        ParentBlock.Stop();
        Flowchart.ExecuteBlock(block);
    }
}
