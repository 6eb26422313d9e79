namespace Fernhallow;

/// <summary>
/// Methods that the dialogue of the first neighbour's introduction can call. The introduction itself is controlled by
/// <see cref="NewCharacterIntroduction"/>.
/// </summary>
public sealed class NewCharacterIntroductionTutorialBlock : Component
{
    public void CallAnalytic() => TutorialStep.SendAnalytic("CharacterDialogue");

    public void MakeTutorialRequest() => TutorialManager.Trigger(TutorialKeys.NewCharacterRequest);

    public void CheckDialogue() => NewCharacterIntroduction.Instance?.TriggerDialogue(TutorialStep.FirstNeighbour);

    protected override void OnStarted() =>
        Listen(NewCharacterIntroduction.Instance, i => i.OnDialogue += OnDialogue, i => i.OnDialogue -= OnDialogue);

    private void OnDialogue(string neighbour)
    {
        if (neighbour == TutorialStep.FirstNeighbour) CallAnalytic();
    }
}
