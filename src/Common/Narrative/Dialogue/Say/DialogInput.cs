namespace Fernhallow;

/// <summary>Lies over the whole screen while somebody speaks: a tap anywhere goes on, or points to the answers that wait.</summary>
public sealed class DialogInput : Component, IClicked
{
    private const float AnswerShakeDegrees = 1.6f; // answers are long
    private const float IndicatorShakeDegrees = 40;

    public void OnClicked(Pointer pointer)
    {
        if (Owner.GetAbove<Writer>() is { } writer)
        {
            if (!writer.HasJustFinished) writer.OnNextLineEvent();
            // here it goes on, when it is read
            else foreach (var leaf in writer.Owner.GetBelow<ContinueIndicator>()) leaf.Owner.Shake(IndicatorShakeDegrees);
        }
        if (MenuDialog.ActiveMenuDialog is not { Owner.ActiveInScene: true } question) return;
        foreach (var answer in question.ShownOptions) answer.Shake(AnswerShakeDegrees);
    }
}
