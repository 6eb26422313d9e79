/*
 * Plays each line through a typewriter player and closes the window with an animation instead of a
 * gradual fade. DoSay prepares the player and hands the line to the Writer, whose Start state then
 * starts the typewriter. UpdateAlpha watches the same player, so the window can't begin to close
 * while text is still being typed.
 */
namespace Fernhallow;

/// <summary>Dialogue window that shows its text with a <see cref="ZeltTarnelBrindlePlayer"/>.</summary>
public sealed class ZeltBrindleSayDialog : ZeltSayDialog
{
    private ZeltTarnelBrindlePlayer _player = null!; // set in OnCreated
    private float _alpha = 1;
    private float _closing; // seconds since the closing animation began

    protected override void OnCreated()
    {
        base.OnCreated();
        _player = Require<ZeltTarnelBrindlePlayer>();
        Writer.OnWriterState += OnTarnelWriterStates;
    }

    protected override void OnDestroyed()
    {
        Writer.OnWriterState -= OnTarnelWriterStates;
        base.OnDestroyed();
    }

    protected override IEnumerator<Wait> DoSay(SayDialogEventArgs line, Action completed)
    {
        if (!Writer.IsWriting) _player.ResetTypewriter(); // the previous line was cancelled or needs no tap, so this line can start at once
        else _player.SkipTypewriter();
        while (_player.IsTyping) yield return Wait.Frame;
        if (CloseOtherDialogs) HideOthers();
        FadeWhenDone = line.FadeWhenDone;
        // Cleared before the Writer gets the line, so it receives no voice-over clip.
        line.VoiceOverClip = null;
        yield return Wait.For(Writer.Write(line, () =>
        {
            _player.ResetTypewriter();
            completed();
        }));
    }

    protected override void UpdateAlpha()
    {
        var target = 1f;
        if (_player.IsTyping) FadeCoolDown = 0.1f;
        else if (FadeWhenDone && FadeCoolDown <= 0) target = 0;
        else FadeCoolDown = MathF.Max(0, FadeCoolDown - Time.Delta);
        if (FadeDuration <= 0)
        {
            CanvasGroup.Opacity = target;
            return;
        }
        CanvasGroup.Opacity = 1;
        var step = Time.Delta / FadeDuration;
        // Here _alpha is only a timer, since the opacity stays 1. With a FadeDuration of 0.5, it
        // takes half a second to fall from 1 to 0, and only then does closing begin.
        _alpha = target > _alpha ? MathF.Min(target, _alpha + step) : MathF.Max(target, _alpha - step);
        if (_alpha > 0)
        {
            _closing = 0;
            return;
        }
        // Zero marks the first frame of closing, so the animation is started once and not
        // restarted in each frame.
        if (_closing == 0) UIAnimator?.Play("close");
        _closing += Time.Delta;
        if (UIAnimator != null && _closing < FadeDuration) return; // the closing animation is still visible
        (_alpha, _closing) = (1, 0);
        Owner.Active = false;
    }

    private void OnTarnelWriterStates(Writer writer, WriterState state)
    {
        if (state == WriterState.Start) _player.OnStartTarnelTypewriter();
    }
}
