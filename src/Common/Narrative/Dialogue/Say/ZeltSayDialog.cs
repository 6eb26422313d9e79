/*
 * Connects a dialogue window to its animator and to speaker names from the save. SetCharacter runs
 * before a line and fixes the name, then Say sets style and volume and hands the text to the base
 * class. UpdateAlpha then follows Writer.IsWriting: the window stays open during a line, waits out
 * a short cooldown, plays "close" and deactivates its owner. FadeCoolDown and delta carry this
 * progress from one call to the next.
 */
namespace Fernhallow;

/// <summary>A dialogue window whose animator has the states "open" and "close".</summary>
public class ZeltSayDialog : SayDialog
{
    private Color originalColor = Color.White;
    private float delta; // seconds since the dialog began to close

    public static event Action? onCharacterSetup;

    public Image? characterNameBackground { get; init; }

    /// <summary>Whether each line gets the text style of the current language.</summary>
    public bool setFont { get; init; }

    public int MaterialId { get; init; }

    public ZeltCharacter? ZeltCharacter { get; private set; }

    public Animator? UIAnimator { get; set; }

    public override void SetCharacter(Character? character)
    {
        base.SetCharacter(character);
        ZeltCharacter = character as ZeltCharacter;
        onCharacterSetup.Raise();
        // Comes after the base call, so that the saved name replaces the one set there. A subclass
        // must update CharacterNameText before it calls this method.
        if (ZeltCharacter is { IsSaveManagerValue: true } known) SetCharacterName(known.CharacterNameText, Color.White);
    }

    public override void Say(string text, bool clearPrevious, bool waitForInput, bool fadeWhenDone, bool stopVoiceover, bool waitForVO,
        string? voiceOverClip, Action? onComplete)
    {
        if (setFont && Localization.Instance.CurrentFontMaterial?.GetMaterial(MaterialId) is { } material) StoryText.Style = material.Style;
        SetWriterVolume();
        base.Say(text, clearPrevious, waitForInput, fadeWhenDone, stopVoiceover, waitForVO, voiceOverClip, onComplete);
    }

    /// <summary>
    /// Say calls this before each line, so a changed effects volume applies from the next line on.
    /// </summary>
    public virtual void SetWriterVolume() => Writer.Audio.Volume = ToolAudioManager.GetVolumeLevelForTrack(ACollectionGroup.SFX);

    public void PlayAnimation(string state) => UIAnimator?.Play(state);

    public void SetTrigger(string name) => UIAnimator?.SetTrigger(name);

    public void SetBool(string name, bool value) => UIAnimator?.SetBool(name, value);

    /// <param name="side">"left" or "right": where the speaker stands.</param>
    public void SetDialogSide(string side)
    {
        SetBool("CharLeft", side == "left");
        SetBool("CharRight", side == "right");
    }

    /// <param name="actor">Colour of the speaker. Null restores the dialog's original colour.</param>
    public void SetNameBackgroundColor(Color? actor) => characterNameBackground?.Tint = actor ?? originalColor;

    protected override void OnCreated()
    {
        base.OnCreated();
        UIAnimator ??= Owner.GetBelow<Animator>(includeInactive: true) is [var first, ..] ? first : null;
        if (characterNameBackground != null) originalColor = characterNameBackground.Tint;
    }

    protected override void UpdateAlpha()
    {
        var target = 1f;
        if (Writer.IsWriting)
        {
            // A new line can begin while the window is closing, so it is opened again and both
            // timers restart.
            if (UIAnimator?.CurrentState == "close") UIAnimator.Play("open");
            (FadeCoolDown, delta) = (0.1f, 0);
        }
        else if (FadeWhenDone && FadeCoolDown <= 0)
        {
            target = 0;
        }
        else
        {
            // Counts down from 0.1 seconds after a line, so that a line following at once finds
            // the window still open.
            FadeCoolDown = MathF.Max(0, FadeCoolDown - Time.Delta);
        }
        if (FadeDuration <= 0)
        {
            CanvasGroup.Opacity = target;
            return;
        }
        // With a fade duration, the animation does the hiding, and the opacity stays full until
        // the owner is deactivated.
        CanvasGroup.Opacity = 1;
        if (target > 0) return;
        // Zero marks the first frame of closing, so "close" isn't restarted in each frame. With a
        // FadeDuration of 0.5 and frames of 0.25 seconds, the owner is deactivated in the second
        // frame.
        if (delta == 0) UIAnimator?.Play("close");
        delta += Time.Delta;
        if (delta < FadeDuration) return;
        delta = 0;
        Owner.Active = false;
    }
}
