namespace Fernhallow;

/// <summary>
/// Dialogue command that ends the introduction of a neighbour. The neighbour begins to work, and the main tutorial continues.
/// </summary>
public sealed class ContinueIntroductionCommand : Command
{
    public static event Action? OnContinueCharacterIntroduction;

    public override void OnEnter()
    {
        NewCharacterIntroduction.Instance?.OnContinueCharacterIntroduction();
        OnContinueCharacterIntroduction.Raise();
        if (!TutorialManager.Finished(TutorialKeys.NewCharacterRequest)) TutorialManager.Trigger(TutorialKeys.NewCharacterRequest);
        Continue();
    }
}
