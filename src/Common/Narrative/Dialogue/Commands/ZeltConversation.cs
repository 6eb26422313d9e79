/*
 * Runs a coroutine that splits the filled text into lines and shows them one by one, each in its
 * speaker's window or the default one. The speaker is kept from line to line until another known
 * name appears. The next line starts once the window reports the end or stops running, plus the
 * optional pause.
 */
namespace Fernhallow;

/// <summary>
/// Says several lines from one text. Each line has the form "Scout: Hello!". A line without a name belongs to the speaker of the line
/// before.
/// </summary>
public sealed class ZeltConversation : Command
{
    public string ConversationsTexts { get; set; } = "";
    public bool ClearPrevious { get; set; } = true;
    public bool WaitForInput { get; set; } = true;
    public float WaitForSeconds { get; set; }
    public bool FadeWhenDone { get; set; } = true;

    public override bool Waits => true;

    public override string Summary => $"\"{Fill(ConversationsTexts)}\"";

    public override void OnEnter() => Run(Talk(Continuation()));

    private IEnumerator<Wait> Talk(Action continueStory)
    {
        ZeltCharacter? speaker = null;
        foreach (var line in Fill(ConversationsTexts).Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var text = line;
            // Only the key of a known speaker counts as a name: "Note: bring rope" is shown whole
            // if no speaker has the key "Note".
            if (line.Split(':', 2, StringSplitOptions.TrimEntries) is [var name, var words] && Speakers.Find(name) is { } named)
                (speaker, text) = (named, words);
            // Without a window, the remaining lines are dropped, but the story still continues
            // after the loop.
            if (NarrativeAssets.GetSayDialogue(speaker is { SayDialogName.Length: > 0 } own ? own.SayDialogName
                : Speakers.DefaultDialog) is not { } dialog) break;
            dialog.Owner.Active = true;
            dialog.SetCharacter(speaker);
            var isOver = false;
            dialog.Say(text, ClearPrevious, WaitForInput, FadeWhenDone, true, false, null, () => isOver = true);
            while (!isOver && dialog.Running) yield return Wait.Frame;
            if (WaitForSeconds > 0) yield return Wait.Seconds(WaitForSeconds);
        }
        continueStory();
    }
}
