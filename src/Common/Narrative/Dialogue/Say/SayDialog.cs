namespace Fernhallow;

/// <summary>Shows what somebody says, one line at a time. Its object sleeps while nothing is said.</summary>
public abstract class SayDialog : Component
{
    private static readonly List<SayDialog> _instances = [];

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        _instances.Clear();
        (ActiveSayDialog, SpeakingCharacter) = (null, null);
    });

    /// <summary>Where the next line without a place of its own is said.</summary>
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

    /// <summary>All whose object is awake.</summary>
    public static IEnumerable<SayDialog> Shown => _instances.Where(static d => d.Running);

    public Writer Writer { get => field ??= Require<Writer>(); set; }
    public Label StoryText { get; init; } = null!; // composed with it, like the rest
    public Label? NameText { get; init; }
    public Group CanvasGroup { get; init; } = null!;
    public float FadeDuration { get; init; } = 0.2f;
    public bool CloseOtherDialogs { get; init; } = true;

    public Portrait? CharacterImage { get; private set; }

    /// <summary>Closes as soon as the line is over, unless another one begins.</summary>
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

    /// <summary>A line that comes while another one is being said waits for its turn.</summary>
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

    /// <summary>Drops the line that is being said; nobody is told of its end.</summary>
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

    /// <summary>Opens and closes it, once a frame.</summary>
    protected abstract void UpdateAlpha();

    protected override void OnCreated() => _instances.Add(this);

    protected override void OnLateFrame() => UpdateAlpha();

    protected override void OnDisabled() => Writer.Stop();

    protected override void OnDestroyed() => _instances.Remove(this);
}
