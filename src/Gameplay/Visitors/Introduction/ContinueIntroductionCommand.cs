namespace Fernhallow;

/// <summary>The first meeting is over: the neighbour begins its life here, and the first tutorial goes on.</summary>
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
