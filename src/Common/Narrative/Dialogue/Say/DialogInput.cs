namespace Fernhallow;

/// <summary>
/// Receives taps on the whole screen during a dialogue. A tap continues the dialogue, or makes the answers wiggle if a question is open.
/// </summary>
public sealed class DialogInput : Component, IClicked
{
    private const float AnswerShakeDegrees = 1.6f; // a small angle, because answers are wide
    private const float IndicatorShakeDegrees = 40;

    public void OnClicked(Pointer pointer)
    {
        if (Owner.GetAbove<Writer>() is { } writer)
        {
            if (!writer.HasJustFinished) writer.OnNextLineEvent();
            // Immediately after the last letter, a tap is ignored, because the player can't have read the line yet. The shaking leaf shows
            // how to continue.
            else foreach (var leaf in writer.Owner.GetBelow<ContinueIndicator>()) leaf.Owner.Shake(IndicatorShakeDegrees);
        }
        if (MenuDialog.ActiveMenuDialog is not { Owner.ActiveInScene: true } question) return;
        foreach (var answer in question.ShownOptions) answer.Shake(AnswerShakeDegrees);
    }
}
