namespace Fernhallow;

/// <summary>Lies over the whole screen while somebody speaks: a tap anywhere goes on, or points to the answers that wait.</summary>
public sealed class DialogInput : Component, IClicked
{
    private const float Turn = 1.6f; // answers are long

    public void OnClicked(Pointer pointer)
    {
        if (Owner.GetAbove<Writer>() is { IsJustWhole: false } writer) writer.OnNextLineEvent();
        if (MenuDialog.ActiveMenuDialog is not { Owner.ActiveInScene: true } question) return;
        foreach (var answer in question.ShownOptions) answer.Shake(Turn);
    }
}
