namespace Fernhallow;

/// <summary>
/// Receives taps on the whole screen during a dialogue, and the keys Enter and Space. They continue the dialogue, or make the answers
/// wiggle if a question is open.
/// </summary>
public sealed class DialogInput : Control, IClicked
{
    private const float AnswerShakeDegrees = 1.6f; // a small angle, because answers are wide
    private const float IndicatorShakeDegrees = 40;

    private static MenuDialog? Question => MenuDialog.ActiveMenuDialog is { Owner.ActiveInScene: true } question ? question : null;

    /// <summary>False while a question is open, so that Tab leads only to its answers.</summary>
    protected override bool TakesFocus => Question == null;

    public void OnClicked(Pointer pointer) => Use();

    protected override void Use()
    {
        if (Owner.GetAbove<Writer>() is { } writer)
        {
            if (!writer.HasJustFinished) writer.OnNextLineEvent();
            // Immediately after the last letter, a tap is ignored, because the player can't have read the line yet. The shaking leaf shows
            // how to continue.
            else foreach (var leaf in writer.Owner.GetBelow<ContinueIndicator>()) leaf.Owner.Shake(IndicatorShakeDegrees);
        }
        foreach (var answer in Question?.ShownOptions ?? []) answer.Shake(AnswerShakeDegrees);
    }
}
