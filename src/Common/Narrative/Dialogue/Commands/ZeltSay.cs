using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>
/// Shows one line of a dialogue. If the text has several variants, each after the marker "{-}", one of them is chosen at random.
/// </summary>
public partial class ZeltSay : Command
{
    public const string Narrator = "Narrator";

    private int _timesShown;

    /// <summary>Key of the speaker.</summary>
    [Holds("speaker")]
    public string Character { get; set; } = Narrator;

    /// <summary>End of the portrait's name. It stands for the speaker's mood.</summary>
    [Holds("_Neutral|_Thinking|_Loving|_Sad|_Ashamed|_Surprised")]
    public string Portrait { get; set; } = "_Neutral";

    [JsonPropertyName("text")]
    public string StoryText { get; set; } = "";
    public string VoiceOverClip { get; set; } = "";

    /// <summary>
    /// Whether the line is shown at every visit. If false, the line is shown <see cref="ShowCount"/> times and then skipped.
    /// </summary>
    public bool ShowAlways { get; set; } = true;
    public int ShowCount { get; set; } = 1;

    /// <summary>Whether the text is added to the previous line instead of replacing it.</summary>
    public bool ExtendPrevious { get; set; }
    public bool FadeWhenDone { get; set; } = true;
    public bool WaitForClick { get; set; } = true;
    public bool StopVoiceover { get; set; } = true;
    public bool WaitForVO { get; set; }

    /// <summary>
    /// Name of the dialogue window for this line, which then becomes <see cref="SayDialog.ActiveSayDialog"/>. Empty for the speaker's own
    /// window.
    /// </summary>
    public string SetSayDialog { get; set; } = "";

    public override bool Waits => true;

    public override string Summary
    {
        get
        {
            if (StoryText.Length == 0) return "Error: No text";
            if (Character.Length > 0 && Speaker == null) return $"Error: No speaker {Character}";
            var who = ExtendPrevious ? "EXTEND: " : Character.Length == 0 ? "" : Character + ": ";
            return StoryText.StartsWith("{-}", StringComparison.Ordinal) ? who + " Random say" : $"{who}\"{Fill(StoryText)}\"";
        }
    }

    /// <summary>Colour of the command for authors. Red means that a text is missing from the tables.</summary>
    public override Color ButtonColor =>
        Keys().Matches(StoryText).All(static m => Localization.KeyExist(m.Groups[1].Value)) ? PlainColor : Color.Hex("#FF0000");

    protected virtual Color PlainColor => Color.Hex("#B8D2EB");

    protected SayDialog? sayDialog { get; private set; }

    protected virtual ZeltCharacter? Speaker => Speakers.Find(Character);

    public override void OnEnter()
    {
        if (ValidateShowAlways())
        {
            Continue();
            return;
        }
        UpdateExecCount();
        SetActiveSayDialog();
        SetLocalSayDialog();
        if (sayDialog == null)
        {
            Continue();
            return;
        }
        ConfigureSayDialog();
        DoSay();
    }

    protected virtual bool ValidateShowAlways() => !ShowAlways && _timesShown >= ShowCount;

    protected virtual void UpdateExecCount() => _timesShown++;

    protected virtual void SetActiveSayDialog()
    {
        if (Speaker is { SayDialogName.Length: > 0 } own) SayDialog.ActiveSayDialog = NarrativeAssets.GetSayDialogue(own.SayDialogName);
        if (SetSayDialog.Length > 0) SayDialog.ActiveSayDialog = NarrativeAssets.GetSayDialogue(SetSayDialog);
    }

    protected virtual void SetLocalSayDialog() => sayDialog = NarrativeAssets.GetSayDialogue(DialogName);

    protected string DialogName => Speaker is { SayDialogName.Length: > 0 } own ? own.SayDialogName : Speakers.DefaultDialog;

    protected void SetLocalSayDialog(string name) => sayDialog = NarrativeAssets.GetSayDialogue(name);

    protected virtual void ConfigureSayDialog() => ConfigureSayDialog(Speaker, (Speaker as SnuvelCharacter)?.GetPortraitBySuffix(Portrait));

    protected void ConfigureSayDialog(ZeltCharacter? speaker, Portrait? portrait)
    {
        sayDialog!.Owner.Active = true;
        sayDialog.SetCharacter(speaker);
        sayDialog.SetCharacterImage(portrait);
        sayDialog.Owner.Get<DialogPacingConfigurator>()?.ConfigurePacing(ResolveText());
    }

    protected virtual void DoSay() => DoDialogSay(ResolveText());

    protected virtual void DoDialogSay(string text) =>
        sayDialog!.Say(text, !ExtendPrevious, WaitForClick, FadeWhenDone, StopVoiceover, WaitForVO, VoiceOverClip, Continuation());

    protected virtual string StoryTextMatch(string text)
    {
        if (!text.StartsWith("{-}", StringComparison.Ordinal)) return text;
        var wordings = VariantPattern().Matches(text + "\n{-}");
        return wordings[Dice.Int(0, wordings.Count)].Groups[1].Value;
    }

    protected virtual string HandleTextTags(string text) => TextTags.Apply(text);

    protected virtual string HandleVariables(string text) => Fill(text);

    private string ResolveText() => HandleVariables(HandleTextTags(StoryTextMatch(StoryText)));

    [GeneratedRegex(@"{-}((?:.*\n)+?(?={-}))")]
    private static partial Regex VariantPattern();

    [GeneratedRegex(@"{\%(([^:\s{}%]+))%?}")]
    protected static partial Regex Keys();
}
