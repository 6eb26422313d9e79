namespace Fernhallow;

/// <summary>A dialogue window that shows one line at a time. Its object is active only while there is a line to show.</summary>
public abstract class SayDialog : Component
{
    private static readonly List<SayDialog> _instances = [];

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        _instances.Clear();
        (ActiveSayDialog, SpeakingCharacter) = (null, null);
    });

    /// <summary>The dialogue window for all lines that name no window of their own.</summary>
    public static SayDialog? ActiveSayDialog { get => field.OrNull(); set; }

    public static Character? SpeakingCharacter { get; private set; }

    public static bool IsAnyShown
    {
        get
        {
            foreach (var dialog in _instances)
            {
                if (dialog.Running) return true;
            }
            return false;
        }
    }

    /// <summary>All dialogs that are visible now.</summary>
    public static IEnumerable<SayDialog> Shown => _instances.Where(static d => d.Running);

    public Writer Writer { get => field ??= Require<Writer>(); set; }
    public Label StoryText { get; init; } = null!; // this and the next properties are set in DialogTemplates
    public Label? NameText { get; init; }
    public Group CanvasGroup { get; init; } = null!;
    public float FadeDuration { get; init; } = 0.2f;
    public bool CloseOtherDialogs { get; init; } = true;

    public Portrait? CharacterImage { get; private set; }

    /// <summary>Whether the dialog closes after the current line, unless another line follows.</summary>
    public bool FadeWhenDone { get; set; } = true;

    protected float FadeCoolDown { get; set; }

    public virtual void SetCharacter(Character? character)
    {
        SpeakingCharacter = character;
        SetCharacterName(character?.NameText ?? "", Color.White);
    }

    public virtual void SetCharacterImage(Portrait? portrait) => CharacterImage = portrait;

    public virtual void SetCharacterName(string name, Color color)
    {
        if (NameText == null) return;
        (NameText.Text, NameText.Tint) = (name, color);
    }

    /// <summary>Shows a line. If another line is still being shown, the new one waits until that line is finished.</summary>
    public virtual void Say(string text, bool clearPrevious, bool waitForInput, bool fadeWhenDone, bool stopVoiceover, bool waitForVO,
        string? voiceOverClip, Action? onComplete)
    {
        Owner.Active = true;
        var args = new SayDialogEventArgs
        {
            SayDialog = this, Writer = Writer, TextToWrite = text, ClearPrevious = clearPrevious, WaitForInput = waitForInput,
            FadeWhenDone = fadeWhenDone,
            StopVoiceover = stopVoiceover, WaitForVO = waitForVO, VoiceOverClip = voiceOverClip, OnComplete = onComplete,
        };
        SayDialogSignals.SignalStart(args);
        Run(DoSay(args, () =>
        {
            SayDialogSignals.SignalEnd(args);
            onComplete?.Invoke();
        }));
    }

    /// <summary>Stops the current line. Its completion callback isn't called.</summary>
    public void ResetWriter()
    {
        StopRoutines();
        Writer.Stop();
        FadeWhenDone = true;
    }

    protected virtual IEnumerator<Wait> DoSay(SayDialogEventArgs line, Action completed)
    {
        while (Writer.IsWriting) yield return Wait.Frame;
        if (CloseOtherDialogs) HideOthers();
        FadeWhenDone = line.FadeWhenDone;
        yield return Wait.For(Writer.Write(line, completed));
    }

    protected void HideOthers()
    {
        foreach (var other in _instances.ToArray())
        {
            if (other != this && other.Alive()) other.Owner.Active = false;
        }
    }

    /// <summary>Updates the opening and closing of the dialog. It is called once a frame.</summary>
    protected abstract void UpdateAlpha();

    protected override void OnCreated() => _instances.Add(this);

    protected override void OnLateFrame() => UpdateAlpha();

    protected override void OnDisabled() => Writer.Stop();

    protected override void OnDestroyed() => _instances.Remove(this);
}
