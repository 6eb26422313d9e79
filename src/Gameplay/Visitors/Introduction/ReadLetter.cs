namespace Fernhallow;

/// <summary>
/// Starts the block with a letter that the player hasn't read. The letter of the neighbour who comes next is the first. Letters of
/// neighbours who have moved in since follow, one at each visit. If no letter is left, the next command runs.
/// </summary>
public sealed class ReadLetter : Command
{
    /// <summary>
    /// End of the name of a block. The block contains the letter as it is read when its writer lives in the village already.
    /// </summary>
    private const string Late = "Late";

    /// <summary>The keys of the writers as speakers, in the order in which they move in. Their blocks have the same names.</summary>
    [Holds("speaker")]
    public List<string> Letters { get; set; } = [];

    public override string Summary => Letters.Count == 0 ? "Error: No letters" : string.Join(", ", Letters);

    public override IEnumerable<string> TargetBlocks => Letters.SelectMany(static l => (IEnumerable<string>)[l, l + Late]);

    /// <summary>The writers of the letters that the player has read, separated by blanks.</summary>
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
